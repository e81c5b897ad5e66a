// What a VIP level gives, by the privilege keys of Constants.h. Functions without a level answer for the
// own base, whichever base is shown.
#pragma once

#include <json/value.h>

#include <string>

int ownVipLevel();

class VipInfo {
 public:
  static constexpr int kTopLevel = 10;

  // The privileges that the level has, under their keys; null without any.
  static Json::Value getVipInfoByLevel(int level);
  static Json::Value getVipDailyReward(int level);

  static int getVipAddNumberValue(const std::string& key);   // 0 without the privilege
  static float getVipDiscountValue(const std::string& key);  // a factor; 1 without it

  // A collection's extra yield: its chance, and its size as a share of the amount.
  static float getVipResourceAddRate();
  static float getVipResourceAddPercent();
  static float getVipRcAddRate();
  static float getVipRcAddPercent();

  static int getNextVipNeedGoldValue();               // gold bought in all; 0 at the top
  static int upgradeWallNeedVipLevel(int wallLevel);  // one beyond the top when no level allows it
};
