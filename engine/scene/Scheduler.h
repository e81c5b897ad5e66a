// Timers: any object can have a method called every frame, every t seconds or n times in all. One entry for
// an object and its method: scheduling again changes the interval. At most one call a frame; whole missed
// intervals are dropped.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {

class Scheduler {
 public:
  static Scheduler& shared();

  // The timer gets the seconds since its last call. Interval 0 = every frame; times 0 = for ever; a delay
  // below 0 = one interval. `needsStage`: waits while its owner is a node off stage (Node::schedule). The
  // owner is the callback's target unless another is named.
  void schedule(Callback<float> timer, float interval = 0, int times = 0, float delay = -1,
                bool needsStage = false, Object* owner = nullptr);
  void unschedule(const Callback<float>& timer, Object* owner = nullptr);
  void unscheduleAll(Object* target);
  bool scheduled(const Callback<float>& timer) const;
  void pause(Object* target);  // all timers of one object, also those set later
  void resume(Object* target);
  void setStage(Object* node, bool onStage);  // by the node

  void advance(float seconds);  // by the director
  int count() const { return count_; }

 private:
  struct Timer;
  struct Owner {
    WeakPtr<Object> object;
    std::vector<Timer*> timers;
    bool paused = false, onStage = false;
  };

  Owner* find(Object* object);
  Owner& enrol(Object* object);
  Timer* find(Owner* owner, const Callback<float>& timer) const;
  void drop(Timer* timer);
  static void update(Owner& owner);

  std::unordered_map<Object*, Owner> owners_;
  std::vector<std::unique_ptr<Timer>> order_;  // dropped ones stay in it until the frame's timers have run
  int count_ = 0;
  bool dropped_ = false;
};

}  // namespace engine
