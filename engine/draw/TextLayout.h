// Text laid out in a box: shaped (joined Arabic, right to left), wrapped by words and CJK characters, with
// faces looked up in the order of fallback; glyphs drawn at their size on the screen, kept in shared atlases.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Renderer.h"

namespace engine {

enum class Align { Left, Center, Right };
enum class VAlign { Top, Center, Bottom };

struct TextStyle {
  std::string font = "Arial.ttf";
  float size = 24;  // points
  Size box{};       // 0 = free
  Align align = Align::Center;
  VAlign vertical = VAlign::Top;
  bool operator==(const TextStyle&) const = default;
};

class TextLayout {
 public:
  void set(const std::string& text, const TextStyle& style);
  Size size() const { return size_; }  // right at once: the box, or what the text takes
  int lines() const { return lines_; }
  // `world` places the lower-left corner of size().
  void draw(Renderer& renderer, const Transform& world, Color4 color);
  Point caret(size_t character) const;  // left end of a character, baseline's lower edge

  static void dropGlyphs();  // after a lost context

 private:
  struct Glyph {
    unsigned index;
    int face;
    Point origin;  // on the baseline, in points
    size_t character;
  };
  std::string text_;
  TextStyle style_;
  Size size_;
  int lines_ = 0;
  std::vector<Glyph> glyphs_;
};

}  // namespace engine
