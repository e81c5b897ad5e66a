// Draws a part of a picture into a box of another size: 9-slices and progress bars are made of these.
#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

// `part` is in points from the lower left of the picture's full size: the frame may lie trimmed and turned in
// its sheet.
void drawFramePart(Renderer& renderer, const Frame& frame, const Rect& part, const Rect& target,
                   const Transform& world, Color4 color, Blend blend = Blend::Normal,
                   Shader shader = Shader::Plain);

}  // namespace engine
