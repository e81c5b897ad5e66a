#include "Classes/STL/DVMenuItemLongTouch.h"

#include "Classes/STL/Widgets.h"

namespace {
constexpr float kFirstStep = 0.25f, kInterval = 0.1f;  // seconds; an ordinary tap is over before the second
}  // namespace

DVMenuItemLongTouch* DVMenuItemLongTouch::create(const std::string& picture, Callback<Node*> action) {
  return make<DVMenuItemLongTouch>(makePicture(picture), nullptr, nullptr, std::move(action));
}

void DVMenuItemLongTouch::pressed() {
  DVMenuItem::pressed();
  isHold_ = true;
  done_ = false;
  schedule(call(this, &DVMenuItemLongTouch::repeat), kInterval, 0, kFirstStep);
}

void DVMenuItemLongTouch::released() {
  DVMenuItem::released();
  isHold_ = false;
  stopRepeating();
}

void DVMenuItemLongTouch::activate() {
  if (!std::exchange(done_, false)) DVMenuItem::activate();
}

void DVMenuItemLongTouch::endHold() {
  done_ = isHold_;
  stopRepeating();
}

void DVMenuItemLongTouch::repeat() {
  if (!enabled() || !visibleWithAncestors()) return endHold();
  done_ = true;
  DVMenuItem::activate();
}

void DVMenuItemLongTouch::stopRepeating() { unschedule(call(this, &DVMenuItemLongTouch::repeat)); }
