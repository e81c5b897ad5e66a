#include "engine/nodes/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Touches.h"

namespace engine {
namespace {

constexpr double kSpeedWindow = 0.1;  // seconds before the release that tell a fling's speed
constexpr float kSlowest = 10;        // units a second; slower, a view stands still
constexpr float kCatch = 100;         // units a second; a finger that stops a faster view taps nothing
constexpr float kFastest = 6000;      // units a second
constexpr float kFriction = 2.5f;     // share of the speed lost in a second, as an exponent
constexpr float kSpring = 12;         // how firmly an end pulls back, 1/s
constexpr float kPull = 0.5f;         // share of the finger's way that moves a view beyond its end
constexpr float kAnimation = 0.15f;   // seconds
constexpr double kShortestStep = 1 / 60.0;

// Moves one axis freely: friction between the ends, beyond them a spring that does not swing over. Both are
// solved exactly, so that the way does not depend on the frame rate.
void moveFreely(float& at, float& speed, float low, float high, float seconds) {
  while (seconds > 0) {
    const bool beyondLow = at < low || (at == low && speed < 0);
    const bool beyondHigh = at > high || (at == high && speed > 0);
    if (!beyondLow && !beyondHigh) {
      if (speed == 0) return;
      const float end = speed > 0 ? high : low;
      const float kept = 1 - kFriction * (end - at) / speed;  // speed left at the end, as a share
      const float untilEnd = kept > 0 ? -std::log(kept) / kFriction : INFINITY;
      const float step = std::min(seconds, untilEnd);
      const float share = std::exp(-kFriction * step);
      at = step == untilEnd ? end : at + speed * (1 - share) / kFriction;
      speed *= share;
      seconds -= step;
    } else {
      const float end = beyondLow ? low : high;
      const float away = at - end, slope = speed + kSpring * away;
      // A push back that is harder than the spring's own crosses the end and goes on inside.
      const float untilEnd = away * slope < 0 ? -away / slope : INFINITY;
      const float step = std::min(seconds, untilEnd);
      const float share = std::exp(-kSpring * step);
      at = step == untilEnd ? end : end + (away + slope * step) * share;
      speed = (speed - kSpring * slope * step) * share;
      seconds -= step;
    }
  }
}

// The finger's way counts in part while the view is beyond an end.
float pulled(float at, float way, float low, float high) {
  const auto finger = [=](float place) {
    return place < low ? low + (place - low) / kPull : place > high ? high + (place - high) / kPull : place;
  };
  const float wanted = finger(at) + way;
  return wanted < low    ? low + (wanted - low) * kPull
         : wanted > high ? high + (wanted - high) * kPull
                         : wanted;
}

}  // namespace

ScrollView::ScrollView() {
  setTouchPriority(-201, false);
  setContainer(Node::create());
}

bool ScrollView::init(Size view, Node* container) {
  if (!Layer::init()) return false;
  setContentSize(view);
  setContainer(container);
  setTouchEnabled(true);
  return true;
}

void ScrollView::setContainer(Node* container) {
  if (!container || container == container_) return;
  if (container_) container_->removeFromParent();
  container_ = container;
  container->setAnchor(0, 0);
  container->removeFromParent(false);
  Layer::add(container, container->z(), container->tag());
}

void ScrollView::add(Node* child, int z, int tag) { container_->add(child, z, tag); }

void ScrollView::setContentExtent(Size size) { container_->setContentSize(size); }
Size ScrollView::contentExtent() const { return container_->contentSize(); }

void ScrollView::setViewSize(Size size) {
  const float grown = size.height - height();
  setContentSize(size);
  // What stands at the top stays there.
  if (scrollsAlong(Direction::Vertical))
    place(rested(offset() + Point{0, grown}));
  else
    offsetChanged();
}

void ScrollView::setScrollEnabled(bool on) {
  scrollEnabled_ = on;
  if (!on) halt();
}

void ScrollView::setDelegate(ScrollDelegate* delegate, Object* owner) { delegate_ = {delegate, owner}; }

// --- Place

Point ScrollView::offset() const { return container_->position(); }

Point ScrollView::minOffset() const {
  const Size content = contentExtent();
  return {std::min(0.0f, width() - content.width * container_->scaleX()),
          height() - content.height * container_->scaleY()};
}

Point ScrollView::maxOffset() const { return {0, std::max(0.0f, minOffset().y)}; }

// Along an axis that does not scroll, the container stays where its owner placed it.
bool ScrollView::scrollsAlong(Direction axis) const {
  const Size content = contentExtent();
  return (direction_ == Direction::Both || direction_ == axis) &&
         (axis == Direction::Horizontal ? content.width : content.height) > 0;
}

Point ScrollView::rested(Point offset) const {
  const Point low = minOffset(), high = maxOffset();
  if (scrollsAlong(Direction::Horizontal)) offset.x = std::clamp(offset.x, low.x, high.x);
  if (scrollsAlong(Direction::Vertical)) offset.y = std::clamp(offset.y, low.y, high.y);
  return offset;
}

void ScrollView::place(Point offset) {
  const RefPtr<ScrollView> keep(this);
  container_->setPosition(offset);
  offsetChanged();
  if (ScrollDelegate* told = delegate()) told->scrolled(this);
}

void ScrollView::setOffset(Point offset, bool animated) {
  if (animated) return glideTo(offset, kAnimation);
  halt();
  place(bounces_ ? offset : rested(offset));
}

void ScrollView::glideTo(Point offset, float seconds) {
  startGlide(bounces_ ? offset : rested(offset), zoom(), seconds);
}

float ScrollView::zoom() const { return container_->scale(); }

// The middle of the view keeps showing the same point.
void ScrollView::setZoom(float scale, bool animated) {
  const Point middle{width() / 2, height() / 2};
  const Point to = middle - (middle - offset()) * (zoom() != 0 ? scale / zoom() : 1);
  startGlide(to, scale, animated ? kAnimation : 0);
}

void ScrollView::startGlide(Point offset, float zoom, float seconds) {
  halt();
  glide_ = Glide{this->offset(), offset, this->zoom(), zoom, seconds, 0};
  if (seconds <= 0) return tick(0);
  schedule(call(this, &ScrollView::tick));
}

void ScrollView::halt() {
  speed_ = {};
  glide_.reset();
  unschedule(call(this, &ScrollView::tick));
}

void ScrollView::tick(float seconds) {
  const RefPtr<ScrollView> keep(this);
  if (glide_) {
    Glide& glide = *glide_;
    glide.elapsed += seconds;
    const bool done = glide.elapsed >= glide.seconds;
    const float left = done ? 0 : 1 - glide.elapsed / glide.seconds;
    const Point to = lerp(glide.to, glide.from, left * left);
    const float newZoom = done ? glide.toZoom : glide.toZoom + (glide.fromZoom - glide.toZoom) * left * left;
    if (done) halt();
    const bool zooms = newZoom != zoom();
    if (zooms) container_->setScale(newZoom);
    // A zoom ends at a place where the view can rest, not beyond the content.
    place(done && zooms ? rested(to) : to);
    if (ScrollDelegate* told = delegate(); zooms && told) told->zoomed(this);
    return;
  }

  const Point low = minOffset(), high = maxOffset();
  Point at = offset();
  if (scrollsAlong(Direction::Horizontal)) moveFreely(at.x, speed_.x, low.x, high.x, seconds);
  if (scrollsAlong(Direction::Vertical)) moveFreely(at.y, speed_.y, low.y, high.y, seconds);
  if (!bounces_) at = rested(at);
  if (speed_.length() < kSlowest && at.distance(rested(at)) < 0.5f) {
    at = rested(at);
    halt();
  }
  if (at != offset()) place(at);
}

// --- Touches

void ScrollView::registerTouches() {
  if (!parent()) return;
  const int around = Touches::shared().priorityAround(parent(), touchPriority());
  if (around < touchPriority())
    Touches::shared().add(this, around, false);
  else
    Layer::registerTouches();
}

void ScrollView::onEnter() {
  Layer::onEnter();
  // The clean-up of an earlier removal has stopped the timer while the view was moving.
  if (glide_ || speed_ != Point{}) schedule(call(this, &ScrollView::tick));
}

void ScrollView::onExit() {
  if (const RefPtr<Touch> touch = finger_.get()) touchCancelled(touch);
  Layer::onExit();
}

bool ScrollView::touchBegan(Touch* touch) {
  if (follows(touch)) return true;  // registered, and fed by a layer as well
  if (finger_ || !contains(touch->location) || !reachable(touch->location)) return false;
  finger_ = touch;
  lastTouch_ = toLocal(touch);
  offsetBefore_ = offset();
  beganAt_ = Clock::steady();
  ways_.clear();
  moved_ = speed_.length() > kCatch;
  halt();
  return true;
}

void ScrollView::touchMoved(Touch* touch) {
  if (!follows(touch)) return;
  if (!moved_) {
    if (isTap(touch)) return;
    // The way up to here belongs to the tap, however long the moves were held back.
    moved_ = true;
    lastTouch_ = toLocal(touch->previous);
  }
  const Point now = toLocal(touch);
  Point way = now - lastTouch_;
  lastTouch_ = now;
  if (!scrollEnabled_) return;
  if (!scrollsAlong(Direction::Horizontal)) way.x = 0;
  if (!scrollsAlong(Direction::Vertical)) way.y = 0;
  if (way == Point{}) return;

  ways_.push_back({Clock::steady(), way});
  const Point low = minOffset(), high = maxOffset();
  const Point to{way.x != 0 ? pulled(offset().x, way.x, low.x, high.x) : offset().x,
                 way.y != 0 ? pulled(offset().y, way.y, low.y, high.y) : offset().y};
  place(bounces_ ? to : rested(to));
}

void ScrollView::touchEnded(Touch* touch) {
  if (!follows(touch)) return;
  lastTouch_ = toLocal(touch);
  const double now = Clock::steady();
  const double window = std::clamp(now - beganAt_, kShortestStep, kSpeedWindow);
  Point way;
  for (const Way& each : ways_)
    if (each.time > now - window + 1e-6) way = way + each.way;
  Point speed = way * static_cast<float>(1 / window);
  if (speed.length() > kFastest) speed = speed * (kFastest / speed.length());
  letGo(speed);
}

void ScrollView::touchCancelled(Touch* touch) {
  if (!follows(touch)) return;
  letGo({});
}

void ScrollView::letGo(Point speed) {
  finger_ = nullptr;
  if (!scrollEnabled_) return;
  speed_ = speed;
  if (speed != Point{} || rested(offset()) != offset()) schedule(call(this, &ScrollView::tick));
}

void ScrollView::visit(Renderer& renderer, const Transform& parent) {
  if (!clipping_ || !visible()) return Layer::visit(renderer, parent);
  renderer.pushClip({0, 0, width(), height()}, parent * toParentTransform());
  Layer::visit(renderer, parent);
  renderer.popClip();
}

}  // namespace engine
