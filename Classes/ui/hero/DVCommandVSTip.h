// Both sides' commanders, side by side on the battle HUD.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class DVCommandVSTip : public Sprite {
 public:
  static DVCommandVSTip* create();

 private:
  void addSide(bool own);
};
