#include "Classes/map/GhostBody.h"

#include "engine/base/Log.h"

GhostBody* GhostBody::createWithGameIDAndAttackLevel(int uid, int attackLevel, bool visit,
                                                     const Json::Value& reply) {
  NOT_BUILT();
  return {};
}
