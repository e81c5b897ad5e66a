// The home base of the alliance. Its buildings can be selected, but stay where they are.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/map/EditableBody.h"

class AllianceBody : public EditableBody {
 public:
  static AllianceBody* createWithGameIDAndAttackLevel(int uid, bool visit, const Json::Value& reply);

 private:
  void initwithGameID(int uid, const Json::Value& reply);
};
