#include "Classes/net/ServerTime.h"

#include "Classes/core/Ratio.h"
#include "Classes/net/NetAPI.h"

int serverTime() { return NetAPI::shareInstance()->getTimeStamp(); }
int secondsUntil(int time) { return addClamped(time, -int64_t{serverTime()}); }
