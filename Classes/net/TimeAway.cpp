/*
 * Subtracts the moment stored in DvGM from the time since start. With 90 s since start and 30 s
 * plus 500,000 µs stored, the result is 59,500,000 µs.
 */
#include "Classes/net/TimeAway.h"

#include "Classes/core/DvGM.h"
#include "engine/base/Clock.h"

int64_t microsecondsAway() {
  const SwitchTime left = DvGM::shared()->getSwitchTimeOut();
  return Clock::sinceStart() - left.seconds * 1'000'000 - left.microseconds;
}
