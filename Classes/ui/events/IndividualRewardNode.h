// The reward page of the individual contest.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class IndividualRewardNode : public Node {
 public:
  static IndividualRewardNode* shared();
  void reloadData(const Json::Value& reply);
  void addReward(const Json::Value& reply);
};
