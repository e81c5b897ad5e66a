#include "Classes/ui/battle/BattlefieldUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

BattlefieldUICtrl* BattlefieldUICtrl::shared() { return OpenWindow<BattlefieldUICtrl>::shared(); }

BattlefieldUICtrl* BattlefieldUICtrl::create() { NOT_BUILT(); return {}; }
