#include "Classes/ui/events/DVNewDailyAwardNode.h"

#include "engine/base/Log.h"

DVNewDailyAwardNode* DVNewDailyAwardNode::create() {
  NOT_BUILT();
  return {};
}
