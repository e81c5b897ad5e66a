#include "Classes/ui/events/AchievementLayer.h"

#include "engine/base/Log.h"

AchievementLayer* AchievementLayer::create() { NOT_BUILT(); return {}; }
