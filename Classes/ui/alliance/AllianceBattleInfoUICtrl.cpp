/*
 * create has a null pointer as its result, never a window.
 */
#include "Classes/ui/alliance/AllianceBattleInfoUICtrl.h"

#include "engine/base/Log.h"

AllianceBattleInfoUICtrl* AllianceBattleInfoUICtrl::create() {
  NOT_BUILT();
  return {};
}
