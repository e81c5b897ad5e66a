// The panel that gives troops to a member.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class AllianceDonateSoldierNode : public Node {
 public:
  static AllianceDonateSoldierNode* share();
  void refreshSoldier();
  int getCurDonateNum() const;
  void setCurDonateNum(int number);
  void donateSoldierInfo(const Json::Value& reply);
};
