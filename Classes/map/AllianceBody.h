// The home base of the alliance.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/map/BaseBody.h"

class AllianceBody : public BaseBody {
 public:
  static AllianceBody* createWithGameIDAndAttackLevel(int uid, bool visit, const Json::Value& reply);
};
