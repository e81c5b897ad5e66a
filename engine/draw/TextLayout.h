// Text laid out in a box: shaped (joined Arabic, right to left), wrapped by words and CJK characters, with
// faces looked up in the order of fallback; glyphs drawn at their size on the screen, kept in shared sheets.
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
  Rect letters() const;                // the part of it that the letters take
  int lines() const { return static_cast<int>(lines_.size()); }
  float lineHeight() const { return lineHeight_; }
  // `world` places the lower-left corner of size().
  void draw(Renderer& renderer, const Transform& world, Color4 color, float outline = 0,
            Color outlineColor = kBlack);
  // Where the caret stands before a character (or behind the last), on the lower edge of its line.
  Point caret(size_t character) const;

  static void dropGlyphs();  // after a lost context

 private:
  struct Glyph {
    int face;
    unsigned index;
    Point origin;  // on the baseline
    float advance;
    size_t character;
    bool leftwards;
  };
  struct Line {
    size_t character;  // the first
    Point start;       // lower left corner of its text
  };
  struct Builder;
  struct Pen;
  void drawGlyphs(Renderer& renderer, const Transform& world, const Pen& pen) const;
  bool reaches(Size shown, const Transform& world) const;

  std::string text_;
  TextStyle style_;
  Size size_;
  float lineHeight_ = 0;
  float drawnSize_ = 0;  // pixels, the last time
  std::vector<Glyph> glyphs_;
  std::vector<Line> lines_;
};

}  // namespace engine
