/*
 * getnode runs the NOT_BUILT macro and then returns null.
 */
#include "Classes/buildings/DVHeroHall.h"

#include "engine/base/Log.h"

DVFarmer* DVHeroHall::getnode() const {
  NOT_BUILT();
  return {};
}
