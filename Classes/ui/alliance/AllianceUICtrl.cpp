#include "Classes/ui/alliance/AllianceUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

AllianceUICtrl* AllianceUICtrl::shared() { return OpenWindow<AllianceUICtrl>::shared(); }
AllianceUICtrl* AllianceUICtrl::create() {
  NOT_BUILT();
  return {};
}
void AllianceUICtrl::reloadAllianceListView(const Json::Value& reply) { NOT_BUILT(); }
void AllianceUICtrl::reloadInfoAllianceView(const Json::Value& reply) { NOT_BUILT(); }
void AllianceUICtrl::reloadRevengeListValue(const Json::Value& reply) { NOT_BUILT(); }
