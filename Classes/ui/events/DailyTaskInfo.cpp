/*
 * Hands out one shared DailyTaskInfo through the engine's Singleton template, so callers don't
 * create their own.
 */
#include "Classes/ui/events/DailyTaskInfo.h"

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"

DailyTaskInfo* DailyTaskInfo::shareInstance() { return Singleton<DailyTaskInfo>::get(); }
void DailyTaskInfo::setDailyTaskAdd(const std::string& key, int number) { NOT_BUILT(); }
void DailyTaskInfo::setDailyTaskInfo(const Json::Value& info) { NOT_BUILT(); }
