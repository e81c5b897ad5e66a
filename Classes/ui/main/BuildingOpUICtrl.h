// The action bar of the selected building.
#pragma once

#include "Classes/core/Prelude.h"

class DVBuilding;

class BuildingOpUICtrl {
 public:
  static void openBuildOperateMenuWithBuilding(DVBuilding* building, int unused);
  static void closeBuildOperateMenu();
};
