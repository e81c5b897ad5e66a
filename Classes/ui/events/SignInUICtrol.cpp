#include "Classes/ui/events/SignInUICtrol.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

SignInUICtrol* SignInUICtrol::shared() { return OpenWindow<SignInUICtrol>::shared(); }
void SignInUICtrol::getSigninReward(const Json::Value& reply) { NOT_BUILT(); }
void SignInUICtrol::getSigninBoxReward(const Json::Value& reply, int number) { NOT_BUILT(); }

SignInUICtrol* SignInUICtrol::create() { NOT_BUILT(); return {}; }
