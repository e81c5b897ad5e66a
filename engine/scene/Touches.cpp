/*
 * Keeps the receivers sorted by priority and, for each finger that is down, its touch and the
 * nodes that claimed it. A new finger is offered to the receivers in began; its moves and its end
 * then go to the claimers alone. A touch ends through finish, which takes the finger out before
 * telling anyone. Handlers may register, remove or cancel in the middle of a dispatch, so it works
 * on copies and looks each node up again.
 */
#include "engine/scene/Touches.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kFingerWidth = 80, kSlowFrame = 0.2f;
constexpr double kGlance = 0.3;  // seconds in which nobody reads anything
constexpr double kPause = 1;     // seconds without a finger, after which the next one was thought about

std::vector<const Node*> fromRoot(const Node* node) {
  std::vector<const Node*> path;
  for (; node; node = node->parent()) path.push_back(node);
  std::reverse(path.begin(), path.end());
  return path;
}

// Whether the window is drawn over the other node without holding it.
bool covers(const Node* window, const Node* other) {
  const auto upper = fromRoot(window), lower = fromRoot(other);
  const auto [a, b] = std::mismatch(upper.begin(), upper.end(), lower.begin(), lower.end());
  // No common root means separate trees; a path that is used up means the window is the other node
  // or holds it.
  if (a == upper.begin() || a == upper.end()) return false;
  // Here the other node holds the window, which lies over it unless the branch leading there has a
  // negative z.
  if (b == lower.end()) return (*a)->z() >= 0;
  if ((*a)->z() != (*b)->z()) return (*a)->z() > (*b)->z();
  // At equal z the later child is on top, so the window covers if the other node's branch is met
  // first.
  for (const auto& child : (*a)->parent()->children())
    if (child == *a || child == *b) return child == *b;
  return false;
}

// The climb stops at a window, so a list behind one gets no finger from a button inside it. Two
// draggables never share a finger this way.
bool isDraggedBy(const Node* view, const Node* claimer) {
  if (!dynamic_cast<const Draggable*>(view) || dynamic_cast<const Draggable*>(claimer)) return false;
  while (claimer && claimer != view && !claimer->isWindow()) claimer = claimer->parent();
  return claimer == view;
}

}  // namespace

Touches& Touches::shared() {
  static auto* touches = new Touches;
  return *touches;
}

const Touches::Receiver* Touches::find(const Node* node) const {
  for (const auto& receiver : receivers_)
    if (receiver.node.get() == node) return &receiver;
  return nullptr;
}

void Touches::add(Node* receiver, int priority, bool swallows) {
  if (!receiver) return;
  remove(receiver);
  // Going in before equal priorities puts the newest first: with 0, 5, 5 a new 5 lands right after
  // the 0.
  auto place = std::find_if(receivers_.begin(), receivers_.end(),
                            [=](const Receiver& other) { return other.priority >= priority; });
  receivers_.insert(place, {receiver, priority, swallows});
}

void Touches::remove(Node* receiver) {
  if (receiver && receiver->isWindow()) noteChange();
  // Entries whose node has died are swept out along the way.
  std::erase_if(receivers_, [=](const Receiver& known) { return !known.node || known.node == receiver; });
}

bool Touches::isLeaving(const Node* node) const {
  for (; node; node = node->parent())
    if (const Receiver* receiver = find(node); receiver && receiver->leaving) return true;
  return false;
}

void Touches::cancelOn(const std::function<bool(const Node*)>& lost) {
  // Collected first, because finish changes the map and runs handlers that may change it too. One
  // lost claimer cancels the finger for all its claimers.
  std::vector<int> cancelled;
  for (const auto& [id, finger] : touches_)
    if (std::ranges::any_of(finger.claimers,
                            [&](const auto& claimer) { return claimer && lost(claimer.get()); }))
      cancelled.push_back(id);
  for (const int id : cancelled) finish(id, &Node::touchCancelled);
}

void Touches::cancelUnder(const Node* window) {
  cancelOn([=](const Node* claimer) { return covers(window, claimer); });
}

void Touches::setLeaving(const Node* window, bool leaving) {
  for (Receiver& receiver : receivers_)
    if (receiver.node.get() == window) receiver.leaving = leaving;
  if (leaving) cancelOn([this](const Node* claimer) { return isLeaving(claimer); });
}

int Touches::priorityAround(const Node* node, int fallback, bool swallowing) const {
  for (; node; node = node->parent())
    if (const Receiver* receiver = find(node); receiver && (receiver->swallows || !swallowing))
      return receiver->priority;
  return fallback;
}

