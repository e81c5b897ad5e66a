/*
 * Keeps one texture; init fails when there is none.
 */
#include "engine/nodes/SpriteBatch.h"

namespace engine {

bool SpriteBatch::init(const std::string& file) {
  texture_ = Pictures::shared().texture(file);
  return texture_ && Node::init();
}

}  // namespace engine
