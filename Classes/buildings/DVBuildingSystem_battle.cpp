// The buildings of a base through a battle, and their section "b" of its replay.
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/battle/CommandUI.h"

// Passes each stage of a battle on to the buildings: entering, setting life, ticking, and
// recording or replaying events. The list of ticking buildings is made on first use and kept until
// it is marked unknown again. In a replay, initReplayData has to fill the events first, because
// they help decide which buildings tick.
void DVBuildingSystem::enterBattlefield() {
  for (DVBuilding* building : getAllBuildings()) building->enterBattlefield();
}

void DVBuildingSystem::setmaxlife() {
  for (DVBuilding* building : all_) {
    building->setlifeMaxCfg();
    // Skipping those already dead keeps their cells from being freed a second time.
    if (building->getLife() != 0 || building->isDead()) continue;
    building->setDead(true);
    building->removeBlock();
  }
}

void DVBuildingSystem::setUiStatusByLife() {
  for (DVBuilding* building : all_) building->uiStatusByLife();
}

int DVBuildingSystem::calculateAllBuildingLife() const {
  int total = 0;
  for (const DVBuilding* building : all_) {
    const auto* tower = dynamic_cast<const DVTower*>(building);
    if (building->category().isReal())
      total = addClamped(total, tower ? tower->actualLifeMaxCfg() : building->getlifeMaxCf());
  }
  return total;
}

// --- The tick

void DVBuildingSystem::setNeedTickBuildings() {
  tickingKnown_ = true;
  ticking_ = {};
  for (DVBuilding* building : all_)
    if (building->is(Category::Tower) || building->is(Category::LandMine) ||
        (CommandUI::getIsReplay() && !building->getActionMgrArr().empty()))
      ticking_.change().emplace_back(building);
}

DVBuildingSystem::Buildings DVBuildingSystem::getAllNeedTickBuildings() {
  if (!tickingKnown_) setNeedTickBuildings();
  return ticking_;
}

void DVBuildingSystem::tick(int battleTime) {
  for (DVBuilding* building : getAllNeedTickBuildings()) building->tick(battleTime);
}

void DVBuildingSystem::checkIsDieWhenReplay(int battleTime) {
  for (DVBuilding* building : getAllNeedTickBuildings()) building->checkIsDieWhenReplay(battleTime);
}

// --- The replay: {"b": {"105": [[3, 21400], [4, 30950]]}}

void DVBuildingSystem::getBuildingJson(Json::Value& replay) {
  for (DVBuilding* building : all_)
    for (const ActionDataObject* event : std::exchange(building->getActionMgrArr(), {})) {
      Json::Value& events = json::into(replay, "b", std::to_string(building->getBid()));
      if (!events.isArray()) events = Json::arrayValue;
      events.append(event->getActionJson());
    }
}

// Takes the first number of an event and its last: [3, 21400] and [3, 7, 21400] both give 3 and
// 21400. Shorter events are ignored.
void DVBuildingSystem::initReplayData(const Json::Value& replay) {
  for (DVBuilding* building : all_)
    for (const Json::Value& event : json::at(replay, "b", std::to_string(building->getBid())))
      if (event.isArray() && event.size() >= 2)
        building->getActionMgrArr().emplace_back(
            ActionDataObject::create(json::intAt(event, 0), json::intAt(event, json::size(event) - 1)));
  // Buildings that just received events may have to tick, so the list is made again.
  tickingKnown_ = false;
}
