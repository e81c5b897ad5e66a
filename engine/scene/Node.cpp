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

uint8_t multiplied(int a, int b) { return static_cast<uint8_t>((a * b + 127) / 255); }

}  // namespace

Node::Node() = default;

Node::~Node() {
  for (const auto& child : children_) child->parent_ = nullptr;
  Actions::shared().stopAll(this);
  Scheduler::shared().unscheduleAll(this);
}

// --- Place and size

void Node::setPosition(Point position) { position_ = position; }

void Node::setAnchor(Point fraction) {
  anchor_ = fraction;
  byCorner_ = false;
  turned_ = true;
}

void Node::setContentSize(Size size) {
  size_ = size;
  turned_ = true;
}

void Node::setScale(float x, float y) {
  scaleX_ = x, scaleY_ = y;
  turned_ = true;
}

void Node::setRotation(float degrees) {
  rotation_ = degrees;
  turned_ = true;
}

void Node::setFlip(float degrees) {
  flip_ = degrees;
  turned_ = true;
}

// All but the position, so that a node that only moves costs next to nothing.
void Node::turn() const {
  Point pivot{size_.width * anchor_.x, size_.height * anchor_.y};
  Transform t;
  if (rotation_ != 0) {
    float sine = std::sin(rotation_ * kRadians), cosine = std::cos(rotation_ * kRadians);
    t = {cosine, -sine, sine, cosine, 0, 0};
  }
  t = t * Transform{scaleX_, 0, 0, scaleY_, -pivot.x * scaleX_, -pivot.y * scaleY_};
  if (flip_ != 0) {
    float factor = std::cos(flip_ * kRadians);
    t = t * Transform{factor, 0, 0, 1, size_.width / 2 * (1 - factor), 0};
  }
  if (byCorner_) t.tx += pivot.x, t.ty += pivot.y;
  toParent_ = t;
  turned_ = false;
}

Transform Node::toParentTransform() const {
  if (turned_) turn();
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

bool Node::reachable(Point world) const {
  if (!visible_) return false;
  for (const Node* node = parent_; node; node = node->parent_)
    if (!node->visible_ || node->clips(world)) return false;
  return true;
}

Color4 Node::shownColor() const {
  if (!parent_ || !parent_->passesLook_) return {color_.r, color_.g, color_.b, opacity_};
  Color4 above = parent_->shownColor();
  return {multiplied(color_.r, above.r), multiplied(color_.g, above.g), multiplied(color_.b, above.b),
          multiplied(opacity_, above.a)};
}

// --- Family

void Node::add(Node* child, int z, int tag) {
  if (!CHECK_THAT(child != nullptr)) return;
  for (const Node* node = this; node; node = node->parent_)
    if (!CHECK_THAT(node != child)) return;

  static uint64_t added = 0;
  RefPtr<Node> keep(child);
  if (child->parent_) child->parent_->remove(child, false);
  child->z_ = z;
  child->tag_ = tag;
  child->order_ = ++added;
  child->parent_ = this;
  if (!children_.empty() && children_.back()->z_ > z) unsorted_ = true;
  children_.change().push_back(keep);
  if (onStage_) child->enterStage();
  if (entered_) child->finishEntry();
}

void Node::sortChildren() const {
  if (!unsorted_) return;
  unsorted_ = false;
  auto& all = children_.change();
  std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) {
    return a->z_ != b->z_ ? a->z_ < b->z_ : a->order_ < b->order_;
  });
}

List<RefPtr<Node>> Node::children() const {
  sortChildren();
  return children_;
}

Node* Node::child(int tag) const {
  sortChildren();
  for (const auto& child : children_)
    if (child->tag_ == tag) return child;
  return nullptr;
}

void Node::removeFromParent(bool cleanUp) {
  if (parent_) parent_->remove(this, cleanUp);
}

void Node::remove(Node* child, bool cleanUp) {
  if (!child || child->parent_ != this) return;
  RefPtr<Node> keep(child), self(this);
  child->leaveStage();
  if (cleanUp) child->cleanUp();
  if (child->parent_ != this) return;  // its own hooks were quicker
  child->parent_ = nullptr;
  auto& all = children_.change();
  auto found = std::find(all.rbegin(), all.rend(), keep);
  if (found != all.rend()) all.erase(std::next(found).base());
}

void Node::remove(int tag, bool cleanUp) { remove(child(tag), cleanUp); }

void Node::removeAll(bool cleanUp) {
  RefPtr<Node> self(this);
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
  for (const auto& child : children()) child->leaveStage();
}

void Node::cleanUp() {
  RefPtr<Node> self(this);
  stopActions();
  unscheduleAll();
  for (const auto& child : children()) child->cleanUp();
}

void Node::onEnter() {}
void Node::onEntered() {}
void Node::onExit() {}

// --- Timers and actions

void Node::schedule(Callback<float> timer, float interval, int times, float delay) {
  Scheduler::shared().schedule(std::move(timer), interval, times, delay, true, this);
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
  Touches::shared().remove(this);
  Node::onExit();
}

bool Scene::init() {
  setContentSize(Director::shared().windowSize());
  return Node::init();
}

}  // namespace engine
