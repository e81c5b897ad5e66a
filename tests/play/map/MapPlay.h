// Play-throughs on the map: a small base at known cells, and fingers that stay down between two steps.
#pragma once

#include <string>
#include <vector>

#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "engine/scene/Touches.h"
#include "tests/play/Play.h"

class MapPlay : public Play {
 protected:
  struct Site {
    std::string category, name;
    Point cell;
  };

  // Puts these buildings in place of the account's, each a copy of the first of its kind there. Bids count
  // from 1.
  void logInWith(const std::vector<Site>& sites) {
    editAccount([&](Json::Value& d) {
      const Json::Value had = std::exchange(d["b"], Json::objectValue);
      int bid = 0;
      for (const auto& [category, name, cell] : sites) {
        ASSERT_FALSE(had[category][name]["_ab"].empty()) << category << "." << name;
        Json::Value record = *had[category][name]["_ab"].begin();
        record["x"] = static_cast<int>(Pathing::toISO(cell).x);
        record["y"] = static_cast<int>(Pathing::toISO(cell).y);
        d["b"][category][name]["_ab"][std::to_string(++bid)] = record;
      }
    });
    logIn();
    forgetSent();
  }

  static MapLayer* map() { return shownBody()->getMapLayer(); }
  static DVBuilding* building(int bid) { return shownBody()->getBuildingSystem()->getBuildingByBid(bid); }
  static DVBuilding* lit() { return DvGM::shared()->getLightBuilding(); }
  static Point inWindow(Point cell) { return map()->toWorld(Pathing::toISO(cell)); }
  static Touches& fingers() { return Touches::shared(); }

  // Moves a finger along the map, and does not lift it.
  void lead(Point from, Point to, int finger = 0) {
    fingers().began(finger, from);
    for (int step = 1; step <= 14; ++step) {
      fingers().moved(finger, lerp(from, to, static_cast<float>(step) / 14));
      wait(1.0 / 60);
    }
  }

  // Sets out for another base, and returns when the door has opened on it.
  void goTo(int id, bool visit = true, int stage = 0) {
    DvGM::shared()->gotoGhostHouseByFid(id, visit, stage, 0, 0);
    waitUntil([] { return !DvGM::shared()->getCurIsPlayer() && shownBody() && map()->onStage(); });
    wait(1);
  }
};
