/*
 * Makes a blank texture for a size in points and lets the renderer direct its drawing there
 * between `begin` and `end`.
 */
#include "engine/draw/RenderTarget.h"

#include <cmath>

#include "engine/base/Log.h"

namespace engine {

RenderTarget* RenderTarget::create(Size size) {
  if (!CHECK_THAT(size.width > 0 && size.height > 0)) return nullptr;
  const Size density = Renderer::shared().pixelsPerPoint();
  RenderTarget* target = ReleasePool::add(new RenderTarget);
  // A product just above a whole number gains no extra pixel: 200.001 gives 200, 200.3 gives 201.
  target->texture_ = Texture::blank(static_cast<int>(std::ceil(size.width * density.width - 0.01f)),
                                    static_cast<int>(std::ceil(size.height * density.height - 0.01f)), size);
  return target;
}

void RenderTarget::begin(Color4 clear) { Renderer::shared().beginTarget(texture_, clear); }
void RenderTarget::end() { Renderer::shared().endTarget(); }

}  // namespace engine
