/*
 * Gives resetCommanderIcons a body that runs only the NOT_BUILT macro.
 */
#include "Classes/buildings/DVCommandCenter.h"

#include "engine/base/Log.h"

void DVCommandCenter::resetCommanderIcons() { NOT_BUILT(); }
