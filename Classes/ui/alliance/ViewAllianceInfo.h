// Details of another alliance.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class ViewAllianceInfo : public Layer {
 public:
  static ViewAllianceInfo* create(int allianceId);
  static ViewAllianceInfo* shared();
  void reloadAllianceMember(const Json::Value& reply);
};
