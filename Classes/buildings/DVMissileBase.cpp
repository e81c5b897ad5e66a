/*
 * Both queue methods run NOT_BUILT; packaging then returns a null JSON value.
 */
#include "Classes/buildings/DVMissileBase.h"

#include "engine/base/Log.h"

Json::Value DVMissileBase::packageWithQueue() const {
  NOT_BUILT();
  return {};
}
void DVMissileBase::includeDataByInfo(const Json::Value& queue) { NOT_BUILT(); }
