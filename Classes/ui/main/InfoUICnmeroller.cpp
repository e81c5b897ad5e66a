#include "Classes/ui/main/InfoUICnmeroller.h"

#include "engine/base/Log.h"

void InfoUICnmeroller::pushLayerWithBuilding(DVBuilding* building, int kind) { NOT_BUILT(); }
