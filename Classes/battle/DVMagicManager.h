// The missile casts of a battle.
#pragma once

#include "Classes/core/Prelude.h"

class DVMagicManager {
 public:
  static void disposeAll();
};
