// Draws a part of a picture into a box of another size: 9-slices and progress bars are made of these.
#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

struct FrameLook {
  Color4 color;
  Blend blend = Blend::Normal;
  Shader shader = Shader::Plain;
  bool mirroredX = false, mirroredY = false;
};

// `part`: points from the picture's top left; `target`: the box it fills, in the space of `world`.
void drawFramePart(Renderer& renderer, const Frame& frame, const Rect& part, const Rect& target,
                   const Transform& world, const FrameLook& look);

}  // namespace engine
