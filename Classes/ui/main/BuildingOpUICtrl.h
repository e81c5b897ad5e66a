// The action bar of the selected building.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVBuilding;

class BuildingOpUICtrl : public Layer {
 public:
  CREATE(BuildingOpUICtrl)
  static void openBuildOperateMenuWithBuilding(DVBuilding* building, int unused);
  static void closeBuildOperateMenu();
  static BuildingOpUICtrl* shared();
  PROPERTY(bool, IsTouchMenu, false)
  void removeObstacle(Node* sender);
};
