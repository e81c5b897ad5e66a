#include "Classes/STL/DVMenuItemLongTouch.h"

#include "Classes/STL/Widgets.h"

DVMenuItemLongTouch* DVMenuItemLongTouch::create(const std::string& picture, Callback<Node*> action) {
  return make<DVMenuItemLongTouch>(makePicture(picture), nullptr, nullptr, std::move(action));
}

void DVMenuItemLongTouch::pressed() {
  DVMenuItem::pressed();
  isHold_ = true;
  schedule(call(this, &DVMenuItemLongTouch::repeat), 0.1f);
}

void DVMenuItemLongTouch::released() {
  DVMenuItem::released();
  isHold_ = false;
  stopRepeating();
}

void DVMenuItemLongTouch::stopRepeating() { unschedule(call(this, &DVMenuItemLongTouch::repeat)); }

void DVMenuItemLongTouch::repeat() { enabled() && visibleWithAncestors() ? activate() : stopRepeating(); }
