// The spinning mark in the middle of the screen while an answer of the server is awaited. Takes no touches.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class ActivityIndicatorView : public Layer {
 public:
  CREATE(ActivityIndicatorView)
  bool init() override;
};
