// A few buildings of the rich account, side by side in view.
#pragma once

#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "engine/base/Text.h"
#include "tests/play/map/MapPlay.h"

class KindsPlay : public MapPlay {
 protected:
  // Logs in to a base with these buildings, the headquarters, the storages and a house.
  void settle(const std::vector<std::pair<std::string, std::string>>& kinds) {
    static constexpr Point kCells[] = {{22, 22}, {17, 27}, {27, 17}, {17, 17}};
    std::vector<Site> sites;
    for (const auto& [category, name] : kinds) sites.push_back({category, name, kCells[sites.size()]});
    sites.insert(sites.end(), {{"basement", "basement", {29, 29}},
                               {"storage", "s1", {12, 32}},
                               {"storage", "s2", {32, 12}},
                               {"house", "h1", {22, 29}}});
    logInWith(sites);
  }

  // Changes the server's record of the building with bid 1, or the whole account, and logs in anew.
  void withRecord(const Edit& change) {
    const std::string category = building(1)->getCategory(), name = building(1)->getName();
    withAccount([&](Json::Value& d) { change(d["b"][category][name]["_ab"]["1"]); });
  }
  void withAccount(const Edit& change) {
    editAccount(change);
    logIn();
    forgetSent();
  }

  template <class Kind>
  static Kind* first() {
    return dynamic_cast<Kind*>(building(1));
  }
  static SoldierConfig* army() { return currentSoldierConfig(true); }
};
