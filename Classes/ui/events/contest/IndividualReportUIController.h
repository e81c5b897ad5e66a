// The player's battles in a points race, from a reply with "d"."battlelog" and "d"."area".
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/ui/common/DVUIController.h"

class IndividualReportUIController : public DVUIController {
 public:
  static IndividualReportUIController* createWithJson(const Json::Value& reply);
  using DVUIController::init;
  bool init(const Json::Value& reply);

 private:
  void fillRow(TableCell* cell, int row);
  std::vector<Json::Value> entries_;  // the one with the greatest key first
};
