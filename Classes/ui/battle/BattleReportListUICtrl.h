// The logs of attacks and defences.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class BattleReportListUICtrl : public DVUIController {
 public:
  static BattleReportListUICtrl* create();
};
