// The qualifying tab of the individual contest.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class QualifyingNode : public Node {
 public:
  void reloadData(const Json::Value& reply);
};
