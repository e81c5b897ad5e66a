/*
 * Cuts a frame down to one part and draws it stretched into the target. The cut is made in the
 * upright picture, then carried over to the sheet, where a turned frame has its axes swapped.
 */
#include "engine/nodes/FramePart.h"

namespace engine {

void drawFramePart(Renderer& renderer, const Frame& frame, const Rect& part, const Rect& target,
                   const Transform& world, Color4 color, Blend blend, Shader shader) {
  const Rect kept{frame.offset.x, frame.offset.y, frame.rect.width, frame.rect.height};
  const Rect cut = part.intersection(kept);
  if (cut.empty() || target.empty()) return;

  Frame piece;
  piece.texture = frame.texture;
  piece.turned = frame.turned;
  piece.size = part.size();
  // Keeps the trimmed margin: a part from x 0 whose kept pixels start at 3 gets offset 3.
  piece.offset = cut.origin() - part.origin();
  const float left = cut.x - kept.x, below = cut.y - kept.y, above = kept.top() - cut.top();
  piece.rect = {frame.rect.x + (frame.turned ? below : left), frame.rect.y + (frame.turned ? left : above),
                cut.width, cut.height};

  const Transform place{target.width / part.width, 0, 0, target.height / part.height, target.x, target.y};
  renderer.drawFrame(piece, world * place, color, blend, shader);
}

}  // namespace engine
