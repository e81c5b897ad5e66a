#include "Classes/ui/army/smithy/SmithUIController.h"

#include "engine/base/Log.h"

SmithUIController* SmithUIController::create() {
  NOT_BUILT();
  return {};
}
void SmithUIController::doItemDiamond() { NOT_BUILT(); }
void SmithUIController::setTowerBuilding(DVTower* tower) { NOT_BUILT(); }
void SmithUIController::doItemEquip() { NOT_BUILT(); }
