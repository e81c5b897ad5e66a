/*
 * Turns the touches that a layer hands on into moves and scales of that layer. A finger that comes
 * down takes a grip, the point of the layer under it or under the middle of two, and later moves
 * bring that grip back under the fingers. Fingers, grip and trail are shared by panning, pinching
 * and flinging, so the grip is taken anew when the number of fingers changes. Places for the layer
 * pass through boundPos, which reads the current scale, so a new scale has to be set before the
 * layer is placed.
 */
#include "Classes/map/DVPanZoomController.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kGlideTag = 1024;
// In window points from where the finger came down; exactly 20 is still a tap.
constexpr float kLongestTap = 20;
constexpr float kOverZoom = 0.3f;                           // how far a pinch may go beyond the largest scale
constexpr float kEaseBackStep = 0.02f;                      // a frame
constexpr size_t kFewestSamples = 3, kTooManySamples = 12;  // a fling is a short, quick move
constexpr double kPause = 0.25;                             // seconds: what came before it no longer counts

// The zero vector comes back as it is, because it has no length to divide by.
Point direction(Point point) {
  const float length = point.length();
  return length > 0 ? point * (1 / length) : point;
}

}  // namespace

DVPanZoomController* DVPanZoomController::create(Layer* node) {
  auto* controller = ReleasePool::add(new DVPanZoomController);
  return controller->initWithNode(node) ? controller : nullptr;
}

bool DVPanZoomController::initWithNode(Layer* node) {
  setNode(node);
  setBoundingRect({0, 0, node->width(), node->height()});
  const Size window = Director::shared().windowSize();
  setWindowRect({0, 0, window.width, window.height});
  return true;
}

// The larger share wins, since both sides must be covered. A window of 1000 by 600 over bounds of
// 2000 by 1000 gives 0.5 and 0.6, so 0.6; at 0.5 the height would be only 500. Empty bounds count
// as 1.
float DVPanZoomController::getOptimalZoomOutLimit() const {
  const auto share = [](float window, float bounds) { return bounds > 0 ? window / bounds : 1; };
  return std::max(share(WindowRect_.width, BoundingRect_.width),
                  share(WindowRect_.height, BoundingRect_.height));
}

void DVPanZoomController::enableWithTouchPriority(int priority, bool swallows) {
  Node_->setTouchPriority(priority, swallows);
  Node_->setTouchEnabled(true);
}

void DVPanZoomController::disable() {
  Node_->setTouchEnabled(false);
  fingers_.clear();  // their ends will not be told
}

// --- Fingers

bool DVPanZoomController::touchBegan(Touch* touch) {
  // A third finger is refused and does not enter the list, so the pinch may rely on exactly two.
  if (fingers_.size() == 2 || !IsEnableTouch_) return false;
  rest();
  fingers_.push_back(touch);
  pinched_ = false;
  setIsMultipoint(fingers_.size() == 2);
  // Comes after the finger has joined the list, because both ways read their grip from it.
  IsMultipoint_ ? beginPinch() : beginPan();
  return true;
}

void DVPanZoomController::touchMoved(Touch* touch) {
  if (IsStopMove_) return;
  if (fingers_.size() == 2) return pinch();
  if (fingers_.empty() || IsMoveBuilding_ || !IsEnableScroll_) return;
  record(touch);
  // With a damping of 0.4 a finger 10 points ahead draws the layer 4 points, and the next move
  // covers 0.4 of what is then left. The layer trails softly behind.
  bring(grip_, touch->location, ScrollDamping_);
}

void DVPanZoomController::touchEnded(Touch* touch) {
  // The finger that lifts is still in the list here, so a size of one means that it was alone.
  // Lifting one of two fingers flings nothing.
  if (fingers_.size() == 1 && !IsMoveBuilding_ && IsEnableScroll_) {
    record(touch);
    fling();
  }
  std::erase(fingers_, touch);
  setIsMoveBuilding(false);
  setIsMultipoint(false);
  // The finger that stays needs a grip of its own. The old one belonged to the middle of two
  // fingers, and the map would jump to it at the next move.
  if (!fingers_.empty()) return beginPan();
  if (Node_->scale() <= ZoomInLimit_) return;
  log("=== scale %f %f", Node_->scale(), ZoomInLimit_);
  Node_->stopAction(kGlideTag);  // it aims at a place that the smaller map no longer reaches
  Node_->schedule(call(this, &DVPanZoomController::zoomOffSchdule));
}

