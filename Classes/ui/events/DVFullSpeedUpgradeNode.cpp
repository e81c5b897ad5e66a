#include "Classes/ui/events/DVFullSpeedUpgradeNode.h"

#include "engine/base/Log.h"

DVFullSpeedUpgradeNode* DVFullSpeedUpgradeNode::create() {
  NOT_BUILT();
  return {};
}
