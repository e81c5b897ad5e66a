// A button that acts once for a tap, and again and again while it is held. The repeat ends when the finger
// lifts, slides off or is cancelled, and when the button is disabled or goes.
//
//   addButton(this, DVMenuItemLongTouch::create("soldierCancel.png", call(this, &Page::cancelOne)), place);
#pragma once

#include "Classes/STL/DVMenuItem.h"

class DVMenuItemLongTouch : public DVMenuItem {
 public:
  static DVMenuItemLongTouch* create(const std::string& picture, Callback<Node*> action);

  bool getIsHold() const { return isHold_; }
  // For a step that is refused or opens a dialog, and when the button has come to mean something else: the
  // finger on it does nothing more, at its end neither.
  void endHold();

  void pressed() override;
  void released() override;
  void activate() override;

 private:
  void repeat();
  void stopRepeating();
  bool isHold_ = false, done_ = false;  // done: the finger's end is no tap any more
};
