// The menu of attack targets.
#pragma once

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class BattlefieldUICtrl : public DVUIController {
 public:
  static BattlefieldUICtrl* create();
  static BattlefieldUICtrl* shared();
};
