/*
 * Turns a job's start, end and kept remainder into elapsed and total seconds, with clamped sums
 * instead of overflow.
 */
#include "Classes/buildings/JobClock.h"

#include "Classes/core/Ratio.h"

JobClock JobClock::at(int now, int start, int end, int pastTime) {
  const int duration = addClamped(end, -int64_t{start});
  // For a job of 100 seconds interrupted with 30 left, pastTime is -30, so 70 count as done
  // before.
  const int64_t doneBefore = pastTime != 0 ? int64_t{pastTime} + duration : 0;
  return {addClamped(int64_t{now} - start, doneBefore), duration};
}

int JobClock::left() const { return addClamped(duration, -int64_t{elapsed}); }

float JobClock::percent() const { return ::percent(elapsed, duration, 100); }
