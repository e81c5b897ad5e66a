#include "Classes/ui/army/MissileBaseUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

MissileBaseUICtrl* MissileBaseUICtrl::shared() { return OpenWindow<MissileBaseUICtrl>::shared(); }
void MissileBaseUICtrl::addMissileWithName(const std::string& kind, int count) { NOT_BUILT(); }
