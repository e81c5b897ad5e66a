/*
 * Gives fixed answers whatever the key: 1 as discount value, 0 for the others.
 */
#include "Classes/ui/shop/VipInfo.h"

#include "engine/base/Log.h"

float VipInfo::getVipDiscountValue(const std::string& key) {
  NOT_BUILT();
  return 1;
}
int VipInfo::getVipAddNumberValue(const std::string& key) {
  NOT_BUILT();
  return 0;
}
int VipInfo::getNextVipNeedGoldValue() {
  NOT_BUILT();
  return {};
}
