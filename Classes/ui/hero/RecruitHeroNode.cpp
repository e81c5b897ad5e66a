#include "Classes/ui/hero/RecruitHeroNode.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

RecruitHeroNode* RecruitHeroNode::shared() { return OpenWindow<RecruitHeroNode>::shared(); }
void RecruitHeroNode::setheroValue(const Json::Value& data) { NOT_BUILT(); }
