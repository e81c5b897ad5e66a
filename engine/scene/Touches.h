// Hands fingers to the nodes that registered: the lowest priority is asked first, at equal numbers the one
// that registered last; what lies under a window (Node::isWindow) waits for the window. Nodes that are off
// stage or hidden are not asked; who claimed a finger keeps it while registered.
#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

// A node that is dragged by whatever lies in it: it is offered also a finger that one of its buttons
// swallows.
class Draggable {
 public:
  virtual bool scrolling() const = 0;  // the finger on it is no tap any more

 protected:
  ~Draggable() = default;
};

class Touches {
 public:
  static Touches& shared();

  // `add` and `remove` may be called twice, and during a dispatch. Adding again sets a new priority, and
  // the node counts as the last registered.
  void add(Node* receiver, int priority, bool swallows);
  void remove(Node* receiver);
  // A window has come over something: fingers that are on that already are cancelled.
  void cancelUnder(const Node* window);
  // A window that is about to go keeps fingers from what lies under it and from what it holds; those that are
  // on it already are cancelled. `leaving` is false when it stays after all.
  void setLeaving(const Node* window, bool leaving);
  bool isLeaving(const Node* node) const;  // itself or what holds it
  // Nobody gets a finger until the next frame. For windows that go at once: the player still sees the window,
  // and means it and not what lay below.
  void rest() { resting_ = true; }
  void frame(float seconds);  // the next one begins
  // Quick taps in one place are meant for what the first of them has seen. True for the newest finger when it
  // follows such a tap and its target has come so lately that nobody can have read it: it was shown at the
  // time `since`, or a window that lay over it has gone. What cannot be taken back asks this; everything else
  // takes taps as fast as they come.
  bool isHasty(double since = 0) const;
  void noteChange() { changed_ = seen_; }       // also a page that has turned brings up something else
  double secondsSeen() const { return seen_; }  // of frames; a slow one counts for a fifth at most
  // Priority at which the nearest registered ancestor (or the node itself) stands, or the nearest that
  // swallows; `fallback` without one.
  int priorityAround(const Node* node, int fallback, bool swallowing = false) const;

  // Hears of every finger that comes down, before anybody is asked for it: a tap elsewhere ends the typing in
  // an edit box.
  Callback<Touch*> onDown;

  // From the shell, in design points.
  void began(int finger, Point where);
  void moved(int finger, Point where);
  void ended(int finger, Point where);
  void cancelAll();
  int fingers() const { return static_cast<int>(touches_.size()); }
  std::vector<WeakPtr<Node>> claimers(int finger) const;  // in the order of asking

 private:
  struct Receiver {
    WeakPtr<Node> node;
    int priority;
    bool swallows;
    bool leaving = false;
  };
  struct Finger {
    RefPtr<Touch> touch;
    std::vector<WeakPtr<Node>> claimers;
  };
  const Receiver* find(const Node* node) const;
  void tell(const Finger& finger, void (Node::*step)(Touch*)) const;
  void finish(int finger, void (Node::*step)(Touch*));
  void cancelOn(const std::function<bool(const Node*)>& lost);

  std::vector<Receiver> receivers_;  // in the order of asking
  std::map<int, Finger> touches_;
  bool resting_ = false;
  RefPtr<Touch> last_;
  bool again_ = false;  // it came down soon after the one before it, and where that was
  double seen_ = 0, changed_ = 0, lifted_ = 0;
};

}  // namespace engine
