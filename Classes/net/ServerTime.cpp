#include "Classes/net/ServerTime.h"

#include "Classes/net/NetAPI.h"

int serverTime() { return NetAPI::shareInstance()->getTimeStamp(); }
