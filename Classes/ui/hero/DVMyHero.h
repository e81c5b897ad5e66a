// The list of the player's heroes in the hero hall.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVMyHero : public Node {
 public:
  void refreshAfterHeroesInfoChanged();
};
