/*
 * Gives the server's time as the earlier of AsOf::second() and the time stamp of NetAPI, and
 * measures the distance to other times from it.
 */
#include "Classes/net/ServerTime.h"

#include <algorithm>

#include "Classes/core/Ratio.h"
#include "Classes/net/AsOf.h"
#include "Classes/net/NetAPI.h"

int serverTime() { return std::min(AsOf::second(), NetAPI::shareInstance()->getTimeStamp()); }
// The time is widened to 64 bits before it is negated, and addClamped keeps the sum in range. With
// the clock at 940, a time of 1000 gives 60.
int secondsUntil(int time) { return addClamped(time, -int64_t{serverTime()}); }
