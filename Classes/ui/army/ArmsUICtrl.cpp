#include "Classes/ui/army/ArmsUICtrl.h"

#include "engine/base/Log.h"

ArmsUICtrl* ArmsUICtrl::create(DVBuilding* building) {
  NOT_BUILT();
  return {};
}
