/*
 * Passes text and style through layOut(), which also takes the content size from the result, so
 * draw() finds a finished layout. The setters return early on equal values, because each change
 * lays out the whole text anew.
 */
#include "engine/nodes/Label.h"

namespace engine {

bool Label::init(const std::string& text, const TextStyle& style) {
  if (!Node::init()) return false;
  text_ = text;
  style_ = style;
  layOut();
  return true;
}

void Label::setText(const std::string& text) {
  if (text == text_) return;
  text_ = text;
  layOut();
}

void Label::setStyle(const TextStyle& style) {
  if (style == style_) return;
  style_ = style;
  layOut();
}

void Label::setBox(Size box) {
  TextStyle style = style_;
  style.box = box;
  setStyle(style);
}

void Label::layOut() {
  layout_.set(text_, style_);
  setContentSize(layout_.size());
}

void Label::draw(Renderer& renderer, const Transform& world) {
  layout_.draw(renderer, world, shownColor(), outline_, outlineColor_);
}

}  // namespace engine
