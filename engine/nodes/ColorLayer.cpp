/*
 * Splits the given colour into the node's colour and opacity, and fills the content box with
 * shownColor() at each draw.
 */
#include "engine/nodes/ColorLayer.h"

#include "engine/draw/Renderer.h"

namespace engine {

bool ColorLayer::init(Color4 color) {
  if (!Layer::init()) return false;
  setColor({color.r, color.g, color.b});
  setOpacity(color.a);
  return true;
}

bool ColorLayer::init(Color4 color, Size size) {
  // Comes first, as it leaves the layer window-sized.
  if (!init(color)) return false;
  setContentSize(size);
  return true;
}

void ColorLayer::draw(Renderer& renderer, const Transform& world) {
  renderer.drawRect({0, 0, width(), height()}, world, shownColor());
}

}  // namespace engine
