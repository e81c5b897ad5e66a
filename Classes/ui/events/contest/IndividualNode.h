// The points race: the standing of the player's division, his own results, and the way to the next opponent.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/ui/common/PlayerPopup.h"

class IndividualNode : public Node {
 public:
  CREATE(IndividualNode)
  bool init() override;
  void reloadTabelView(const Json::Value& reply);

 private:
  void addOwnResults();
  void addPhase();
  void addActions();
  const Json::Value& entry(int row) const;
  void fillRow(TableCell* cell, int row);
  void rowTouched(TableCell* cell, int row);

  void individualReportMenu();
  void doSchedule();
  void atkbut();
  void doVipPrivilege();

  Json::Value reply_, race_;
  bool hasBracket_ = false;  // the rounds after the race have begun
  WeakPtr<PlayerPopup> popup_;
};
