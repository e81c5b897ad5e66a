/*
 * Looks up the hall of fame window through the OpenWindow template, so callers needn't keep a
 * pointer to it.
 */
#include "Classes/ui/events/HallOfFameUIController.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

HallOfFameUIController* HallOfFameUIController::shared() {
  return OpenWindow<HallOfFameUIController>::shared();
}
void HallOfFameUIController::reloadHallOfFame(const Json::Value& reply) { NOT_BUILT(); }

HallOfFameUIController* HallOfFameUIController::create() { NOT_BUILT(); return {}; }
