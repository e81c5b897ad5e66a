// The elite campaign tab.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVAdvancedBattlefieldNode : public Node {
 public:
  static DVAdvancedBattlefieldNode* create();
  void reloadData(const Json::Value& reply);
};
