#include "engine/nodes/FramePart.h"

namespace engine {

void drawFramePart(Renderer& renderer, const Frame& frame, const Rect& part, const Rect& target,
                   const Transform& world, const FrameLook& look) {
  if (part.empty() || target.empty()) return;
  // The atlas cut the empty border off: only what is left of it can be drawn.
  const Rect kept{frame.offset.x, frame.size.height - frame.offset.y - frame.rect.height, frame.rect.width,
                  frame.rect.height};
  const Rect cut = part.intersection(kept);
  if (cut.empty()) return;

  Frame piece;
  piece.texture = frame.texture;
  piece.turned = frame.turned;
  piece.size = part.size();
  piece.offset = {cut.x - part.x, part.top() - cut.top()};
  const Point inside = cut.origin() - kept.origin();
  piece.rect = frame.turned ? Rect{frame.rect.x + kept.height - inside.y - cut.height,
                                   frame.rect.y + inside.x, cut.width, cut.height}
                            : Rect{frame.rect.x + inside.x, frame.rect.y + inside.y, cut.width, cut.height};

  const Transform place{target.width / part.width, 0, 0, target.height / part.height, target.x, target.y};
  renderer.drawFrame(piece, world * place, look.color, look.blend, look.shader, look.mirroredX,
                     look.mirroredY);
}

}  // namespace engine
