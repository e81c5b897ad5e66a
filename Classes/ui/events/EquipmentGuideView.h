// The guide to equipment: an overlay that leads through buying, wearing and strengthening a piece.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class EquipmentGuideView : public Layer {
 public:
  static EquipmentGuideView* create();
};
