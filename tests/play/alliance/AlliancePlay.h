// The rich player leads "Lantern Watch" (57, open to all); "Salt Harbour" (58) wants an application.
#pragma once

#include "Classes/core/Json.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "tests/play/reports/Reports.h"

class AlliancePlay : public Reports {
 protected:
  static constexpr int kOwn = 57, kHarbour = 58;

  void atBastion(const char* action) {
    if (!canPress(action)) press("bastion.b1");
    wait(0.5);
    press(action);
  }
  void openWindow() { atBastion("action_alliance"); }
  void search(const std::string& name) {
    if (canPress("searchAlliance")) press("searchAlliance");
    type(tag(102), name);
    press("Alliance_search");
  }
  // Taps a row of a list; press() would look for a button.
  void touch(const std::string& name) {
    scrollTo(name);
    tap(placeOf(name));
    wait(0.3);
  }
  Json::Value stored(int id = kOwn) {
    Json::Value record;
    server().withAlliance(id, [&](Json::Value& alliance) { record = alliance; });
    return record;
  }
  Json::Value membership(const std::string& player) {
    Json::Value record;
    server().withAccount(player, [&](Json::Value& d) { record = d["alliance"]; });
    return record;
  }
};
