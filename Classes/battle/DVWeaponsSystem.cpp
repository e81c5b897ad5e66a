/*
 * Holds no state: both calls consist of NOT_BUILT().
 */
#include "Classes/battle/DVWeaponsSystem.h"

#include "engine/base/Log.h"

DVWeaponsSystem* DVWeaponsSystem::shareInstance() {
  NOT_BUILT();
  return {};
}
void DVWeaponsSystem::drop() { NOT_BUILT(); }
