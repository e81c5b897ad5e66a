// Rewards sent by the system.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVSystemRewardNode : public Node {
 public:
  static void doSystemRewardRequest(const Json::Value& reward);
};