bool DVPanZoomController::isDragged() const {
  const auto wentFar = [](const Touch* finger) {
    return finger->location.distance(finger->start) > kLongestTap;
  };
  return IsEnableScroll_ && (pinched_ || std::ranges::any_of(fingers_, wentFar));
}

// A finger that comes down stops whatever glides.
void DVPanZoomController::rest() {
  Node_->stopAction(kGlideTag);
  cancelCenterAction();
}

// --- One finger

void DVPanZoomController::beginPan() {
  trail_.clear();
  grip_ = Node_->toLocal(fingers_.front());
}

// The trail stops growing at twelve samples, and fling refuses a full one. A long drag thus ends
// without a glide and costs no more memory.
void DVPanZoomController::record(const Touch* touch) {
  if (trail_.size() < kTooManySamples) trail_.push_back({Clock::steady(), touch->location});
}

void DVPanZoomController::fling() {
  // Three to eleven samples make a fling. This also keeps flickSpeed from an empty trail, where
  // its index would wrap around.
  if (trail_.size() < kFewestSamples || trail_.size() >= kTooManySamples) return;
  const Point way = flickSpeed() * (SwipeVelocityMultiplier_ * Node_->scale());
  // A way of 5 points or less is dropped as a trembling of the finger.
  if (way.length() > 5) glideTo(Node_->position() + way, ScrollDuration_, 3);
}

// The mean step of the newest samples, each weighed by its time. A pause or a sharp turn ends the flick.
Point DVPanZoomController::flickSpeed() const {
  Point sum;
  int steps = 0;
  // Runs from the newest sample back, so that the end of the movement counts and older steps are
  // cut off by the break.
  for (size_t i = trail_.size() - 1; i > 0; --i, ++steps) {
    const Sample &newer = trail_[i], &older = trail_[i - 1];
    const double seconds = newer.time - older.time;
    const float turn = (direction(newer.place) - direction(older.place)).length() / 2;
    if (seconds > kPause || (steps >= 4 && turn > 0.1f)) break;
    sum = sum + (newer.place - older.place) * static_cast<float>(seconds);
  }
  // No steps remain when the finger rested longer than kPause before it lifted. The sum is then
  // zero and fling does nothing.
  return steps ? sum * (1.0f / static_cast<float>(steps)) : sum;
}

// --- Two fingers

float DVPanZoomController::fingerDistance() const {
  return fingers_[0]->location.distance(fingers_[1]->location);
}

Point DVPanZoomController::fingerMiddle() const {
  return lerp(fingers_[0]->location, fingers_[1]->location, 0.5f);
}

void DVPanZoomController::beginPinch() {
  // Has to come before the grip is taken: endEaseBack begins a pan, which sets the grip to the
  // first finger.
  if (Node_->scale() > ZoomInLimit_) endEaseBack();  // the fingers have the scale again
  startDistance_ = fingerDistance();
  startScale_ = Node_->scale();
  grip_ = Node_->toLocal(fingerMiddle());
}

void DVPanZoomController::pinch() {
  // Measured from the start of the pinch and not from the last move, so small errors do not add
  // up.
  const float wider = fingerDistance() - startDistance_;
  const bool zooms = std::abs(wider) >= PinchDistanceThreshold_;
  // Once set it stays, even if the fingers return to where they began. Two fingers that travel
  // together count as well, though they move nothing while their distance keeps within the
  // threshold.
  pinched_ |= zooms || Node_->toWorld(grip_).distance(fingerMiddle()) > kLongestTap;
  if (!zooms) return;
  // By the default rates, fingers 100 points wider apart add 100 * 0.002 * 0.8 = 0.16 to the
  // scale. With a largest scale of 0.5 the pinch is held at 0.8.
  const float scale = startScale_ + wider * ZoomRate_ * PinchDamping_;
  Node_->setScale(std::max(ZoomOutLimit_, std::min(scale, ZoomInLimit_ + kOverZoom)));
  // Scaling has shifted the grip away from the fingers; this puts it back and applies the bounds
  // of the new scale.
  bring(grip_, fingerMiddle());
}

