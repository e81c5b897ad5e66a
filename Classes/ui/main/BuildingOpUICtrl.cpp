#include "Classes/ui/main/BuildingOpUICtrl.h"

#include "engine/base/Log.h"

void BuildingOpUICtrl::openBuildOperateMenuWithBuilding(DVBuilding* building, int unused) { NOT_BUILT(); }
void BuildingOpUICtrl::closeBuildOperateMenu() { NOT_BUILT(); }
BuildingOpUICtrl* BuildingOpUICtrl::shared() {
  NOT_BUILT();
  return nullptr;
}
void BuildingOpUICtrl::removeObstacle(Node* sender) { NOT_BUILT(); }
