// Turns attack orders into tickets of the instance.
#pragma once

#include <json/value.h>

#include "Classes/ui/alliance/instance/CountPicker.h"

class AllianceInsBuyTicketNode : public CountPicker {
 public:
  static AllianceInsBuyTicketNode* createWithJson(const Json::Value& member);  // "m" of the details
  bool isCanConvertd(int count) const override;

 private:
  void confirm() override;
  void refuseMore() override;
};
