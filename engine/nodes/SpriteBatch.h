// Holds many sprites of one texture; grows as needed. The renderer batches anyway: this is a plain home for
// them.
#pragma once

#include "engine/nodes/Sprite.h"

namespace engine {

class SpriteBatch : public Node {
 public:
  CREATE(SpriteBatch)
  using Node::init;
  bool init(const std::string& file);
  Texture* texture() const { return texture_; }

 private:
  RefPtr<Texture> texture_;
};

}  // namespace engine
