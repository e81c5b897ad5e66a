// A layer filled with one colour.
#pragma once

#include "engine/scene/Node.h"

namespace engine {

class ColorLayer : public Layer {
 public:
  CREATE(ColorLayer)
  using Layer::init;
  bool init(Color4 color);  // as large as the window
  bool init(Color4 color, Size size);
  void draw(Renderer& renderer, const Transform& world) override;
};

}  // namespace engine
