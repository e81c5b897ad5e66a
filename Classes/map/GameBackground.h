// The touch layer under a map: hands every finger to the body that is shown.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class GameBackground : public Layer {
 public:
  static GameBackground* create();
};
