// The report of the alliance war: statistics, events, and the members of both sides, all filled from one
// reply.
#pragma once

#include <json/value.h>

#include "Classes/ui/common/TabUIController.h"

class AllianceBattleReportUICtrl : public TabUIController {
 public:
  CREATE(AllianceBattleReportUICtrl)
  bool init() override;
  bool reloadData(const Json::Value& reply);  // false for an empty one
  void doButtonAction(Node* tab) override;
};

class AllianceBattleStatisticsNode : public Node {
 public:
  CREATE(AllianceBattleStatisticsNode)
  void reloadData(const Json::Value& reply);
};
