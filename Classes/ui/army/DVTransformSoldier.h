// The troop-transformation tab.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVTransformSoldier : public Node {
 public:
  static DVTransformSoldier* shared();
  void setChangeInfo(const Json::Value& reply);
  void setItemEnable(bool enabled);  // off while its pages are dragged
};
