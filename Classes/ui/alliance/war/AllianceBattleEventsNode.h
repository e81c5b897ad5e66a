// The war report's log: the sign-up and every attack, the own alliance always on the left.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"

class AllianceBattleEventsNode : public Node {
 public:
  CREATE(AllianceBattleEventsNode)
  void reloadData(const Json::Value& reply);
  Node* initEventCell(const Json::Value& event);

 private:
  Node* makeAttackRow(const Json::Value& event);
  void fillRow(TableCell* row, int index);

  Json::Value teams_;
};
