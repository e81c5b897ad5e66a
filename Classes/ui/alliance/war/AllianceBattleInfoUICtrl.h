// The help of the alliance war.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class AllianceBattleInfoUICtrl : public DVUIController {
 public:
  static AllianceBattleInfoUICtrl* create();
};
