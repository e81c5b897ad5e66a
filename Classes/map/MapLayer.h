// The map of a body: background, grid outline, pan and zoom.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class MapLayer : public Layer {
 public:
  void mapFarIn();
  void setIsEnableScroll(bool enabled);
  void loadBg(int mapId);
};
