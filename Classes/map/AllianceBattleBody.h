// The war map of the alliance: one item a member base.
#pragma once

#include <json/value.h>

#include <vector>

#include "Classes/core/Prelude.h"
#include "Classes/map/BaseBody.h"

class AllianceBattleBuildItem;

class AllianceBattleBody : public BaseBody {
 public:
  PROPERTY(Json::Value, InfoJson, Json::Value())  // the whole reply
  static AllianceBattleBody* createWithGameIDAndAttackLevel(const Json::Value& reply);
  void refreshwithJson(const Json::Value& reply);
  std::vector<AllianceBattleBuildItem*> getItems() const;
};
