/*
 * getId yields 0, and callbacktorefresh leaves its reply unread.
 */
#include "Classes/ui/alliance/AllianceBattleBuildItem.h"

#include "engine/base/Log.h"

int AllianceBattleBuildItem::getId() const {
  NOT_BUILT();
  return {};
}
void AllianceBattleBuildItem::callbacktorefresh(const Json::Value& reply) { NOT_BUILT(); }
