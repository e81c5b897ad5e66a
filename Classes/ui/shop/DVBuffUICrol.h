// The running buffs.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class BattlefieldUICtrl;

class DVBuffUICrol : public DVUIController {
 public:
  static DVBuffUICrol* create();
  void setAttackMenu(BattlefieldUICtrl* menu);
};
