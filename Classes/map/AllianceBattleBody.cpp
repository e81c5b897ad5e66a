#include "Classes/map/AllianceBattleBody.h"

#include "engine/base/Log.h"

AllianceBattleBody* AllianceBattleBody::createWithGameIDAndAttackLevel(const Json::Value& reply) {
  NOT_BUILT();
  return {};
}
void AllianceBattleBody::refreshwithJson(const Json::Value& reply) { NOT_BUILT(); }
std::vector<AllianceBattleBuildItem*> AllianceBattleBody::getItems() const {
  NOT_BUILT();
  return {};
}
