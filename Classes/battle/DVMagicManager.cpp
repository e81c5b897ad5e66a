#include "Classes/battle/DVMagicManager.h"

#include "engine/base/Log.h"

void DVMagicManager::disposeAll() { NOT_BUILT(); }
