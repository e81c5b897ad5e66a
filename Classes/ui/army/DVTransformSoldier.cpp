#include "Classes/ui/army/DVTransformSoldier.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

DVTransformSoldier* DVTransformSoldier::shared() { return OpenWindow<DVTransformSoldier>::shared(); }
void DVTransformSoldier::setChangeInfo(const Json::Value& reply) { NOT_BUILT(); }
void DVTransformSoldier::setItemEnable(bool enabled) { NOT_BUILT(); }
