/*
 * Changes nodes over time and joins such changes into larger ones. A step gets the frame's seconds
 * and hands back those it did not use, or a negative number while it still runs; a sequence passes
 * the rest on to its next part. Start resets an action's progress, and a timed action reads the
 * node's values at its first step, not when it is made. What a step calls may stop or restart the
 * whole, so groups compare a run number afterwards and give up if it changed.
 */
#include "engine/scene/Action.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"

namespace engine {

namespace {

constexpr double kSlack = 1e-6;  // sums of frame times miss an end by rounding

// Exactly the end at 1, which a + (b - a) need not be.
float mix(float a, float b, float t) { return t >= 1 ? b : a + (b - a) * t; }
// Rounds to the nearest rather than cutting off: from 255 to 0 at one half gives 127.5 and so 128.
int mix(int a, int b, float t) { return static_cast<int>(std::lround(mix(float(a), float(b), t))); }

template <class T>
T* pooled(T* fresh) {
  return ReleasePool::add(fresh);
}

// Reads where the node stands when its time begins, and gives the function that makes the steps from there.
class Tween : public TimedAction {
 public:
  using Step = std::function<void(Node*, float)>;
  using Begin = std::function<Step(Node*)>;
  Tween(float seconds, Begin begin) : TimedAction(seconds), begin_(std::move(begin)) {}
  void begin(Node* node) override { step_ = begin_(node); }
  void update(Node* node, float progress) override { step_(node, progress); }

 private:
  Begin begin_;
  Step step_;
};

// Keeps the time itself and uses only the begin and update of the inner action, not its start and
// step. Progress 0 and 1 go past the curve, since a curve may miss them: the exponential one gives
// 1/1024 at 0.
class EasedAction : public TimedAction {
 public:
  EasedAction(TimedAction* inner, std::function<float(float)> ease)
      : TimedAction(inner->duration()), inner_(inner), ease_(std::move(ease)) {}
  void begin(Node* node) override { inner_->begin(node); }
  void update(Node* node, float progress) override {
    inner_->update(node, progress > 0 && progress < 1 ? ease_(progress) : progress);
  }
  void stopped() override { inner_->stopped(); }
  std::span<const RefPtr<Action>> parts() const override { return {&part_, 1}; }

 private:
  RefPtr<TimedAction> inner_;
  // The same action once more, because parts() hands out RefPtr<Action>. It is initialised from
  // inner_ and so must be declared after it.
  RefPtr<Action> part_ = inner_;
  std::function<float(float)> ease_;
};

class Delay : public Action {
 public:
  explicit Delay(float seconds) : seconds_(seconds) {}
  void start(Node*) override {
    waited_ = 0;
    begun_ = false;
  }
  float step(Node*, float seconds) override {
    waited_ += seconds;
    // A delay without a duration still waits for the next frame.
    bool first = !std::exchange(begun_, true);
    if (waited_ + kSlack < seconds_ || (first && seconds_ <= 0)) return -1;
    // With 0.48 of 0.5 s waited, a step of 0.05 s leaves 0.03 s. The upper bound matters for a
    // delay of 0, where waited_ still holds the seconds of the first step: no more may go back
    // than this step brought.
    return static_cast<float>(std::clamp(waited_ - seconds_, 0.0, double{seconds}));
  }

 private:
  float seconds_;
  double waited_ = 0;
  bool begun_ = false;
};

class Instant : public Action {
 public:
  explicit Instant(std::function<void(Node*)> run) : run_(std::move(run)) {}
  float step(Node* node, float seconds) override {
    run_(node);
    return seconds;
  }

 private:
  std::function<void(Node*)> run_;
};

template <class... Args>
class Call : public Action {
 public:
  explicit Call(Callback<Args...> function) : function_(std::move(function)) {}
  float step(Node* node, float seconds) override {
    // The local reference keeps the target alive during the call, which may stop this action and
    // so clear kept_. Unless the call is to be made again, this reference is let go once it
    // returns.
    RefPtr<Object> kept = how_ == Keep::Always ? kept_ : std::exchange(kept_, nullptr);
    if constexpr (sizeof...(Args) == 0)
      function_();
    else
      function_(node);
    return seconds;
  }
  void keep(Node* node, Keep how) override {
    how_ = how;
    Object* target = function_.target();
    kept_ = how != Keep::Nothing && target != node ? target : nullptr;  // never its own node
  }

