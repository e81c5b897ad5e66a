#include "engine/scene/Scheduler.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Director.h"

namespace engine {

namespace {

// Sums of frame times miss an interval by rounding; nobody sees a microsecond.
constexpr double kSlack = 1e-6;

}  // namespace

struct Scheduler::Timer {
  Callback<float> callback;
  double elapsed = 0;    // towards the next call
  double sinceCall = 0;  // what the next call is told
  double due = 0;        // what must elapse: the delay at first, then the interval
  float interval = 0;
  int left = 0;  // calls; 0 = for ever
  bool needsStage = false;
  bool suspended = false;   // its owner is paused, or off the stage that it needs
  Object* owner = nullptr;  // its key, also after its death
  WeakPtr<Object> liveOwner;
  bool dropped = false;
};

Scheduler& Scheduler::shared() {
  static auto* scheduler = new Scheduler;
  return *scheduler;
}

// Where an object has died, its entry does not count for the next one at the same address.
Scheduler::Owner* Scheduler::find(Object* object) {
  auto found = owners_.find(object);
  if (found == owners_.end()) return nullptr;
  if (!object || found->second.object.get() == object) return &found->second;
  unscheduleAll(object);
  return nullptr;
}

Scheduler::Owner& Scheduler::enrol(Object* object) {
  if (Owner* known = find(object)) return *known;
  Owner& fresh = owners_[object];
  fresh.object = object;
  return fresh;
}

Scheduler::Timer* Scheduler::find(Owner* owner, const Callback<float>& timer) const {
  if (owner)
    for (Timer* known : owner->timers)
      if (known->callback == timer) return known;
  return nullptr;
}

void Scheduler::update(Owner& owner) {
  for (Timer* timer : owner.timers) timer->suspended = owner.paused || (timer->needsStage && !owner.onStage);
}

void Scheduler::schedule(Callback<float> callback, float interval, int times, float delay, bool needsStage,
                         Object* object) {
  if (!callback) return;
  if (!object) object = callback.target();
  Owner* owner = &enrol(object);
  Timer* timer = find(owner, callback);
  bool fresh = !timer;
  if (fresh) {
    order_.push_back(std::make_unique<Timer>());
    timer = order_.back().get();
    timer->callback = std::move(callback);
    timer->liveOwner = timer->owner = object;
    owner->timers.push_back(timer);
    ++count_;
  }
  // A running timer only changes its interval; one with a delay or a number of calls begins anew.
  if (fresh || times > 0 || delay >= 0) timer->elapsed = timer->sinceCall = 0;
  timer->interval = std::max(0.f, interval);
  timer->due = delay >= 0 ? delay : timer->interval;
  timer->left = std::max(0, times);
  timer->needsStage = needsStage;
  update(*owner);
}

void Scheduler::drop(Timer* timer) {
  timer->dropped = dropped_ = true;
  --count_;
  auto owner = owners_.find(timer->owner);
  std::erase(owner->second.timers, timer);
  if (owner->second.timers.empty() && !owner->second.paused) owners_.erase(owner);
  // This comes last: the callback may hold the last reference to an object that stops timers when it dies.
  auto gone = std::exchange(timer->callback, nullptr);
}

void Scheduler::unschedule(const Callback<float>& callback, Object* object) {
  if (Timer* timer = find(find(object ? object : callback.target()), callback)) drop(timer);
}

void Scheduler::unscheduleAll(Object* object) {
  auto found = owners_.find(object);
  if (found == owners_.end()) return;
  std::vector<Timer*> timers = std::exchange(found->second.timers, {});
  if (!found->second.paused || !found->second.object) owners_.erase(found);
  std::vector<Callback<float>> gone;
  for (Timer* timer : timers) {
    timer->dropped = dropped_ = true;
    --count_;
    gone.push_back(std::exchange(timer->callback, nullptr));
  }
}

bool Scheduler::scheduled(const Callback<float>& timer) const {
  auto owner = owners_.find(timer.target());
  return owner != owners_.end() && find(const_cast<Owner*>(&owner->second), timer);
}

void Scheduler::pause(Object* target) {
  if (!target) return;
  std::erase_if(owners_,
                [](const auto& known) { return known.second.timers.empty() && !known.second.object; });
  Owner& owner = enrol(target);
  owner.paused = true;
  update(owner);
}

void Scheduler::resume(Object* target) {
  Owner* owner = find(target);
  if (!owner) return;
  owner->paused = false;
  update(*owner);
  if (owner->timers.empty()) owners_.erase(target);
}

void Scheduler::setStage(Object* node, bool onStage) {
  Owner* owner = find(node);
  if (!owner) return;
  owner->onStage = onStage;
  update(*owner);
}

void Scheduler::advance(float seconds) {
  const Director& director = Director::shared();
  // Timers set on the way begin with the next frame.
  for (size_t i = 0, end = order_.size(); i < end && !director.paused(); ++i) {
    Timer& timer = *order_[i];
    if (timer.dropped) continue;
    if (timer.suspended) {
      if (!timer.callback) drop(&timer);
      continue;
    }
    timer.elapsed += seconds;
    timer.sinceCall += seconds;
    if (timer.elapsed + kSlack < timer.due) continue;

    // Whole intervals that were missed are dropped, the rest counts on.
    timer.elapsed -= timer.due;
    timer.due = timer.interval;
    if (timer.interval <= 0)
      timer.elapsed = 0;
    else if (timer.elapsed + kSlack >= timer.interval)
      timer.elapsed -= timer.interval * std::floor((timer.elapsed + kSlack) / timer.interval);
    auto sinceCall = static_cast<float>(std::exchange(timer.sinceCall, 0));
    const RefPtr<Object> owner = timer.liveOwner.get();  // a lambda does not keep it

    if (timer.left == 1 || !timer.callback) {
      // The timer leaves the list before its last call, so that it may be set again in that call.
      auto last = timer.callback;
      drop(&timer);
      last(sinceCall);
    } else {
      if (timer.left > 0) --timer.left;
      timer.callback(sinceCall);
    }
  }
  if (!std::exchange(dropped_, false)) return;
  std::erase_if(order_, [](const auto& timer) { return timer->dropped; });
}

}  // namespace engine
