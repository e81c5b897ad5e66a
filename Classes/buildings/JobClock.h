// How far a timed job has come at one second of the server's clock.
#pragma once

#include <algorithm>

struct JobClock {
  int elapsed = 0, duration = 0;

  // `pastTime` is what the server keeps of an interrupted job: minus the seconds that were left; 0 for none.
  static JobClock at(int now, int start, int end, int pastTime = 0);

  bool done() const { return elapsed >= duration; }
  int left() const { return duration - elapsed; }
  float percent() const { return duration > 0 ? std::clamp(100.0f * elapsed / duration, 0.0f, 100.0f) : 100; }
};
