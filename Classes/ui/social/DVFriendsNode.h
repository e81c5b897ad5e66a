// The friends page of the message centre.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVFriendsNode : public Node {
 public:
  static DVFriendsNode* shared();
  void initNode();
  void createFriendsIcon();
  void setNoFriend();
};
