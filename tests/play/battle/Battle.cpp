/*
 * Prepares both accounts on the server, brings the player from home to the enemy's base and steps
 * the fight to its end. Armies and bases have to be written before the journey. Attacks, stages
 * and replays differ only in the call they hand to travel, which ends by creating the commander
 * that drop and fightToTheEnd rely on.
 */
#include "tests/play/battle/Battle.h"

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/battle/BattleReplayMgr.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "backend/Backend.h"
#include "engine/scene/Director.h"

void Battle::army(const support::Army& troops, const support::Army& allies) {
  editAccount([&](Json::Value& account) {
    support::giveArmy(account, troops);
    support::giveAllies(account, allies);
  });
}

void Battle::enemyBase(const std::vector<support::Built>& buildings, const support::Army& defenders) {
  editEnemy([&](Json::Value& account) {
    support::giveBase(account, buildings);
    support::giveAllies(account, defenders);
  });
}

void Battle::editEnemy(const Edit& change) { server().withAccount(enemy, change); }

int Battle::enemyId() {
  int id = 0;
  editEnemy([&](Json::Value& account) { id = account["u"]["id"].asInt(); });
  return id;
}

void Battle::travel(const std::function<void()>& go) {
  // A commander means that an earlier journey led into a battle. He is dropped first, then the way
  // home is awaited, and last the loading door, so that the next journey starts from a settled
  // scene.
  if (std::exchange(commander, nullptr)) {
    DvGM::shared()->backHome();
    waitUntil([] { return DvGM::shared()->getisMyHome() && !BattleLogic::running(); });
    waitUntil([] { return !DVLoadingDoor::standsIn(Director::shared().running()); });
  } else {
    logIn();
  }
  go();
  // The order matters: the enemy's body is asked for only once a battle is running.
  waitUntil([] { return BattleLogic::running() && currentBody(false)->getMapLayer()->onStage(); });
  commander = support::Commander::create();
}

void Battle::attack(const std::function<void()>& setMode) {
  travel([&] {
    // Runs when home has been reached, right before the departure, so the return cannot come after
    // it.
    if (setMode) setMode();
    DvGM::shared()->gotoGhostHouseByFid(enemyId(), false, 0, 0, 0);
  });
  // Known only once the battle runs; watchReplay asks for the record by it.
  battleId_ = BattleLogic::running()->getbattleId();
}

void Battle::attackStage(int stage) {
  constexpr int kFirstStageId = 100000;
  // Stage 4 is reached under the id 100004.
  travel([&] { DvGM::shared()->gotoGhostHouseByFid(kFirstStageId + stage, false, stage, 0, 0); });
}

void Battle::watchReplay(float speed) {
  travel([&] {
    CommandUI::setIsReplay(true);
    DvGM::shared()->setIsReplay(true);
    DvGM::shared()->getReplayDataWithFidAndBattleId(enemyId(), battleId_);
  });
  CommandUI::setPlaySpeed(speed);
}

void Battle::watchRecord(const Json::Value& replay) {
  // Only the record and the time are exchanged in the last reply, so a replay must have been
  // watched before.
  Json::Value reply = BattleReplayMgr::getLastReplayJsonData();
  reply["d"]["replay"] = replay;
  reply["t"] = now();
  server().misbehave("user.replayBattle", {.body = reply.toStyledString()});
  watchReplay();
}

Soldier* Battle::drop(const std::string& kind, int x, int y) {
  const Units& waiting = currentBody(true)->gethaveSoldiers()[kind];
  if (waiting.empty()) throw std::logic_error("No " + kind + " is left.");
  // Taken before the commander drops it, while it is still first in the waiting list.
  Soldier* unit = waiting.front();
  commander->drop(kind, support::mapPoint(x, y));
  return unit;
}

Battle::Outcome Battle::fightToTheEnd(const std::function<void()>& eachSecond) {
  while (!commander->isOver()) {
    fight(1);
    // Called after the deciding second too, before the battle is ended and uploaded.
    if (eachSecond) eachSecond();
  }
  commander->end();
  return commander->outcome();
}

DVBuilding* Battle::building(const std::string& category, const std::string& name) {
  return currentBuildingSystem(false)->getBuildingByInfo(category, name);
}

void Battle::lookAt(Point point, float zoom) {
  MapLayer* map = currentBody(false)->getMapLayer();
  // A camera movement still under way could undo the new position.
  map->stopActions();
  map->setScale(zoom);
  map->getZoomController()->centerOnPoint(point);
}
