// The rich account with empty houses, at the windows of its barracks, missile base and training centre.
#pragma once

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/ArmyKind.h"
#include "tests/play/Play.h"

class ArmyPlay : public Play {
 protected:
  // The army is sent away first, so change can put troops back. An empty change is allowed.
  void prepare(const Edit& change) {
    editAccount([&](Json::Value& d) {
      sendArmyAway(d);
      if (change) change(d);
    });
  }
  // Requests made by the login are forgotten, so sent() counts just what the test causes.
  void start(const Edit& change = {}) {
    prepare(change);
    logIn();
    forgetSent();
  }
  // Writes to every building of that name, as an account may hold several.
  static void setAll(Json::Value& d, const char* category, const char* name, const char* member, int value) {
    for (Json::Value& record : d["b"][category][name]["_ab"]) record[member] = value;
  }

  // The training centre opens by another button than the houses that produce.
  void open(const std::string& building) {
    press(building);
    press(building == "techcenter.tc1" ? "action_research" : "action_train");
  }

  static ArmyKind kind(const std::string& name) { return ArmyKind::named(name); }
  static int oil() { return ownAccount()->getRb(); }
};
