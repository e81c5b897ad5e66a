/*
 * Hands callers the bracket page that OpenWindow has on record for this class.
 */
#include "Classes/ui/events/individualSchedule.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

individualSchedule* individualSchedule::shared() { return OpenWindow<individualSchedule>::shared(); }
void individualSchedule::reloadTabelView(const Json::Value& reply) { NOT_BUILT(); }
