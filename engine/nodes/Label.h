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
  // A rim around the letters, for texts over pictures; in the label's own points, 0 = none. Takes no room.
  void setOutline(float width, Color color = kBlack) {
    outline_ = width;
    outlineColor_ = color;
  }
  float outline() const { return outline_; }
  int lines() const { return layout_.lines(); }
  Rect letters() const { return layout_.letters(); }  // the part of the content box that they take
  // Scales the label to a share of the size that it is meant to have, so that it fits its place.
  void shrink(float share) {
    setScale(scaleX() * share / shrunk_, scaleY() * share / shrunk_);
    shrunk_ = share;
  }
  float shrunk() const { return shrunk_; }
  // Where the lower end of a caret before the character stands, in the label's own space.
  Point caret(size_t character) const { return layout_.caret(character); }

  void draw(Renderer& renderer, const Transform& world) override;

 private:
  void layOut();
  std::string text_;
  TextStyle style_;
  TextLayout layout_;
  float shrunk_ = 1;
  float outline_ = 0;
  Color outlineColor_;
};

}  // namespace engine
