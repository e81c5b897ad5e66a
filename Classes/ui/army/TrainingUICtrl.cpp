#include "Classes/ui/army/TrainingUICtrl.h"

#include "engine/base/Log.h"

void TrainingUICtrl::pushLayerToSceneWithBuilding(DVBuilding* building) { NOT_BUILT(); }
TrainingUICtrl* TrainingUICtrl::shared() {
  NOT_BUILT();
  return {};
}