 private:
  Callback<Args...> function_;
  RefPtr<Object> kept_;
  Keep how_ = Keep::Nothing;
};

// An action made of others. `run_` tells a step that the whole was stopped, or begun anew, by what it called.
class Group : public Action {
 public:
  explicit Group(std::vector<RefPtr<Action>> actions) : actions_(std::move(actions)) {
    std::erase_if(actions_, [](const auto& action) { return !CHECK_THAT(action != nullptr); });
  }
  void start(Node*) override { ++run_; }
  void stopped() override {
    ++run_;
    for (const auto& action : actions_) action->stopped();
  }
  void keep(Node* node, Keep how) override {
    for (const auto& action : actions_) action->keep(node, how);
  }
  std::span<const RefPtr<Action>> parts() const override { return actions_; }

 protected:
  std::vector<RefPtr<Action>> actions_;
  unsigned run_ = 0;
};

class Sequence : public Group {
 public:
  using Group::Group;
  void start(Node* node) override {
    Group::start(node);
    current_ = 0;
    begun_ = false;
  }
  float step(Node* node, float seconds) override {
    unsigned run = run_;
    while (current_ < actions_.size()) {
      if (!node->onStage()) return -1;  // the rest waits for its return
      Action* action = actions_[current_];
      // A part is started only when its turn comes, so it begins from where the earlier ones left
      // the node.
      if (!std::exchange(begun_, true)) action->start(node);
      float left = action->step(node, seconds);
      // After a stop or a new start, current_ belongs to another run and must not be moved on.
      // Otherwise the rest goes to the next part: a 0.7 s move that reaches 0.75 s leaves 0.05 s
      // for it.
      if (run != run_ || left < 0) return -1;
      seconds = left;
      ++current_;
      begun_ = false;
    }
    return seconds;
  }
  void keep(Node* node, Keep how) override {
    // What has been called already is not kept again at the next entry.
    for (size_t i = how == Keep::UntilCalled ? current_ : 0; i < actions_.size(); ++i)
      actions_[i]->keep(node, how);
  }

 private:
  size_t current_ = 0;
  bool begun_ = false;
};

class Together : public Group {
 public:
  using Group::Group;
  void start(Node* node) override {
    Group::start(node);
    running_ = actions_;
    for (const auto& action : actions_) action->start(node);
  }
  float step(Node* node, float seconds) override {
    unsigned run = run_;
    float left = seconds;
    // A copy, since finished parts are taken out of running_ inside the loop, and a call may start
    // the group anew, which refills it.
    auto running = running_;
    for (const auto& action : running) {
      if (!node->onStage()) return -1;
      float own = action->step(node, seconds);
      if (run != run_) return -1;
      if (own < 0) continue;
      // The parts got the same seconds, so the one that needed most leaves least: with 0.06 and
      // 0.02 left, the whole returns 0.02. Parts that ended in earlier steps have no say.
      left = std::min(left, own);
      std::erase(running_, action);
    }
    return running_.empty() ? left : -1;
  }

 private:
  std::vector<RefPtr<Action>> running_;
};

class Repeat : public Group {
 public:
  Repeat(Action* action, int times) : Group({action}), times_(times) {}  // times below 0: for ever
  void start(Node* node) override {
    Group::start(node);
    done_ = 0;
    owed_ = 0;
    begun_ = false;
  }
  float step(Node* node, float seconds) override {
    if (actions_.empty() || done_ == times_) return seconds;
    unsigned run = run_;
    Action* action = actions_[0];
    if (!std::exchange(begun_, true)) action->start(node);
    float left = action->step(node, seconds + std::exchange(owed_, 0));
    if (run != run_ || left < 0) return -1;
    begun_ = false;
    // A round of 0.1 s given 0.25 s leaves 0.15 s. If the next frame brings 0.05 s, the round gets
    // 0.2 s and leaves 0.1 s, which is cut to 0.05 s: the debt never exceeds the frame just made.
    left = std::min(left, seconds);
    if (times_ >= 0 && ++done_ == times_) return left;
    // One round a frame, whatever the time: the rest counts for the next round, but missed ones don't pile
    // up.
    owed_ = left;
    return -1;
  }
  void keep(Node* node, Keep how) override { Group::keep(node, how == Keep::Nothing ? how : Keep::Always); }

