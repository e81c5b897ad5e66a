// A text in a TrueType face. Anchor in the middle; the content size is right at once.
#pragma once

#include "engine/draw/TextLayout.h"
#include "engine/scene/Node.h"

namespace engine {

class Label : public Node {
 public:
  CREATE(Label)
  Label() { setAnchor(0.5f, 0.5f); }
  bool init() override { return init("", TextStyle{}); }
  bool init(const std::string& text, const TextStyle& style);
  bool init(const std::string& text, float size) { return init(text, TextStyle{.size = size}); }

  virtual void setText(const std::string& text);
  const std::string& text() const { return text_; }
  void setStyle(const TextStyle& style);
  const TextStyle& style() const { return style_; }
  void setBox(Size box);  // width to wrap at, height to align in; 0 = free
  int lines() const { return layout_.lines(); }
  // Lower end of the place before a character, in the label's own space.
  Point caret(size_t character) const { return layout_.caret(character); }

  void draw(Renderer& renderer, const Transform& world) override;

 private:
  void layOut();
  std::string text_;
  TextStyle style_;
  TextLayout layout_;
};

}  // namespace engine