// One frame of the way back from a scale that only fingers can hold.
void DVPanZoomController::zoomOffSchdule() {
  // Keeps a single finger from panning against the ease; endEaseBack allows it again.
  setIsEnableScroll(false);
  // Read before the scale changes, so that the same point can be put back in the middle
  // afterwards.
  const Point middle = Node_->toLocal(WindowRect_.center());
  // The last step lands on the limit itself: from 0.51 it goes to 0.5, not 0.49. The way back from
  // 0.8 takes about 15 frames.
  Node_->setScale(std::max(ZoomInLimit_, Node_->scale() - kEaseBackStep));
  centerOnPoint(middle);
  if (Node_->scale() <= ZoomInLimit_) endEaseBack();
}

void DVPanZoomController::endEaseBack() {
  Node_->unschedule(call(this, &DVPanZoomController::zoomOffSchdule));
  setIsEnableScroll(true);
  if (!fingers_.empty()) beginPan();  // the map has moved under the finger meanwhile
}

// --- Places

void DVPanZoomController::updatePosition(Point position) { Node_->setPosition(boundPos(position)); }

// Keeps the low edge at or before the window's and the high edge at or beyond it. With corners 400
// and 1600 from the position and a window from 0 to 1000, x stays between 1000 - 1600 = -600 and 0
// - 400 = -400. If the bounds are too small to cover the window, the low edge wins.
Point DVPanZoomController::boundPos(Point position) const {
  // Where the corners lie, seen from the position: the layer scales about its middle.
  const Rect shown = Node_->toParentTransform().apply(BoundingRect_);
  const Point lower = shown.origin() - Node_->position();
  const Point upper = Point{shown.right(), shown.top()} - Node_->position();
  return {std::min(std::max(position.x, WindowRect_.right() - upper.x), WindowRect_.x - lower.x),
          std::min(std::max(position.y, WindowRect_.top() - upper.y), WindowRect_.y - lower.y)};
}

// Moves the layer until its point lies at a place in the window, or a share of the way there.
void DVPanZoomController::bring(Point point, Point place, float share) {
  // The difference is in the layer's own points; the scale turns it into points of the window.
  updatePosition(Node_->position() + (Node_->toLocal(place) - point) * (Node_->scale() * share));
}

// Replaces a glide that is still running. The target is bounded for the scale of this moment.
void DVPanZoomController::glideTo(Point position, float seconds, float easeRate) {
  Node_->stopAction(kGlideTag);
  Node_->run(act::easeOut(act::moveTo(seconds, boundPos(position)), easeRate)->tagged(kGlideTag));
}

void DVPanZoomController::centerOnPoint(Point point, float share) {
  bring(point, WindowRect_.center(), share);
}

void DVPanZoomController::centerOnPoint(Point point, float seconds, float easeRate) {
  const Point way = (Node_->toLocal(WindowRect_.center()) - point) * Node_->scale();
  glideTo(Node_->position() + way, seconds, easeRate);
}

// Each step makes a tenth of the way that is left, so the layer slows down as it nears the point.
void DVPanZoomController::centerPixelsActionOnPoint(Point point) {
  centerTarget_ = point;
  Node_->schedule(call(this, &DVPanZoomController::scheduleCenter), 0.01f);
}

void DVPanZoomController::cancelCenterAction() {
  Node_->unschedule(call(this, &DVPanZoomController::scheduleCenter));
}

void DVPanZoomController::scheduleCenter() {
  const Point before = Node_->position();
  centerOnPoint(centerTarget_, 0.1f);
  // A step below one point means that the layer is within about 10 points of its aim, or that the
  // bounds hold it. Without this test the schedule would run on at the edge of the map.
  if (before.distance(Node_->position()) < 1) cancelCenterAction();
}

// Each step of the scaling shifts the point, so it is brought back after it: by the damped share
// on the way, and wholly at the end. The action holds a reference that keeps the controller alive.
TimedAction* DVPanZoomControllerScale::create(float seconds, float scale, DVPanZoomController* controller,
                                              Point middle) {
  return act::scaleTo(seconds, scale, scale, [keep = RefPtr(controller), middle](float progress) {
    keep->centerOnPoint(middle, progress < 1 ? keep->getZoomCenteringDamping() : 1);
  });
}