 private:
  int times_, done_ = 0;
  float owed_ = 0;
  bool begun_ = false;
};

}  // namespace

// --- Timed actions

void TimedAction::start(Node*) {
  elapsed_ = 0;
  begun_ = false;
}

float TimedAction::step(Node* node, float seconds) {
  if (!std::exchange(begun_, true)) begin(node);
  elapsed_ += seconds;
  if (elapsed_ + kSlack < duration_) {
    update(node, static_cast<float>(elapsed_ / duration_));
    return -1;
  }
  // Taken before the last update, whose hook may run this action again and reset elapsed_. A
  // duration of 0 comes here on its first step, so the division above is not reached with it.
  auto left = static_cast<float>(std::clamp(elapsed_ - duration_, 0.0, double{seconds}));
  update(node, 1);
  return left;
}

MoveAction::MoveAction(float duration, Point end, bool relative)
    : TimedAction(duration), given_(end), end_(end), relative_(relative), curved_(false) {}

MoveAction::MoveAction(float duration, Point control1, Point control2, Point end, bool relative)
    : TimedAction(duration),
      given_(end),
      end_(end),
      control1_(control1),
      control2_(control2),
      relative_(relative),
      curved_(true) {}

// The end is a place, not a way, for both kinds. A relative move keeps its way in given_, so the
// change holds for this run only; for the other kind given_ must follow, or begin would put the
// old end back.
void MoveAction::setEnd(Point end) {
  end_ = end;
  if (!relative_) given_ = end;
}

void MoveAction::begin(Node* node) {
  over_ = false;
  start_ = node->position();
  end_ = relative_ ? start_ + given_ : given_;
}

void MoveAction::update(Node* node, float progress) {
  onStep(this);
  if (over_) return;  // stopped by the hook
  if (progress >= 1) return node->setPosition(end_);
  if (!curved_) return node->setPosition(lerp(start_, end_, progress));
  // Control points of a relative curve count from the start, those of the other kind are places
  // already. end_ needs no base, since begin has added the start.
  Point base = relative_ ? start_ : Point{};
  Point a = start_, b = base + control1_, c = base + control2_;
  float t = progress, u = 1 - t;
  node->setPosition(a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + end_ * (t * t * t));
}

// An absolute move gives null, as its start is not known until it runs. A curve's control points
// swap and count from the old end: (3,4) and (8,4) with the way (10,0) become (-2,4) and (-7,4).
Action* MoveAction::reversed() const {
  if (!relative_) return nullptr;
  Point back = given_ * -1;
  if (!curved_) return act::moveBy(duration(), back);
  return act::bezierBy(duration(), control2_ + back, control1_ + back, back);
}

namespace act {

MoveAction* moveTo(float seconds, Point end) { return pooled(new MoveAction(seconds, end, false)); }
MoveAction* moveBy(float seconds, Point way) { return pooled(new MoveAction(seconds, way, true)); }
MoveAction* bezierTo(float seconds, Point control1, Point control2, Point end) {
  return pooled(new MoveAction(seconds, control1, control2, end, false));
}
MoveAction* bezierBy(float seconds, Point control1, Point control2, Point end) {
  return pooled(new MoveAction(seconds, control1, control2, end, true));
}

TimedAction* scaleTo(float seconds, float x, float y) { return scaleTo(seconds, x, y, nullptr); }

TimedAction* scaleTo(float seconds, float x, float y, Callback<float> onStep) {
  return pooled(new Tween(seconds, [=](Node* node) {
    return [=, fromX = node->scaleX(), fromY = node->scaleY()](Node* node, float t) {
      node->setScale(mix(fromX, x, t), mix(fromY, y, t));
      onStep(t);
    };
  }));
}

// Counts in plain degrees and does not look for the shorter way: 350 to 10 turns back through 340.
TimedAction* rotateTo(float seconds, float degrees) {
  return pooled(new Tween(seconds, [=](Node* node) {
    return [=, from = node->rotation()](Node* node, float t) { node->setRotation(mix(from, degrees, t)); };
  }));
}

TimedAction* rotateBy(float seconds, float degrees) {
  return pooled(new Tween(seconds, [=](Node* node) {
    return [=, from = node->rotation()](Node* node, float t) {
      node->setRotation(mix(from, from + degrees, t));
    };
  }));
}

TimedAction* flip(float seconds, float fromDegrees, float toDegrees) {
  return pooled(new Tween(seconds, [=](Node*) {
    return [=](Node* node, float t) { node->setFlip(mix(fromDegrees, toDegrees, t)); };
  }));
}

TimedAction* fadeTo(float seconds, int opacity) {
  return pooled(new Tween(seconds, [=](Node* node) {
    return [=, from = node->opacity()](Node* node, float t) { node->setOpacity(mix(from, opacity, t)); };
  }));
}

// In begins from nothing, whatever the node showed before: that is what fading in means.
TimedAction* fadeIn(float seconds) {
  return pooled(new Tween(
      seconds, [](Node*) { return [](Node* node, float t) { node->setOpacity(mix(0, 255, t)); }; }));
}

TimedAction* fadeOut(float seconds) { return fadeTo(seconds, 0); }

TimedAction* tintTo(float seconds, Color color) {
  return pooled(new Tween(seconds, [=](Node* node) {
    return [=, from = node->color()](Node* node, float t) {
      auto channel = [t](int a, int b) { return static_cast<uint8_t>(mix(a, b, t)); };
      node->setColor({channel(from.r, color.r), channel(from.g, color.g), channel(from.b, color.b)});
    };
  }));
}

// A rate above 1 runs ahead, below 1 lags behind: at rate 2 a quarter of the time gives half the
// way. A rate of 0 or less leaves the action uneased.
TimedAction* easeOut(TimedAction* action, float rate) {
  if (!CHECK_THAT(action && rate > 0)) return action;
  return pooled(new EasedAction(action, [rate](float t) { return std::pow(t, 1 / rate); }));
}

// Slow at first: half the time gives 2^-5, about 3 percent of the way.
TimedAction* easeExponentialIn(TimedAction* action) {
  if (!CHECK_THAT(action != nullptr)) return nullptr;
  return pooled(new EasedAction(action, [](float t) { return std::exp2(10 * (t - 1)); }));
}

TimedAction* easeExponentialOut(TimedAction* action) {
  if (!CHECK_THAT(action != nullptr)) return nullptr;
  return pooled(new EasedAction(action, [](float t) { return 1 - std::exp2(-10 * t); }));
}

Action* delay(float seconds) { return pooled(new Delay(seconds)); }
Action* call(Callback<> function) { return pooled(new Call<>(std::move(function))); }
Action* callWithNode(Callback<Node*> function) { return pooled(new Call<Node*>(std::move(function))); }

Action* show() {
  return pooled(new Instant([](Node* node) { node->setVisible(true); }));
}
Action* hide() {
  return pooled(new Instant([](Node* node) { node->setVisible(false); }));
}
Action* place(Point position) {
  return pooled(new Instant([=](Node* node) { node->setPosition(position); }));
}
// If this takes the node off stage, a sequence holds before its next part and goes on there when
// the node is back, unless the removal stopped it.
Action* removeSelf(bool cleanUp) {
  return pooled(new Instant([=](Node* node) { node->removeFromParent(cleanUp); }));
}

Action* sequence(std::vector<RefPtr<Action>> actions) { return pooled(new Sequence(std::move(actions))); }
Action* together(std::vector<RefPtr<Action>> actions) { return pooled(new Together(std::move(actions))); }
// Negative counts become 0 here, since Repeat takes a negative number as for ever.
Action* repeat(Action* action, int times) { return pooled(new Repeat(action, std::max(0, times))); }
Action* forever(Action* action) { return pooled(new Repeat(action, -1)); }

}  // namespace act

}  // namespace engine
