// One place of a production page: the kind that is made or waits there, how many, and the button that
// cancels them one by one. Hidden while it is empty.
#pragma once

#include <string>

#include "Classes/STL/DVLabel.h"

class DVMenuItemLongTouch;

class DVSoldierTraining : public Node {
 public:
  CREATE(DVSoldierTraining)
  using Node::init;
  bool init(Callback<Node*> cancel);

  void show(const std::string& kind, int count = 0);  // "" = empty; a count of 0 is not written

 private:
  std::string kind_;
  WeakPtr<Label> count_;
  WeakPtr<DVMenuItemLongTouch> cancel_;
};
