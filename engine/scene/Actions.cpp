#include <utility>

#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

namespace engine {

Actions& Actions::shared() {
  static auto* actions = new Actions;
  return *actions;
}

// An action has one state, so it cannot run twice at once, alone or as a part: the earlier run ends.
void Actions::claim(Action* part, Action* whole) {
  Action* other = part->whole_;
  part->whole_ = part == whole ? nullptr : whole;
  for (Action* running : {other, part}) {
    if (!running || running == whole || !running->node_) continue;
    log("one action is used in two places at once: the earlier one ends");
    ReleasePool::keep(running);
    end(running);
  }
  for (const auto& inner : part->parts()) claim(inner, whole);
}

void Actions::run(Node* node, Action* action) {
  if (!CHECK_THAT(node && action)) return;
  RefPtr<Action> keep(action);
  if (action->node_) end(action);  // it can be in one place only
  claim(action, action);
  action->node_ = node;
  action->offStage_ = !node->onStage_;
  action->fresh_ = true;
  action->place_ = order_.size();
  action->next_ = node->actions_;
  if (node->actions_) node->actions_->before_ = action;
  node->actions_ = action;
  order_.push_back(keep);
  action->start(node);
  action->keep(node, node->onStage_ ? Action::Keep::UntilCalled : Action::Keep::Nothing);
}

void Actions::end(Action* action) {
  Node* node = std::exchange(action->node_, nullptr);
  if (action->next_) action->next_->before_ = action->before_;
  (action->before_ ? action->before_->next_ : node->actions_) = action->next_;
  action->next_ = action->before_ = nullptr;
  RefPtr<Action> gone = std::exchange(order_[action->place_], nullptr);
  if (advancing_) ended_.push_back(gone);
  // This comes last: an object that the action kept alive may die now, and end actions of its own.
  gone->stopped();
  gone->keep(node, Action::Keep::Nothing);
}

void Actions::stop(Node* node, Action* action) {
  if (action && node && action->node_ == node) end(action);
}

void Actions::stopAll(Node* node) {
  while (node->actions_) end(node->actions_);
}

Action* Actions::find(const Node* node, int tag) const {
  if (tag == -1) return nullptr;
  for (Action* action = node->actions_; action; action = action->next_)
    if (action->tag_ == tag) return action;
  return nullptr;
}

int Actions::count(const Node* node) const {
  int count = 0;
  for (Action* action = node->actions_; action; action = action->next_) ++count;
  return count;
}

void Actions::setStage(Node* node, bool onStage) {
  std::vector<RefPtr<Action>> all;
  for (Action* action = node->actions_; action; action = action->next_) {
    action->offStage_ = !onStage;
    all.push_back(action);
  }
  for (const auto& action : all)
    if (action->node_ == node)
      action->keep(node, onStage ? Action::Keep::UntilCalled : Action::Keep::Nothing);
}

void Actions::advance(size_t from, size_t to, float seconds) {
  const Director& director = Director::shared();
  for (size_t i = from; i < to && !director.paused(); ++i) {
    Action* action = order_[i];
    if (!action || action->offStage_) continue;
    RefPtr<Node> node(action->node_);
    float left = action->step(node, std::exchange(action->fresh_, false) ? 0 : seconds);
    if (left >= 0 && order_[i] == action) end(action);
  }
}

void Actions::advance(float seconds) {
  advancing_ = true;
  size_t known = order_.size();
  advance(0, known, seconds);
  // Actions that were started on the way make their first step at once: no frame shows the state before that.
  advance(known, order_.size(), seconds);
  advancing_ = false;

  size_t kept = 0;
  for (size_t i = 0; i < order_.size(); ++i) {
    if (!order_[i]) continue;
    if (kept != i) order_[kept] = std::move(order_[i]);
    order_[kept]->place_ = kept;
    ++kept;
  }
  order_.resize(kept);
  std::exchange(ended_, {});
}

}  // namespace engine
