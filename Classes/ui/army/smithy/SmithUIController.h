// The smithy.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class DVTower;

class SmithUIController : public DVUIController {
 public:
  static SmithUIController* create();
  void doItemEquip();
  void doItemDiamond();
  void setTowerBuilding(DVTower* tower);
};
