#include "engine/base/Clock.h"

#include <time.h>

#include <atomic>
#include <chrono>
#include <cmath>

namespace engine {

namespace {

template <class Machine>
int64_t now() {
  return std::chrono::duration_cast<std::chrono::nanoseconds>(Machine::now().time_since_epoch()).count();
}

// Nanoseconds; read from any thread.
std::atomic<bool> standing{false};
std::atomic<int64_t> heldWall{0}, heldSteady{0}, steadyOffset{0};
std::atomic<int64_t> slept{0};  // by the machine, since it started: the steady clock stood meanwhile

int64_t steadyNow() {
  return standing ? heldSteady.load() : now<std::chrono::steady_clock>() + steadyOffset.load();
}

}  // namespace

int64_t Clock::microseconds() {
  return (standing ? heldWall.load() : now<std::chrono::system_clock>()) / 1000;
}

double Clock::steady() { return static_cast<double>(steadyNow()) * 1e-9; }

int64_t Clock::sinceStart() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  if (!standing)
    slept = int64_t{time.tv_sec} * 1'000'000'000 + time.tv_nsec - now<std::chrono::steady_clock>();
  return (steadyNow() + slept) / 1000;
}

double Clock::worked() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

void Clock::hold(int64_t microseconds) {
  // Held on a whole millisecond, so that differences in milliseconds are the same in every run.
  constexpr int64_t kMillisecond = 1'000'000;
  heldSteady = (steadyNow() + kMillisecond - 1) / kMillisecond * kMillisecond;
  heldWall = microseconds * 1000;
  standing = true;
}

void Clock::advance(double seconds, bool asleep) {
  if (!standing) return;
  int64_t way = std::llround(seconds * 1e9);
  heldWall += way;
  (asleep ? slept : heldSteady) += way;
}

void Clock::follow() {
  if (!standing) return;
  // The steady clock goes on from where it was held, never back.
  steadyOffset = heldSteady - now<std::chrono::steady_clock>();
  standing = false;
}

bool Clock::held() { return standing; }

}  // namespace engine
