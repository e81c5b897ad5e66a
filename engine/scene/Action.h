// Changes a node over time: node->run(act::sequence(act::moveTo(0.7f, p), act::delay(0.5f), act::call(...))).
// Exact end values; an action that ended or was stopped can be run again. Frame and progress actions stand in
// engine/nodes, with the nodes they act on.
#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

class Action : public Object {
 public:
  Action* tagged(int tag) {
    tag_ = tag;
    return this;
  }
  int tag() const { return tag_; }

  virtual void start(Node* node) {}
  // Goes on by `seconds` (0 at first); returns what is left of them once the action is done, or a negative
  // number while it runs.
  virtual float step(Node* node, float seconds) = 0;
  virtual Action* reversed() const { return nullptr; }

  // Called when the action is stopped: no step may follow, not even the rest of the one that is being made.
  virtual void stopped() {}
  // While the node is on stage, a call keeps its target alive: until it has been made, or always where it is
  // made again in every round.
  enum class Keep { Nothing, UntilCalled, Always };
  virtual void keep(Node* node, Keep how) {}
  virtual std::span<const RefPtr<Action>> parts() const { return {}; }  // of an action made of others

 private:
  friend class Actions;
  int tag_ = -1;
  bool offStage_ = false, fresh_ = true;
  size_t place_ = 0;                            // in Actions::order_
  Node* node_ = nullptr;                        // where it runs
  Action *next_ = nullptr, *before_ = nullptr;  // others on that node
  WeakPtr<Action> whole_;                       // what it was last run as a part of
};

// An action with a duration; `update` gets 0 to 1, and always exactly 1 at the end.
class TimedAction : public Action {
 public:
  explicit TimedAction(float duration) : duration_(duration) {}
  float duration() const { return duration_; }
  void start(Node* node) override;
  float step(Node* node, float seconds) override;
  virtual void begin(Node* node) {}
  virtual void update(Node* node, float progress) = 0;

 private:
  float duration_;
  double elapsed_ = 0;
  bool begun_ = false;
};

// Moves on a straight line or, with control points, a Bezier curve. Before a step's position is computed
// `onStep` may change the end; the new end counts in that same step, from the unchanged start.
class MoveAction : public TimedAction {
 public:
  MoveAction(float duration, Point end, bool relative);
  MoveAction(float duration, Point control1, Point control2, Point end, bool relative);
  void begin(Node* node) override;
  void update(Node* node, float progress) override;
  Action* reversed() const override;

  Point end() const { return end_; }
  void setEnd(Point end);
  Callback<MoveAction*> onStep;
  void stopped() override { over_ = true; }

 private:
  Point start_, given_, end_, control1_, control2_;
  bool relative_, curved_, over_ = false;
};

namespace act {

MoveAction* moveTo(float seconds, Point end);
MoveAction* moveBy(float seconds, Point way);
MoveAction* bezierTo(float seconds, Point control1, Point control2, Point end);
MoveAction* bezierBy(float seconds, Point control1, Point control2, Point end);
TimedAction* scaleTo(float seconds, float x, float y);
inline TimedAction* scaleTo(float seconds, float scale) { return scaleTo(seconds, scale, scale); }
// `onStep` gets the progress from 0 to 1 after each step.
TimedAction* scaleTo(float seconds, float x, float y, Callback<float> onStep);
TimedAction* rotateTo(float seconds, float degrees);
TimedAction* rotateBy(float seconds, float degrees);
TimedAction* flip(float seconds, float fromDegrees, float toDegrees);  // a card; stays as it ends
TimedAction* fadeTo(float seconds, int opacity);
TimedAction* fadeIn(float seconds);
TimedAction* fadeOut(float seconds);
TimedAction* tintTo(float seconds, Color color);

TimedAction* easeOut(TimedAction* action, float rate);
TimedAction* easeExponentialIn(TimedAction* action);
TimedAction* easeExponentialOut(TimedAction* action);

Action* delay(float seconds);
Action* call(Callback<> function);
Action* callWithNode(Callback<Node*> function);
Action* show();
Action* hide();
Action* place(Point position);
Action* removeSelf(bool cleanUp = true);

Action* sequence(std::vector<RefPtr<Action>> actions);
Action* together(std::vector<RefPtr<Action>> actions);  // ends with the longest
Action* repeat(Action* action, int times);
Action* forever(Action* action);  // at most one round a frame

template <class... Actions>
Action* sequence(Action* first, Actions*... rest) {
  return sequence(std::vector<RefPtr<Action>>{first, rest...});
}
template <class... Actions>
Action* together(Action* first, Actions*... rest) {
  return together(std::vector<RefPtr<Action>>{first, rest...});
}

}  // namespace act

// Runs the actions of all nodes.
class Actions {
 public:
  static Actions& shared();
  void run(Node* node, Action* action);
  void stop(Node* node, Action* action);
  void stopAll(Node* node);
  Action* find(const Node* node, int tag) const;
  int count(const Node* node) const;
  void setStage(Node* node, bool onStage);  // by the node
  void advance(float seconds);              // by the director

 private:
  void end(Action* action);
  void claim(Action* part, Action* whole);
  void advance(size_t from, size_t to, float seconds);

  std::vector<RefPtr<Action>> order_;  // null where one has ended
  std::vector<RefPtr<Action>> ended_;  // while they may still be on the call stack
  bool advancing_ = false;
};

}  // namespace engine
