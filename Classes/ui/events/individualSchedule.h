// The bracket page of the individual contest.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class individualSchedule : public Node {
 public:
  static individualSchedule* shared();
  void reloadTabelView(const Json::Value& reply);
};
