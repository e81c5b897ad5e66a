// The window of the chest event: how it goes, the chests gathered and the gold for them, and what chests
// hold. It is empty until the server has answered.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class ClaimButton;
class DVSimplePropTips;

class DVChestUIController : public DVUIController {
 public:
  CREATE(DVChestUIController)
  static DVChestUIController* shared();
  bool init() override;
  void reloadChest(const Json::Value& reply);
  void getAward(Node* sender);
  void setSelectPoint(int page);
  void showTips(const std::string& name, Point point);  // of the touch
  void hideTips();
  PROPERTY(bool, IsTouch, false)

 private:
  void addExplanations(const Json::Value& event);
  void addGoldReward(const Json::Value& event);
  void addPrizes(const Json::Value& prizes);

  int gold_ = 0;
  WeakPtr<Node> content_;
  WeakPtr<ClaimButton> award_;
  WeakPtr<DVSimplePropTips> tips_;
};
