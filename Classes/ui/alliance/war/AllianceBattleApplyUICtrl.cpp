#include "Classes/ui/alliance/war/AllianceBattleApplyUICtrl.h"

#include "engine/base/Log.h"

AllianceBattleApplyUICtrl* AllianceBattleApplyUICtrl::create(const Json::Value& reply) {
  NOT_BUILT();
  return {};
}
