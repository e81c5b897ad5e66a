// The hero fusion tab.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class FusionHeroNode : public Node {
 public:
  static FusionHeroNode* shared();
  void refreshNode(const Json::Value& reply);
};
