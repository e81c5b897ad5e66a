// The gifts of a player's first days: a page of the message centre.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVNewDailyAwardNode : public Layer {
 public:
  static DVNewDailyAwardNode* create();
};
