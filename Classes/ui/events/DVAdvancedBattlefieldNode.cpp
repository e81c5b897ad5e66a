#include "Classes/ui/events/DVAdvancedBattlefieldNode.h"

#include "engine/base/Log.h"

void DVAdvancedBattlefieldNode::reloadData(const Json::Value& reply) { NOT_BUILT(); }
DVAdvancedBattlefieldNode* DVAdvancedBattlefieldNode::create() {
  NOT_BUILT();
  return {};
}
