#include "Classes/ui/social/DVSystemRewardNode.h"

#include "engine/base/Log.h"

void DVSystemRewardNode::doSystemRewardRequest(const Json::Value& reward) { NOT_BUILT(); }
