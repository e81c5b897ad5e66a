/*
 * Gives resetCommanderInfo its body, which is NOT_BUILT and nothing else.
 */
#include "Classes/buildings/DVTower.h"

#include "engine/base/Log.h"

void DVTower::resetCommanderInfo() { NOT_BUILT(); }
