#include "Classes/ui/hero/CommandCenterUICtrl.h"

#include "engine/base/Log.h"

CommandCenterUICtrl* CommandCenterUICtrl::create() {
  NOT_BUILT();
  return {};
}
