// The attacks that the player suffered while he was away.
#pragma once

#include <json/value.h>

#include "Classes/ui/common/DVUIController.h"

class BattleReportUICtrl : public DVUIController {
 public:
  void showthemessagewithdic(const Json::Value& log);
  static BattleReportUICtrl* create();
};
