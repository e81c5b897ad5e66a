#include "Classes/ui/main/UpgradeUIController.h"

#include "engine/base/Log.h"

void UpgradeUIController::pushLayerWithBuilding(DVBuilding* building, int type) { NOT_BUILT(); }
