// The sign-in calendar.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class SignInUICtrol : public DVUIController {
 public:
  static SignInUICtrol* create();
  static SignInUICtrol* shared();
  void getSigninReward(const Json::Value& reply);
  void getSigninBoxReward(const Json::Value& reply, int number);
};
