// The map of the expedition: fifteen bases in a row that scrolls sideways. No screen opens it, and the
// reply to its request does not reach it.
#pragma once

#include <json/value.h>

#include "Classes/ui/common/DVUIController.h"

class ExpeditionUIController : public DVUIController {
 public:
  CREATE(ExpeditionUIController)
  bool init() override;
  void reloadData(const Json::Value& reply);
  void doBasementClick(Node* base);
  void enterBattle();

  // The activity has no rules for these.
  void detachSoldier() {}
  void reStartLevel() {}
  void doRewardClick(Node* sender) {}
  void pageChanged(Node* sender) {}

 private:
  WeakPtr<Node> map_, popup_;
  int chosen_ = 0;  // the base, from 1
};
