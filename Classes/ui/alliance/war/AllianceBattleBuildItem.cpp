#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"

#include "engine/base/Log.h"

int AllianceBattleBuildItem::getId() const {
  NOT_BUILT();
  return {};
}
void AllianceBattleBuildItem::callbacktorefresh(const Json::Value& reply) { NOT_BUILT(); }
void AllianceBattleBuildItem::initWithJson(const Json::Value& member) { NOT_BUILT(); }
void AllianceBattleBuildItem::bestattackaction() { NOT_BUILT(); }
void AllianceBattleBuildItem::refreshIsSelect(bool unused) { NOT_BUILT(); }
void AllianceBattleBuildItem::showinfoUI() { NOT_BUILT(); }
