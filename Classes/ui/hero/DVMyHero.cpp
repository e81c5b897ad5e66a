#include "Classes/ui/hero/DVMyHero.h"

#include "engine/base/Log.h"

void DVMyHero::refreshAfterHeroesInfoChanged() { NOT_BUILT(); }
