#include "Classes/ui/shop/VipUICtrl.h"

#include "engine/base/Log.h"

VipUICtrl* VipUICtrl::create() { NOT_BUILT(); return {}; }
