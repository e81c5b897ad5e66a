/*
 * Gives callers one shared AchievementInfo through Singleton; the setters' bodies hold just the
 * NOT_BUILT macro and use none of their arguments.
 */
#include "Classes/ui/events/AchievementInfo.h"

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"

AchievementInfo* AchievementInfo::shareInstance() { return Singleton<AchievementInfo>::get(); }
void AchievementInfo::setAchievemen(int id, int value) { NOT_BUILT(); }
void AchievementInfo::setAchievementAdd(int id, int number) { NOT_BUILT(); }
void AchievementInfo::setAchievementInfo(const Json::Value& info) { NOT_BUILT(); }
