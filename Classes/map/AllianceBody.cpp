#include "Classes/map/AllianceBody.h"

#include "engine/base/Log.h"

AllianceBody* AllianceBody::createWithGameIDAndAttackLevel(int uid, bool visit, const Json::Value& reply) {
  NOT_BUILT();
  return {};
}
