// Battles led by fingers on the battle HUD, entered as the windows of each mode enter them.
#pragma once

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/core/DvGM.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"
#include "tests/play/battle/Battle.h"

class Command : public Battle {
 protected:
  using Hud = CommandUI;
  static constexpr support::Built kLoneHeadquarters{"basement", "basement", 1, -2, -2};

  Command() { enemy = "neighbour3"; }

  static DvGM* game() { return DvGM::shared(); }
  static Hud* hud() { return Hud::shareInstance(); }

  // Each of these returns when the door has opened.
  void arrive() {
    waitUntil([] { return DVLoadingDoor::standsIn(Director::shared().running()); });
    waitUntil([] { return !DVLoadingDoor::standsIn(Director::shared().running()); });
  }
  void enter(int id, int level = 0, bool visit = false) {
    game()->gotoGhostHouseByFid(id, visit, level, 0, 0);
    arrive();
  }
  void enterEnemy() {
    logIn();
    enter(enemyId());
  }
  void enterReplay(int battleId) {
    Hud::setIsReplay(true);
    game()->setIsReplay(true);
    game()->getReplayDataWithFidAndBattleId(enemyId(), battleId);
    arrive();
  }

  // Brings a cell into view, and returns its place in the window. Cells count from the middle of the grid.
  Point ground(int x, int y) {
    MapLayer* map = shownBody()->getMapLayer();
    lookAt(support::mapPoint(x, y), map->scale());
    return map->toWorld(support::mapPoint(x, y));
  }
  void touch(Point where, double seconds, int finger = 0) {
    Touches::shared().began(finger, where);
    wait(seconds);
    Touches::shared().ended(finger, where);
    wait(0.1);
  }
  // Taps a unit's cell of the bar, which is no button.
  void choose(const std::string& kind) { tap(placeOf(kind + "_s.png")); }
  static int left(const std::string& kind) { return std::ssize(currentBody(true)->gethaveSoldiers()[kind]); }
  std::string clock() { return textOf(tag(Hud::kCountdown)); }
  int secondsLeft() { return std::stoi(clock()) * 60 + std::stoi(clock().substr(clock().find(':') + 1)); }
};
