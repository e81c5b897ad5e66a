// The VIP window: the way to the next level, the privileges of each level, and the daily gift.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/ui/common/DVUIController.h"

class VipUICtrl : public DVUIController {
 public:
  CREATE(VipUICtrl)
  bool init() override;
  void closeMenu(Node* sender) override;

  void showHelpInfo(Node* sender);
  void doCalledChargeItem();
  void doCalledGetReward(Node* sender);

  // One text a privilege, in the order of their keys; the gift's key is the first.
  static std::vector<std::string> privilegeTexts(int level);
  static std::string getVipRewardDes(const Json::Value& reward);
  static std::string getVipOrnamentDes(const Json::Value& ornaments);

 private:
  void addProgress();
  void addWayUp(int missingGold);
  void fillLevel(TableCell* row, int index);
  void fillPrivilege(TableCell* row, int index);
  void levelTouched(TableCell* row, int index);
  void select(int level);
  void updateRewardNode();

  int selected_ = 1;
  std::vector<std::string> texts_;
  WeakPtr<ListView> levels_, privileges_;
  WeakPtr<Node> rewardNode_;
};
