// The busy mark in the middle of the window while a request is under way. Takes no touches.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class ActivityIndicatorView : public Layer {
 public:
  CREATE(ActivityIndicatorView)
  bool init() override;
};
