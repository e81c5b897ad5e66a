// The information panel of a building.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class DVBuilding;

class InfoUICnmeroller : public DVUIController {
 public:
  static void pushLayerWithBuilding(DVBuilding* building, int kind);
};
