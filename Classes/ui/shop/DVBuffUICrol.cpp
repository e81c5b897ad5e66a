#include "Classes/ui/shop/DVBuffUICrol.h"

#include "engine/base/Log.h"

DVBuffUICrol* DVBuffUICrol::create() { NOT_BUILT(); return {}; }

void DVBuffUICrol::setAttackMenu(BattlefieldUICtrl* menu) { NOT_BUILT(); }
