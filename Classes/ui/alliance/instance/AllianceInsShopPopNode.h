// Buys an offer of the instance's shop, once or several times.
#pragma once

#include <json/value.h>

#include "Classes/ui/alliance/instance/CountPicker.h"

class AllianceInsShopPopNode : public CountPicker {
 public:
  static AllianceInsShopPopNode* createWithJson(const Json::Value& offer, int points, int area, int rewardId);
  PROPERTY(RefPtr<Label>, PriceRF, nullptr)
  bool isCanConvertd(int count) const override { return count <= most_; }

 private:
  void confirm() override;
  void refuseMore() override;
  void countChanged() override;

  int most_ = 0, price_ = 0, area_ = 0, rewardId_ = 0;
};
