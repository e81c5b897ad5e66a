// The panel of the training centre.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class DVBuilding;

class TrainingUICtrl : public DVUIController {
 public:
  static void pushLayerToSceneWithBuilding(DVBuilding* building);
  static TrainingUICtrl* shared();
};
