#include "Classes/ui/alliance/war/AllianceBattleReportUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

AllianceBattleReportUICtrl* AllianceBattleReportUICtrl::shared() {
  return OpenWindow<AllianceBattleReportUICtrl>::shared();
}
void AllianceBattleReportUICtrl::reloadData(const Json::Value& reply) { NOT_BUILT(); }
AllianceBattleReportUICtrl* AllianceBattleReportUICtrl::create() {
  NOT_BUILT();
  return {};
}
