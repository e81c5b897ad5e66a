// The contest's window: the points race, the own duels and the reward behind tabs, and over them the bracket.
// It closes with the hall of fame.
#pragma once

#include <json/value.h>

#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/events/contest/ContestRules.h"

class IndividualNode;

class IndividualUIController : public DVUIController {
 public:
  enum Page { kRacePage = 51, kQualifyingPage, kBracketPage, kRewardPage };  // tags

  CREATE(IndividualUIController)
  static IndividualUIController* shared();
  bool init() override;
  void reloadTabelView(const Json::Value& reply);

  void doPointsRaceItem();
  void doScheduleItem();
  void doGoBack();
  void closeMenu(Node* sender) override { doGoBack(); }

 private:
  void doQualifyingItem();
  void doRewardItem();
  IndividualNode* race() const;

  TabRow tabs_;
  ContestStanding standing_ = ContestStanding::Racing;
};
