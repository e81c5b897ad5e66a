#include "engine/draw/TextLayout.h"

#include "engine/base/Log.h"

namespace engine {

void TextLayout::set(const std::string& text, const TextStyle& style) { NOT_BUILT(); }
void TextLayout::draw(Renderer& renderer, const Transform& world, Color4 color) { NOT_BUILT(); }
Point TextLayout::caret(size_t character) const {
  NOT_BUILT();
  return {};
}
void TextLayout::dropGlyphs() {}

}  // namespace engine
