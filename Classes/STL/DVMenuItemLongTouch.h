// A button whose action repeats every tenth of a second while it is held, and runs once more on release. The
// repeat ends when the finger lifts, slides off or is cancelled, and when the button is disabled or goes.
//
//   addButton(this, DVMenuItemLongTouch::create("soldierCancel.png", call(this, &Page::cancelOne)), place);
#pragma once

#include "Classes/STL/DVMenuItem.h"

class DVMenuItemLongTouch : public DVMenuItem {
 public:
  static DVMenuItemLongTouch* create(const std::string& picture, Callback<Node*> action);

  bool getIsHold() const { return isHold_; }
  void stopRepeating();  // for a step that opens a dialog

  void pressed() override;
  void released() override;

 private:
  void repeat();
  bool isHold_ = false;
};
