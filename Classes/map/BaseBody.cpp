#include "Classes/map/BaseBody.h"

#include <climits>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/ItemConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/SoldierConfig.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "engine/base/Log.h"

// Until their headers are there.
class Soldier : public Object {};
class DVBatchOrnament : public Object {};
class DVBuildingAtt : public Object {};
class DVWorkerSystem : public Object {};

BaseBody::BaseBody() = default;
BaseBody::~BaseBody() = default;

bool BaseBody::init() {
  if (!Layer::init()) return false;
  DvGM* game = DvGM::shared();
  mapLayer_ = MapLayer::create();
  if (game->getGameBg()) game->getGameBg()->add(mapLayer_);
  // Without the loading scene in front of it, the own base is built behind a closed door.
  if (game->getCurIsPlayer() && game->getGameBg() && !MainLoadingLayer::instance()) {
    DVLoadingDoor* door = DVLoadingDoor::creatDoor();
    game->getGameBg()->add(door, INT_MAX, DVLoadingDoor::kTag);
    door->homeDoor();
  }
  return true;
}

void BaseBody::clearChosenSoldiers() { NOT_BUILT(); }

void BaseBody::releasePlayerCacheWhenAttack() {
  DvGM::shared()->setLightBuilding(nullptr);
  if (!DvGM::shared()->getIsAllianceBattle()) buildingSystem_ = nullptr;
}
