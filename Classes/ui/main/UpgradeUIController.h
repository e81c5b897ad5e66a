// The upgrade panel of a building.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class DVBuilding;

class UpgradeUIController : public DVUIController {
 public:
  static void pushLayerWithBuilding(DVBuilding* building, int type);
};
