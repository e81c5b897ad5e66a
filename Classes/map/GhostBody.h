// Another player's base or a computer-run stage: attacked, visited or replayed.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/map/BaseBody.h"

class GhostBody : public BaseBody {
 public:
  static GhostBody* createWithGameIDAndAttackLevel(int uid, int attackLevel, bool visit,
                                                   const Json::Value& reply);
  int getattackLevel() const;  // 0 for another player's base
  bool isVisit() const;
};
