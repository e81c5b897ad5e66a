/*
 * Looks up the individual contest's window through the OpenWindow template, so callers hold no
 * pointer of their own.
 */
#include "Classes/ui/events/IndividualUIController.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

IndividualUIController* IndividualUIController::shared() {
  return OpenWindow<IndividualUIController>::shared();
}
void IndividualUIController::doGoBack() { NOT_BUILT(); }
void IndividualUIController::reloadTabelView(const Json::Value& reply) { NOT_BUILT(); }
