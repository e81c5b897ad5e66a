// The weapons of the battle on screen.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class DVWeaponsSystem : public Object {
 public:
  static DVWeaponsSystem* shareInstance();
  static void drop();
};
