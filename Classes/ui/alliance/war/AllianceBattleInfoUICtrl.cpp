#include "Classes/ui/alliance/war/AllianceBattleInfoUICtrl.h"

#include "engine/base/Log.h"

AllianceBattleInfoUICtrl* AllianceBattleInfoUICtrl::create() {
  NOT_BUILT();
  return {};
}
