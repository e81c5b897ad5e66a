// Timers: any object can have a method called every frame, every t seconds or n times in all. One entry for
// an object and its method: scheduling again changes the interval. At most one call a frame; whole missed
// intervals are dropped.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {

class Scheduler {
 public:
  static Scheduler& shared();

  // Interval 0 = every frame; times 0 = for ever; a delay below 0 = one interval.
  // `rests`: waits while the target is paused as a node off stage (Node::schedule).
  void schedule(Callback<float> timer, float interval = 0, int times = 0, float delay = -1,
                bool rests = false);
  void unschedule(const Callback<float>& timer);
  void unscheduleAll(Object* target);
  bool scheduled(const Callback<float>& timer) const;
  void pause(Object* target);  // all timers of one object
  void resume(Object* target);
  void setStage(Object* node, bool onStage);  // by the node

  void advance(float seconds);  // by the director
  int count() const;

 private:
  struct Timer;
  struct Target;
  std::unordered_map<Object*, RefPtr<Target>> targets_;
  std::vector<RefPtr<Target>> order_;
};

}  // namespace engine
