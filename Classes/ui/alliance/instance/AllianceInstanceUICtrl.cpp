#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

AllianceInstanceUICtrl* AllianceInstanceUICtrl::shared() {
  return OpenWindow<AllianceInstanceUICtrl>::shared();
}
void AllianceInstanceUICtrl::reloadData(const Json::Value& reply) { NOT_BUILT(); }

AllianceInstanceUICtrl* AllianceInstanceUICtrl::create() {
  NOT_BUILT();
  return {};
}
