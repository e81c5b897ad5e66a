// The icon of a reward key ("user.gold", "resource.rc", "diamond.d1", "herocard.o7", …).
#pragma once

#include <string>

#include "Classes/core/Prelude.h"

namespace engine {
class Sprite;
}

Sprite* getSpriteFromKey(const std::string& key);  // null for a key of no known kind
bool hasWideIcon(const std::string& key);  // it has a margin, and is shown larger to look like the others
