// Hall of the near-range ("h1") or far-range ("h2") heroes; holds the hero who stands guard.
#pragma once

#include <string>

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Prelude.h"

class DVFarmer;

class DVHeroHall : public DVBuilding {
 public:
  PROPERTY(std::string, HeroId, "")
  PROPERTY(int, HeroSt, 0)
  DVFarmer* getnode() const;
};
