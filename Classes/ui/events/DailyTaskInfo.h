// Counters of the daily tasks.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

// Declares the shared object for daily task counters, taking single additions by key or a whole
// JSON value.
class DailyTaskInfo : public Object {
 public:
  static DailyTaskInfo* shareInstance();
  void setDailyTaskAdd(const std::string& key, int number);
  void setDailyTaskInfo(const Json::Value& info);
};
