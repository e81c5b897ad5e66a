#include "Classes/map/MapLayer.h"

#include "engine/base/Log.h"

void MapLayer::mapFarIn() { NOT_BUILT(); }
void MapLayer::setIsEnableScroll(bool enabled) { NOT_BUILT(); }
void MapLayer::loadBg(int mapId) { NOT_BUILT(); }