void Touches::frame(float seconds) {
  resting_ = false;
  seen_ += std::min(seconds, kSlowFrame);
}

// With seen_ at 10.0 and a target shown at 9.8, only 0.2 seconds have passed, so a repeated tap is
// hasty; at 10.2 it no longer is.
bool Touches::isHasty(double since) const { return again_ && seen_ - std::max(since, changed_) < kGlance; }

void Touches::began(int finger, Point where) {
  finish(finger, &Node::touchCancelled);  // in case the end of its last touch got lost
  if (resting_) return;
  auto touch = RefPtr<Touch>::adopt(new Touch);
  touch->id = finger;
  touch->location = touch->previous = touch->start = where;
  // Has to be worked out before last_ is replaced. The earlier touch's location has followed its
  // moves, so the distance is taken from where that finger was last.
  again_ = last_ && last_->location.distance(where) < kFingerWidth && seen_ - lifted_ < kPause;
  last_ = touch;
  touches_[finger].touch = touch;
  onDown(touch);

  // Only the parents are checked for leaving: a leaving window itself stays in the list, so that
  // it can stop the finger further down.
  auto listens = [this](const Node* node) {
    return node->onStage() && node->visibleWithAncestors() && !isLeaving(node->parent());
  };
  auto waiting = receivers_;
  std::erase_if(waiting, [&](const Receiver& receiver) { return !receiver.node || !listens(receiver.node); });
  while (!waiting.empty()) {
    // Takes the first in order that no waiting window covers. Once a window has been asked it is
    // out of the list, and what lies under it becomes free.
    const auto next = std::find_if(waiting.begin(), waiting.end(), [&](const Receiver& receiver) {
      return std::none_of(waiting.begin(), waiting.end(), [&](const Receiver& other) {
        return other.node && other.node->isWindow() && covers(other.node, receiver.node);
      });
    });
    const Receiver receiver = *next;
    waiting.erase(next);
    RefPtr<Node> node = receiver.node.get();
    // Handlers asked earlier may have destroyed, removed or hidden this one.
    if (!node || !find(node) || !listens(node)) continue;
    if (isLeaving(node)) return;
    if (!node->touchBegan(touch)) continue;
    auto current = touches_.find(finger);
    // The handler itself may have ended this touch. The node was not yet among the claimers, so it
    // is told here; comparing the touch also catches a new one with the same finger number.
    if (current == touches_.end() || current->second.touch != touch) return node->touchCancelled(touch);
    current->second.claimers.push_back(node.get());
    // Swallowing ends the search for all but the draggables around the node, which may still turn
    // the press into a drag.
    if (receiver.swallows)
      std::erase_if(waiting, [&](const Receiver& other) { return !isDraggedBy(other.node, node); });
  }
}

std::vector<WeakPtr<Node>> Touches::claimers(int finger) const {
  const auto found = touches_.find(finger);
  return found == touches_.end() ? std::vector<WeakPtr<Node>>() : found->second.claimers;
}

void Touches::tell(const Finger& finger, void (Node::*step)(Touch*)) const {
  for (const auto& claimer : finger.claimers) {
    // The strong reference keeps the node alive while its own handler runs.
    RefPtr<Node> node = claimer.get();
    if (node && find(node)) (node->*step)(finger.touch);
  }
}

void Touches::moved(int finger, Point where) {
  auto found = touches_.find(finger);
  if (found == touches_.end()) return;
  Finger moving = found->second;  // a claimer may cancel all fingers
  moving.touch->previous = moving.touch->location;
  moving.touch->location = where;
  tell(moving, &Node::touchMoved);
}

void Touches::finish(int finger, void (Node::*step)(Touch*)) {
  // Out of the map before the handlers run, so a handler that cancels all fingers cannot end this
  // one twice.
  auto gone = touches_.extract(finger);
  if (!gone) return;
  lifted_ = seen_;
  tell(gone.mapped(), step);
}

void Touches::ended(int finger, Point where) {
  auto found = touches_.find(finger);
  if (found == touches_.end()) return;
  Touch& touch = *found->second.touch;
  touch.previous = touch.location;
  touch.location = where;
  finish(finger, &Node::touchEnded);
}

void Touches::cancelAll() {
  while (!touches_.empty()) finish(touches_.begin()->first, &Node::touchCancelled);
}

}  // namespace engine
