// Counters of the achievements, raised by what happens in the game.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class AchievementInfo : public Object {
 public:
  static AchievementInfo* shareInstance();
  void setAchievemen(int id, int value);
  void setAchievementAdd(int id, int number);
  void setAchievementInfo(const Json::Value& info);
};
