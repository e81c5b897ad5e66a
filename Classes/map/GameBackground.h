// The touch layer under a map: holds the map layer and hands every finger to the body that is shown.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class GameBackground : public Layer {
 public:
  CREATE(GameBackground)
  bool init() override;

  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void touchCancelled(Touch* touch) override;
};
