// Play-throughs of building work: a new player's headquarters with a few neighbours, and what the action bar
// would call.
#pragma once

#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/DVWorker.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "tests/play/map/MapPlay.h"

// Sets up a small village with known ids and gives tests short ways to act in it. logInToVillage()
// writes the account on the backend, logs in and then forgets the requests sent so far, so that
// later checks see just what the test caused. After that, upgrade() and offer() call the game's
// systems directly, while payGold() and answer() press buttons in the dialogs that follow. Most
// helpers look a building up by its id when called, so it must exist by then.
class BuildingPlay : public MapPlay {
 protected:
  // The first six values are the keys under "_ab" in logInToVillage() and must stay in step with
  // them. kNew is 7, the id that the first building added later is expected to get.
  enum Bid { kHeadquarters = 1, kStorage, kTower, kHouse, kWall, kObstacle, kNew };
  static constexpr Point kFree{21, 21};
  static constexpr const char *kOk = "UI/build_ok.png", *kCancel = "UI/build_cancel.png";

  // Takes a cell of the grid and stores it as toISO() gives it, cut to whole numbers.
  static Json::Value record(Point cell, int level = 1, int life = 100'000) {
    Json::Value record;
    record["x"] = static_cast<int>(Pathing::toISO(cell).x);
    record["y"] = static_cast<int>(Pathing::toISO(cell).y);
    record["level"] = level;
    record["life"] = life;
    record["status"] = 0;
    return record;
  }

  // Logs in with headquarters 4, two builders, 4000 of metal and oil and 100 gold, unless `change` says
  // otherwise.
  void logInToVillage(const Edit& change = {}) {
    given.account = "new";
    server().startPhase("a225", "off");  // no chests
    editAccount([&](Json::Value& d) {
      Json::Value& b = d["b"] = Json::objectValue;
      b["basement"]["basement"]["_ab"]["1"] = record({27, 27}, 4);
      b["storage"]["s1"]["_ab"]["2"] = record({27, 21}, 4);
      b["tower"]["t1"]["_ab"]["3"] = record({21, 27});
      b["house"]["h1"]["_ab"]["4"] = record({17, 25});
      b["defense"]["d1"]["_ab"]["5"] = record({24, 17});
      b["obstacle"]["o1"]["_ab"]["6"] = record({17, 17});
      b["obstacle"]["o1"]["_ab"]["6"]["r"] = true;
      d["u"]["ra"] = d["u"]["rb"] = 4000;
      d["u"]["gold"] = 100;
      d["u"]["workers"] = 2;
      d["u"]["regDate"] = now();  // no obstacle has grown yet
      // Runs after the defaults are in place, so a test can overwrite or remove any of them.
      if (change) change(d);
    });
    logIn();
    forgetSent();
  }

  static DVBuildingSystem* village() { return shownBuildingSystem(); }
  static int freeBuilders() { return shownWorkers()->freeWorkerCount(); }
  static BuildingPrice priceOf(int bid, int level) {
    // The entry is that of the level to be reached: for a house at level 2, priceOf(kHouse, 3) is
    // its next upgrade.
    return BuildingPrice::of(building(bid)->levelEntry(level));
  }
  static bool hasBar(int bid) { return building(bid)->child(DVTipsSystem::kCountDownTag); }

  DVBuilding* offer(const std::string& category, const std::string& name, Point cell = kFree) {
    village()->createNewBuilding(category, name, cell.x, cell.y);
    wait(0.1);
    // What comes back is still waiting for its place to be confirmed; pressing kOk does that.
    return village()->buildingBeingPlaced();
  }
  void upgrade(int bid) {
    shownWorkers()->upLevel(building(bid));
    wait(0.3);
  }
  // Presses the price button of the dialog that is open.
  void payGold() { press("button_yellow.png"); }
  void answer(SmallDialog* dialog, const Target& button = "confirm") {
    openOnHud(dialog, hud::kCancelDialog);
    press(button);
  }
};
