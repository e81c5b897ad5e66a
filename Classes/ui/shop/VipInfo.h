// What the own VIP level gives: the privileges of the VIP table.
#pragma once

#include <string>

class VipInfo {
 public:
  static float getVipDiscountValue(const std::string& key);  // a factor; 1 without the privilege
  static int getVipAddNumberValue(const std::string& key);   // 0 without it
  static int getNextVipNeedGoldValue();
};
