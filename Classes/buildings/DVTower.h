// A defence tower.
#pragma once

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Prelude.h"

// Adds resetCommanderInfo to DVBuilding and overrides nothing of it.
class DVTower : public DVBuilding {
 public:
  void resetCommanderInfo();
};
