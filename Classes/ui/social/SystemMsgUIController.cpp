#include "Classes/ui/social/SystemMsgUIController.h"

#include "engine/base/Log.h"

SystemMsgUIController* SystemMsgUIController::create() {
  NOT_BUILT();
  return {};
}
