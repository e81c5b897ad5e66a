// A texture that is drawn into. `begin`, draw with the renderer, `end`; the picture stands upright.
#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

class RenderTarget : public Object {
 public:
  static RenderTarget* create(Size size);  // in points, at the screen's density
  ~RenderTarget() override;

  void begin(Color4 clear = {0, 0, 0, 0});
  void end();
  Texture* texture() const { return texture_; }

 private:
  RefPtr<Texture> texture_;
  unsigned framebuffer_ = 0;
};

}  // namespace engine
