// The instance's log: who opened it, who attacked, what fell.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"

class AllianceBattleReportNode : public Node {
 public:
  CREATE(AllianceBattleReportNode)
  bool init() override;
  void reloadData(const Json::Value& reply);

 private:
  void fillRow(TableCell* row, int index);

  Json::Value log_;
  WeakPtr<ListView> list_;
};
