// The hero recruit tab.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class RecruitHeroNode : public Node {
 public:
  static RecruitHeroNode* shared();
  void setheroValue(const Json::Value& data);
};
