// Gives the commanders the experience of a battle, and shows it over the report.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVCommanderGetXP : public Layer {
 public:
  static DVCommanderGetXP* cteate(int xp);
};
