#include "Classes/ui/battle/BattleReportUICtrl.h"

#include "engine/base/Log.h"

BattleReportUICtrl* BattleReportUICtrl::create() { NOT_BUILT(); return {}; }

void BattleReportUICtrl::showthemessagewithdic(const Json::Value& log) { NOT_BUILT();  }
