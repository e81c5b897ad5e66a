// The command centre, where heroes lead as commanders.
#pragma once

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Prelude.h"

class DVCommandCenter : public DVBuilding {
 public:
  void resetCommanderIcons();
};
