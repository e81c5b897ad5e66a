// A category button of any size, on a stretched background that turns green when it is chosen.
#pragma once

#include "Classes/STL/DVMenuItem.h"

class DVScale9SpriteMenuItem : public DVMenuItem {
 public:
  static DVScale9SpriteMenuItem* createWithFile(int kind, Size size, Callback<Node*> action);  // only kind 0
};
