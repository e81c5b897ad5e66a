/*
 * The package of the queue is a default Json::Value, which is null in JsonCpp.
 */
#include "Classes/buildings/DVBarrack.h"

#include "engine/base/Log.h"

Json::Value DVBarrack::packageWithQueue() const {
  NOT_BUILT();
  return {};
}
void DVBarrack::postOperateMsgWithFirst(bool first) { NOT_BUILT(); }
void DVBarrack::delayPostWithFirst(bool ifFillRes) { NOT_BUILT(); }
