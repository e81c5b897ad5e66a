// The panel at the bottom of the war map: the base that is selected.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class AllianceBattleDownInfoUI : public Layer {
 public:
  CREATE(AllianceBattleDownInfoUI)
};
