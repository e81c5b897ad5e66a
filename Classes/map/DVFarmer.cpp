#include "Classes/map/DVFarmer.h"

#include "engine/base/Log.h"

void DVFarmer::searchBuildingTarget() { NOT_BUILT(); }
