#include "Classes/ui/battle/BattleReportListUICtrl.h"

#include "engine/base/Log.h"

BattleReportListUICtrl* BattleReportListUICtrl::create() { NOT_BUILT(); return {}; }
