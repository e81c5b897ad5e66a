#include "Classes/ui/hero/FusionHeroNode.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

FusionHeroNode* FusionHeroNode::shared() { return OpenWindow<FusionHeroNode>::shared(); }
void FusionHeroNode::refreshNode(const Json::Value& reply) { NOT_BUILT(); }
