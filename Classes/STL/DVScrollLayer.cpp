#include "Classes/STL/DVScrollLayer.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/Widgets.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Action.h"

namespace {

constexpr float kTapReach = 10;

}  // namespace

bool DVScrollLayer::init(float width, int count, Size viewSize, Point origin) {
  if (!Layer::init()) return false;
  Width_ = width;
  Count_ = count;
  ViewSize_ = viewSize;
  origin_ = origin;
  setPosition(origin);
  setTouchPriority(priority::kPanelMenu, true);
  setTouchEnabled(true);
  return true;
}

void DVScrollLayer::setTarget(DVScrollLayerDelegate* target, Object* owner) {
  target_ = target;
  owner_ = owner;
}

// --- Steps

void DVScrollLayer::step(int way) {
  const int page = page_ + way;
  if (page < 1 || page > Count_ || scrolling_ || touched_) return;
  page_ = page;
  run(act::moveTo(0.5f, {pageX(page), origin_.y}));
  block(tag() == kTransformedTroopsTag ? 0.55f : 1.55f);
  if (DVScrollLayerDelegate* told = getTarget()) told->pageChanged(this);
}

void DVScrollLayer::setCurContain(int page) {
  page_ = toldPage_ = std::clamp(page, 1, std::max(Count_, 1));
  stopActions();
  setPosition(pageX(page_), origin_.y);
}

void DVScrollLayer::block(float seconds) {
  scrolling_ = true;
  scheduleOnce(call(this, &DVScrollLayer::resetIsScrolling), seconds);
}

// --- Touches

void DVScrollLayer::tellOfFinger(bool down) {
  if (DVScrollLayerDelegate* told = getTarget()) told->fingerOnPages(down);
}

void DVScrollLayer::registerTouches() {
  const int around = Touches::shared().priorityAround(parent(), touchPriority(), true);
  Touches::shared().add(this, std::min(around, touchPriority()), true);
}

bool DVScrollLayer::touchBegan(Touch* touch) {
  if (scrolling_ || touched_ || !reachable(touch->location)) return false;
  if (tag() == kDailyAwardsTag) setIsMoved(kTouched);  // the pages stop turning by themselves
  if (clips(touch->location)) return false;
  touchX_ = touch->location.x;
  xBefore_ = position().x;
  noteScreenAction();
  tellOfFinger(true);
  touched_ = true;
  dragged_ = false;
  return true;
}

void DVScrollLayer::touchMoved(Touch* touch) {
  const float way = touch->location.x - touchX_, x = position().x;
  dragged_ |= std::abs(way) >= kTapReach;
  const bool beyond = x >= origin_.x || x <= pageX(Count_);
  setPosition(xBefore_ + (beyond ? way / 3 : way), origin_.y);
}

void DVScrollLayer::touchEnded(Touch* touch) {
  const float x = position().x, moved = xBefore_ - x;
  const int before = page_;
  if (x > origin_.x)
    page_ = 1;
  else if (x < pageX(Count_))
    page_ = Count_;
  else if (std::abs(moved) > Width_ / 4)
    page_ += moved > 0 ? 1 : -1;
  snap();
  // A step by an arrow has told of its page without changing `toldPage_`.
  if (page_ != toldPage_ || page_ != before) {
    toldPage_ = page_;
    if (DVScrollLayerDelegate* told = getTarget()) told->pageChanged(this);
  }
}

void DVScrollLayer::touchCancelled(Touch* touch) { snap(); }

void DVScrollLayer::onExit() {
  if (touched_) snap();  // nobody will tell how the drag ended
  Layer::onExit();
}

void DVScrollLayer::snap() {
  touched_ = false;
  page_ = std::clamp(page_, 1, std::max(Count_, 1));
  run(act::moveTo(0.1f, {pageX(page_), origin_.y}));
  block(0.15f);
  tellOfFinger(false);
}

// --- The window onto the pages: it stands still in the parent

bool DVScrollLayer::clips(Point world) const {
  return ClipsToBounds_ && !(parent() && window().contains(parent()->toLocal(world)));
}

void DVScrollLayer::visit(Renderer& renderer, const Transform& parent) {
  if (!ClipsToBounds_ || !visible()) return Layer::visit(renderer, parent);
  renderer.pushClip(window(), parent);
  Layer::visit(renderer, parent);
  renderer.popClip();
}
