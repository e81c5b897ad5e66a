// The five groups of buffs with the time that each still runs; a slot leads to its goods in the shop.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class BattlefieldUICtrl;

class DVBuffUICrol : public DVUIController {
 public:
  CREATE(DVBuffUICrol)
  static DVBuffUICrol* shareBuffUICrol();
  bool init() override;
  void setAttackMenu(BattlefieldUICtrl* menu);  // adds that menu's attack button
};

class DVBuffButton : public Node {
 public:
  static DVBuffButton* create(int group);  // 1 to 5
  virtual bool initWithInfo(int group);
  void resetTimeLabel();
  void goToShopBuyBuff();

 private:
  int group_ = 1;
  bool running_ = false;
  WeakPtr<Node> slot_, plus_, icon_;
  WeakPtr<DVLabel> time_;
};
