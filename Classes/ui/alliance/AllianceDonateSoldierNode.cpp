#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

AllianceDonateSoldierNode* AllianceDonateSoldierNode::share() {
  return OpenWindow<AllianceDonateSoldierNode>::shared();
}
int AllianceDonateSoldierNode::getCurDonateNum() const {
  NOT_BUILT();
  return {};
}
void AllianceDonateSoldierNode::setCurDonateNum(int number) { NOT_BUILT(); }
void AllianceDonateSoldierNode::donateSoldierInfo(const Json::Value& reply) { NOT_BUILT(); }
void AllianceDonateSoldierNode::refreshSoldier() { NOT_BUILT(); }
