// The window over the war map outside the fighting days: sign-up, a bye, the result.
#pragma once

#include <json/value.h>

#include "Classes/ui/common/DVUIController.h"

class AllianceBattleApplyUICtrl : public DVUIController {
 public:
  static AllianceBattleApplyUICtrl* create(const Json::Value& reply);
};
