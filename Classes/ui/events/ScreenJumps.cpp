/*
 * Defines the jump into the shop, whose body is NOT_BUILT alone.
 */
#include "Classes/ui/events/ScreenJumps.h"

#include "engine/base/Log.h"

void JumpShopUI(int block, const std::string& entry) { NOT_BUILT(); }
