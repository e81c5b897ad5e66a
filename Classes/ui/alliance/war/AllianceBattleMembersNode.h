// A page of the war report: the members of one side, with their attacks and defences.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"

class AllianceBattleMembersNode : public Node {
 public:
  CREATE(AllianceBattleMembersNode)
  void reloadData(const Json::Value& reply, bool ownSide);
  static Node* initMemberCell(const Json::Value& member, int rank);

 private:
  void fillRow(TableCell* row, int index);

  Json::Value members_;
};
