// The production panel of a barracks or the missile base.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class DVBuilding;

class ArmsUICtrl : public DVUIController {
 public:
  static ArmsUICtrl* create(DVBuilding* building);
};
