// Buttons of which one is chosen: that one is disabled, which shows its chosen look, and its page is the
// visible one. A member of its window, whose button actions call `select`. A tab may lack its button or its
// page.
#pragma once

#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"

class TabRow {
 public:
  void add(Button* button, Node* page = nullptr) { tabs_.push_back({button, page}); }
  void select(int index);  // -1: none
  int selected() const { return selected_; }
  int indexOf(const Node* button) const;  // -1 for a stranger

 private:
  struct Tab {
    WeakPtr<Button> button;
    WeakPtr<Node> page;
  };
  std::vector<Tab> tabs_;
  int selected_ = -1;
};
