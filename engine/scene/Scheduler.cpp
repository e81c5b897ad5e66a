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
  double waited = 0;     // towards the next call
  double sinceCall = 0;  // what the next call is told
  double wait = 0;       // until the next call: the delay at first, then the interval
  float interval = 0;
  int left = 0;  // calls; 0 = for ever
  bool waits = false, rests = false;
  Object* owner = nullptr;
  bool dropped = false;
};

Scheduler& Scheduler::shared() {
  static auto* scheduler = new Scheduler;
  return *scheduler;
}

// An object that died leaves its place to the next one at its address.
Scheduler::Owner* Scheduler::find(Object* object) {
  auto found = owners_.find(object);
  if (found == owners_.end()) return nullptr;
  if (!object || found->second.object.get() == object) return &found->second;
  unscheduleAll(object);
  return nullptr;
}

Scheduler::Timer* Scheduler::find(Owner* owner, const Callback<float>& timer) const {
  if (owner)
    for (Timer* known : owner->timers)
      if (known->callback == timer) return known;
  return nullptr;
}

void Scheduler::update(Owner& owner) {
  for (Timer* timer : owner.timers) timer->waits = owner.paused || (timer->rests && !owner.onStage);
}

void Scheduler::schedule(Callback<float> callback, float interval, int times, float delay, bool rests,
                         Object* object) {
  if (!callback) return;
  if (!object) object = callback.target();
  Owner* owner = find(object);
  if (!owner) {
    owner = &owners_[object];
    owner->object = object;
  }
  Timer* timer = find(owner, callback);
  bool fresh = !timer;
  if (fresh) {
    order_.push_back(std::make_unique<Timer>());
    timer = order_.back().get();
    timer->callback = std::move(callback);
    timer->owner = object;
    owner->timers.push_back(timer);
    ++count_;
  }
  // A running timer only changes its interval; one with a delay or a number of calls begins anew.
  if (fresh || times > 0 || delay >= 0) timer->waited = timer->sinceCall = 0;
  timer->interval = std::max(0.f, interval);
  timer->wait = delay >= 0 ? delay : timer->interval;
  timer->left = std::max(0, times);
  timer->rests = rests;
  update(*owner);
}

void Scheduler::drop(Timer* timer) {
  timer->dropped = dropped_ = true;
  --count_;
  auto owner = owners_.find(timer->owner);
  std::erase(owner->second.timers, timer);
  if (owner->second.timers.empty()) owners_.erase(owner);
  // Last, since what it holds may go now and stop timers of its own.
  auto gone = std::exchange(timer->callback, nullptr);
}

void Scheduler::unschedule(const Callback<float>& callback, Object* object) {
  if (Timer* timer = find(find(object ? object : callback.target()), callback)) drop(timer);
}

void Scheduler::unscheduleAll(Object* object) {
  auto found = owners_.find(object);
  if (found == owners_.end()) return;
  std::vector<Timer*> timers = std::move(found->second.timers);
  owners_.erase(found);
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
  if (Owner* owner = find(target)) owner->paused = true, update(*owner);
}

void Scheduler::resume(Object* target) {
  if (Owner* owner = find(target)) owner->paused = false, update(*owner);
}

void Scheduler::setStage(Object* node, bool onStage) {
  if (Owner* owner = find(node)) owner->onStage = onStage, update(*owner);
}

void Scheduler::advance(float seconds) {
  const Director& director = Director::shared();
  // Timers set on the way begin with the next frame.
  for (size_t i = 0, end = order_.size(); i < end && !director.paused(); ++i) {
    Timer& timer = *order_[i];
    if (timer.dropped) continue;
    if (timer.waits) {
      if (!timer.callback) drop(&timer);
      continue;
    }
    timer.waited += seconds;
    timer.sinceCall += seconds;
    if (timer.waited + kSlack < timer.wait) continue;

    // Whole intervals that were missed are dropped, the rest counts on.
    timer.waited -= timer.wait;
    timer.wait = timer.interval;
    if (timer.interval <= 0)
      timer.waited = 0;
    else if (timer.waited + kSlack >= timer.interval)
      timer.waited -= timer.interval * std::floor((timer.waited + kSlack) / timer.interval);
    auto elapsed = static_cast<float>(std::exchange(timer.sinceCall, 0));

    if (timer.left == 1 || !timer.callback) {
      // Out of the list before it runs, so that it may be set again in its own call.
      auto last = timer.callback;
      drop(&timer);
      last(elapsed);
    } else {
      if (timer.left > 0) --timer.left;
      timer.callback(elapsed);
    }
  }
  if (!std::exchange(dropped_, false)) return;
  std::erase_if(order_, [](const auto& timer) { return timer->dropped; });
}

}  // namespace engine
