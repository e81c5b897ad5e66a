/*
 * Sets up what the bases have in common: a map layer on the scene's background, a closed door over
 * the own base, and range rings on the map. The other methods work on the models held in the
 * members, which may be null, so a lookup without a building system finds nothing. Before the base
 * is left, a release drops the log-in data and the rings and, outside an alliance battle, the
 * buildings too.
 */
#include "Classes/map/BaseBody.h"

#include <algorithm>
#include <climits>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/buildings/DVBuildingAtt.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVBatchOrnament.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/base/Log.h"

BaseBody::BaseBody() = default;
BaseBody::~BaseBody() = default;

bool BaseBody::init() {
  if (!Layer::init()) return false;
  DvGM* game = DvGM::shared();
  mapLayer_ = MapLayer::create();
  addToScene(mapLayer_, 0);
  // Without the loading scene in front of it, the own base is built behind a closed door.
  if (game->getCurIsPlayer() && !MainLoadingLayer::instance()) {
    DVLoadingDoor* door = DVLoadingDoor::creatDoor();
    addToScene(door, INT_MAX, DVLoadingDoor::kTag);
    door->homeDoor();
  }
  // The rings are drawn on the map, so the map layer has to exist by now. For other bases the
  // pointer stays null.
  if (game->getCurIsPlayer() || game->getIsAlliance()) batchOrnament_ = DVBatchOrnament::create(mapLayer_);
  return true;
}

void BaseBody::addToScene(Node* node, int z, int tag) {
  GameBackground* background = DvGM::shared()->getGameBg();
  if (!background) return warn("a base without a background is not shown");
  if (node) background->add(node, z, tag);
}

void BaseBody::makeAccount(bool own) {
  account_ = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
  account_->setBelongPlayer(own);
}

// Without a buff the game is given 0, so that none from an earlier call stays in force.
void BaseBody::takeAllianceBuff(const Json::Value& alliance) {
  const Json::Value& buff = json::get(alliance, "fubenbuff");
  DvGM::shared()->setAllianceBuffInfo(buff.isNull() ? Json::Value(0) : buff);
}

// The tutorial lets the player touch the buildings only at the steps that ask for it.
bool BaseBody::tutorialAllowsTouch() {
  const int step = DvGM::shared()->getCurTaskIndex();
  return !DvGM::shared()->getCurNewTask() || step == 2 || step == 35 || step == 46;
}

void BaseBody::drawHome() { DvGM::shared()->setisDrowLineMyHome(false); }

void BaseBody::setBatchOrnament(DVBatchOrnament* rings) { batchOrnament_ = rings; }
void BaseBody::setMapLayer(MapLayer* map) { mapLayer_ = map; }

DVBuilding* BaseBody::building(const std::string& category, const std::string& name) const {
  return buildingSystem_ ? buildingSystem_->getBuildingByInfo(category, name) : nullptr;
}

void BaseBody::setAllienceSoldier(const Json::Value& troops) {
  allianceTroops_ = troops;
  if (DVBuilding* bastion = building("bastion", "b1")) bastion->showBuildingTip();
}

// Own headquarters of level 9 against 4 lead by 5, which is cut to 4 and looked up under the key
// "4"; 3 against 8 gives -5 and the key "-3". The config is thus asked only for -3 to 4.
float BaseBody::getLowLevelProtectPercent() const {
  const auto level = [](bool own) {
    return int64_t{ask(currentAccount(own), &NetAccount::getBasementLevel)};
  };
  const int64_t lead = std::clamp<int64_t>(level(true) - level(false), -3, 4);
  return json::floatAt(DvConfig::shared()->getLevelProtectConfig(), std::to_string(lead));
}

void BaseBody::releasePlayerCacheWhenAttack() {
  gch_ = checkpoints_ = glog_ = Json::Value();
  batchOrnament_ = nullptr;
  DvGM::shared()->setLightBuilding(nullptr);
  // An alliance battle keeps its building system and its map; only what is cleared above is gone.
  if (DvGM::shared()->getIsAllianceBattle()) return;
  buildingSystem_ = nullptr;
  if (mapLayer_) mapLayer_->removeAll();  // else the map would keep the buildings, and they their pictures
}
