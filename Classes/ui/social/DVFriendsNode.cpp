#include "Classes/ui/social/DVFriendsNode.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

DVFriendsNode* DVFriendsNode::shared() { return OpenWindow<DVFriendsNode>::shared(); }
void DVFriendsNode::initNode() { NOT_BUILT(); }
void DVFriendsNode::createFriendsIcon() { NOT_BUILT(); }
void DVFriendsNode::setNoFriend() { NOT_BUILT(); }
