// A texture that is drawn into. `begin`, draw with the renderer, `end`; the picture stands upright. Targets
// may be begun inside one another. A lost context leaves it transparent.
#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

class RenderTarget : public Object {
 public:
  static RenderTarget* create(Size size);  // in points, at the screen's density

  void begin(Color4 clear = {0, 0, 0, 0});
  void end();
  Texture* texture() const { return texture_; }

 private:
  RefPtr<Texture> texture_;
};

}  // namespace engine
