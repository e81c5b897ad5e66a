#include "Classes/map/BaseBody.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/ItemConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/SoldierConfig.h"
#include "Classes/map/MapLayer.h"
#include "engine/base/Log.h"

BaseBody::BaseBody() = default;
BaseBody::~BaseBody() = default;

bool BaseBody::init() { return Layer::init(); }

void BaseBody::clearChosenSoldiers() { NOT_BUILT(); }

void BaseBody::releasePlayerCacheWhenAttack() {
  DvGM::shared()->setLightBuilding(nullptr);
  if (!DvGM::shared()->getIsAllianceBattle()) buildingSystem_ = nullptr;
}
