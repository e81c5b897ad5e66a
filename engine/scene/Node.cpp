/*
 * Keeps the tree of nodes and carries entry, exit, clean-up and drawing down through it. The
 * Director starts these walks at the scene, while `add` and `remove` bring a single subtree into
 * step with the parent it joins or leaves. A node's timers and actions live in Scheduler and
 * Actions, which are told here whenever it goes on or off stage. Hooks may change the tree in the
 * middle of a walk, so the walks hold references, loop over a list taken beforehand and check each
 * child's parent again.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Touches.h"

namespace engine {

namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;
constexpr int kMostGenerations = 200;  // drawing, entering and dying walk the tree on the call stack

// Rounds to the nearest for factors from 0 to 255; 255 leaves the other unchanged, and 128 with
// 128 gives 16511 / 255 = 64.
uint8_t multiplied(int a, int b) { return static_cast<uint8_t>((a * b + 127) / 255); }

}  // namespace

Node::Node() = default;

Node::~Node() {
  // A child that is also held elsewhere outlives this node and must not keep a pointer to it.
  for (const auto& child : children_) child->parent_ = nullptr;
  Actions::shared().stopAll(this);
  Scheduler::shared().unscheduleAll(this);
}

// --- Place and size

void Node::setPosition(Point position) { position_ = position; }

void Node::setAnchor(Point fraction) {
  anchor_ = fraction;
  // Setting an anchor ends placement by the corner, so `placeByCorner` has to come after it.
  byCorner_ = false;
  transformStale_ = true;
}

void Node::setContentSize(Size size) {
  size_ = size;
  transformStale_ = true;
}

void Node::setScale(float x, float y) {
  scaleX_ = x;
  scaleY_ = y;
  transformStale_ = true;
}

void Node::setRotation(float degrees) {
  rotation_ = degrees;
  transformStale_ = true;
}

void Node::setFlip(float degrees) {
  flip_ = degrees;
  transformStale_ = true;
}

// The transform leaves the position out, so that a node that only moves costs next to nothing.
void Node::updateTransform() const {
  Point pivot{size_.width * anchor_.x, size_.height * anchor_.y};
  Transform t;
  if (rotation_ != 0) {
    float sine = std::sin(rotation_ * kRadians), cosine = std::cos(rotation_ * kRadians);
    t = {cosine, -sine, sine, cosine, 0, 0};
  }
  // The right-hand factor applies first: scaling, with the pivot brought to the origin, then the
  // rotation about it. For a size of 100 x 40, a middle anchor and scale 2 the shift is (-100,
  // -40); placement by corner adds (50, 20) back, so the box grows evenly around its middle.
  t = t * Transform{scaleX_, 0, 0, scaleY_, -pivot.x * scaleX_, -pivot.y * scaleY_};
  if (flip_ != 0) {
    float factor = std::cos(flip_ * kRadians);
    // The shift holds the middle still: at 60 degrees a width of 100 gets factor 0.5 and shift 25,
    // so its edges stand at 25 and 75.
    t = t * Transform{factor, 0, 0, 1, size_.width / 2 * (1 - factor), 0};
  }
  if (byCorner_) {
    t.tx += pivot.x;
    t.ty += pivot.y;
  }
  toParent_ = t;
  transformStale_ = false;
}

Transform Node::toParentTransform() const {
  if (transformStale_) updateTransform();
  const Transform& t = toParent_;
  return {t.a, t.b, t.c, t.d, t.tx + position_.x, t.ty + position_.y};
}

Transform Node::toWorldTransform() const {
  Transform world = toParentTransform();
  for (const Node* node = parent_; node; node = node->parent_) world = node->toParentTransform() * world;
  return world;
}

Point Node::toLocal(Point world) const { return toWorldTransform().inverse().apply(world); }

bool Node::contains(Point world) const {
  Transform own = toWorldTransform();
  return own.invertible() && Rect{0, 0, size_.width, size_.height}.contains(own.inverse().apply(world));
}

bool Node::visibleWithAncestors() const { return visible_ && (!parent_ || parent_->visibleWithAncestors()); }

bool Node::reachable(Point world) const {
  for (const Node* node = parent_; node; node = node->parent_)
    if (node->clips(world)) return false;
  return visibleWithAncestors();
}

Color4 Node::shownColor() const {
  // Only the direct parent's flag counts here; the recursion asks the next one up. The chain thus
  // ends at the first ancestor that does not pass its look on.
  if (!parent_ || !parent_->passesLook_) return {color_.r, color_.g, color_.b, opacity_};
  Color4 above = parent_->shownColor();
  return {multiplied(color_.r, above.r), multiplied(color_.g, above.g), multiplied(color_.b, above.b),
          multiplied(opacity_, above.a)};
}

// --- Family

int Node::generations() const {
  int below = 0;
  for (const auto& child : children_) below = std::max(below, child->generations());
  return below + 1;
}

bool Node::mayAdopt(const Node* child) const {
  // Counts this node and its ancestors while the same walk refuses a cycle. A node with two
  // ancestors that adopts a child with one level below it makes 3 + 2 = 5 generations.
  int above = 0;
  for (const Node* node = this; node; node = node->parent_, ++above)
    if (!CHECK_THAT(node != child)) return false;
  const bool runningScene = child->onStage_ && !child->parent_;
  return CHECK_THAT(!runningScene) && CHECK_THAT(above + child->generations() <= kMostGenerations);
}

void Node::add(Node* child, int z, int tag) {
  if (!CHECK_THAT(child != nullptr) || !mayAdopt(child)) return;
  RefPtr<Node> keep(child), self(this);
  if (child->parent_) {
    child->parent_->remove(child, false);
    // The exit hooks may have given the child another parent or changed the tree above this node,
    // so both conditions are tested again.
    if (child->parent_ || !mayAdopt(child)) return;
  }

  static uint64_t added = 0;
  child->z_ = z;
  child->tag_ = tag;
  child->order_ = ++added;
  child->parent_ = this;
  child->discarded_ = false;
  // An equal z needs no sorting, because the newcomer has the highest order number: after 0 and 5,
  // another 5 fits at the end, but a 3 does not.
  if (!children_.empty() && children_.back()->z_ > z) unsorted_ = true;
  children_.change().push_back(keep);
  // The child is already in the list, so its hooks find it in place. If this node has not finished
  // its own entry, its `finishEntry` reaches the child later.
  if (onStage_) child->enterStage();
  if (entered_ && child->parent_ == this) child->finishEntry();
}

bool Node::drawnBefore(const Node& sibling) const {
  return z_ != sibling.z_ ? z_ < sibling.z_ : order_ < sibling.order_;
}

void Node::sortChildren() const {
  if (!unsorted_) return;
  unsorted_ = false;
  auto& all = children_.change();
  std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a->drawnBefore(*b); });
}

List<RefPtr<Node>> Node::children() const {
  sortChildren();
  return children_;
}

// Does not sort the children first: a map asks for them while it changes the depth of hundreds of units.
Node* Node::child(int tag) const {
  if (const Node* inner = holder()) return inner->child(tag);
  Node* first = nullptr;
  for (const auto& child : children_) {
    if (child->tag_ != tag) continue;
    if (!unsorted_) return child;
    // In an unsorted list the first match may not be the first drawn: of two with the same tag at
    // z 5 and z 2, the one at 2 is the answer.
    if (!first || child->drawnBefore(*first)) first = child;
  }
  return first;
}

void Node::removeFromParent(bool cleanUp) {
  if (parent_) parent_->remove(this, cleanUp);
}

void Node::remove(Node* child, bool cleanUp) {
  if (!child) return;
  if (child->parent_ != this) {
    if (Node* inner = holder()) inner->remove(child, cleanUp);
    return;
  }
  RefPtr<Node> self(this);
  ReleasePool::keep(child);
  // Each `add` gives a new number, so a changed one shows that a hook has added the child again,
  // even to this same parent, where comparing parents would reveal nothing.
  const uint64_t order = child->order_;
  const auto addedAnew = [&] { return child->order_ != order; };
  while (child->onStage_ && !addedAnew()) child->leaveStage();  // again if a hook made this node enter anew
  if (cleanUp && !addedAnew()) child->cleanUp();
  if (addedAnew() || !child->parent_) return;  // a hook has added it again, or removed it already
  child->parent_ = nullptr;
  child->discarded_ = cleanUp;
  auto& all = children_.change();
  // Searches from the back, where `removeAll` takes its children. A reverse iterator's base is one
  // element further on, hence the step: for B in A, B, C the base is C, and after `next` it is B.
  all.erase(std::next(std::find(all.rbegin(), all.rend(), child)).base());
}

void Node::remove(int tag, bool cleanUp) { remove(child(tag), cleanUp); }

void Node::removeAll(bool cleanUp) {
  if (Node* inner = holder()) return inner->removeAll(cleanUp);
  RefPtr<Node> self(this);
  // Works on the children present now: one that a hook moves to another parent is passed over by
  // `remove`, and one added meanwhile stays.
  auto all = children();
  for (size_t i = all.size(); i-- > 0;) remove(all[i], cleanUp);  // the last is the quickest to take out
}

void Node::setZ(int z) {
  if (z_ == z) return;
  z_ = z;
  if (parent_) parent_->unsorted_ = true;
}

// --- Stage

void Node::enterStage() {
  if (onStage_) return;
  RefPtr<Node> self(this);
  // Set before the hook, so that a child added in `onEnter` enters at once; the loop below then
  // finds it on stage and does nothing more.
  onStage_ = true;
  Scheduler::shared().setStage(this, true);
  Actions::shared().setStage(this, true);
  onEnter();
  for (const auto& child : children())
    if (onStage_ && child->parent_ == this) child->enterStage();
}

void Node::finishEntry() {
  if (!onStage_ || entered_) return;
  RefPtr<Node> self(this);
  entered_ = true;
  onEntered();
  for (const auto& child : children())
    if (entered_ && child->parent_ == this) child->finishEntry();
}

void Node::leaveStage() {
  if (!onStage_) return;
  RefPtr<Node> self(this);
  onStage_ = entered_ = false;
  Scheduler::shared().setStage(this, false);
  Actions::shared().setStage(this, false);
  onExit();
  // Stops going down as soon as a hook has brought this node back on stage.
  for (const auto& child : children())
    if (!onStage_ && child->parent_ == this) child->leaveStage();
}

void Node::cleanUp() {
  RefPtr<Node> self(this);
  stopActions();
  unscheduleAll();
  for (const auto& child : children())
    if (child->parent_ == this) child->cleanUp();
}

void Node::onEnter() {}
void Node::onEntered() {}
void Node::onExit() {}

// --- Timers and actions

void Node::schedule(Callback<float> timer, float interval, int times, float delay) {
  Scheduler::shared().schedule(std::move(timer), interval, times, delay, true, this);
  // Scheduler ignores `setStage` for a node without timers, so the state told at entry may have
  // been lost. It is told again now that the timer has made the node known.
  Scheduler::shared().setStage(this, onStage_);
}

void Node::unschedule(const Callback<float>& timer) { Scheduler::shared().unschedule(timer, this); }
void Node::unscheduleAll() { Scheduler::shared().unscheduleAll(this); }

Action* Node::run(Action* action) {
  Actions::shared().run(this, action);
  return action;
}
void Node::stop(Action* action) { Actions::shared().stop(this, action); }
void Node::stopAction(int tag) {
  while (Action* found = action(tag)) stop(found);
}
Action* Node::action(int tag) const { return Actions::shared().find(this, tag); }
void Node::stopActions() { Actions::shared().stopAll(this); }
int Node::actionCount() const { return Actions::shared().count(this); }

// --- Drawing

void Node::visit(Renderer& renderer, const Transform& parent) {
  if (!visible_) return;
  Transform world = parent * toParentTransform();
  if (children_.empty()) return draw(renderer, world);
  // Sorted by z, so one pass splits at the node itself: with -2, -1, 0 and 3, two children are
  // drawn before it and two after.
  const auto all = children();
  auto child = all.begin();
  for (; child != all.end() && (*child)->z_ < 0; ++child) (*child)->visit(renderer, world);
  draw(renderer, world);
  for (; child != all.end(); ++child) (*child)->visit(renderer, world);
}

// --- Layer and scene

Layer::Layer() {
  setAnchor(0.5f, 0.5f);
  placeByCorner(true);
}

bool Layer::init() {
  setContentSize(Director::shared().windowSize());
  return Node::init();
}

void Layer::setTouchEnabled(bool enabled) {
  if (touchEnabled_ == enabled) return;
  touchEnabled_ = enabled;
  // Off stage the flag is enough, as `onEnter` reads it.
  if (!onStage()) return;
  if (enabled)
    registerTouches();
  else
    Touches::shared().remove(this);
}

void Layer::setTouchPriority(int priority, bool swallows) {
  if (touchPriority_ == priority && touchSwallows_ == swallows) return;
  touchPriority_ = priority;
  touchSwallows_ = swallows;
  if (onStage() && touchEnabled_) registerTouches();
}

void Layer::registerTouches() { Touches::shared().add(this, touchPriority_, touchSwallows_); }

void Layer::onEnter() {
  Node::onEnter();
  if (touchEnabled_) registerTouches();
}

void Layer::onExit() {
  // Does not depend on `touchEnabled_`, so a registration made in another way ends here too.
  Touches::shared().remove(this);
  Node::onExit();
}

bool Scene::init() {
  // The size is read once: a design set later does not resize scenes that exist already.
  setContentSize(Director::shared().windowSize());
  return Node::init();
}

}  // namespace engine
