// The faces that texts are drawn with, looked up in the order of fallback, and their rasterised glyphs in
// shared sheets. For TextLayout.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/Texture.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_font_t;

namespace engine {

// A face goes by its number in the resource folder's list, a glyph by its index in the face.
class Glyphs {
 public:
  static Glyphs& shared();

  // A character without shaping: the first face that has it. Measures are parts of the font size.
  struct Simple {
    int face;
    unsigned index;
    float advance;
  };
  struct Font {
    std::vector<int> faces;  // in the order in which they are asked for a character
    float ascent = 0.9f, lineHeight = 1.15f;
    std::unordered_map<char32_t, Simple> known;
  };
  // Asks the face of that file name first, then the others in the order of the resource folder's list.
  Font& font(const std::string& name);
  const Simple& simple(Font& font, char32_t character);

  // For shaping; `unit` is the part of the font size that its measures count in. Null when it can't be read.
  hb_font_t* shaper(int number, float& unit);

  // A rasterised glyph: a part of a sheet in pixels, with a clear border of one pixel, and where its upper
  // left corner lies from the glyph's origin. Valid until the next call.
  static constexpr int kHeights = 8;  // a line is divided into, to see where neighbours touch
  struct Picture {
    Texture* sheet = nullptr;  // null for blanks
    int x = 0, y = 0, width = 0, height = 0, left = 0, top = 0;
    int letterLeft = 0;  // the glyph without its rim
    // From the lowest to the highest: where the rim begins, and where the glyph without it ends.
    std::array<int, kHeights> rimBegins{}, letterEnds{};
    bool colored = false;
  };
  static constexpr int kSizeSteps = 4, kShiftSteps = 4;  // so many steps make a pixel
  // `size`, the `shift` to the right and the `rim` by which the glyph grows all round count in these steps.
  // The glyph is white; a white rim is one shape with it, and any other colour is painted around it.
  const Picture& picture(int face, unsigned index, int size, int shift, int rim, Color rimColor = kWhite);
  static constexpr int kWidestRim = 63;
  static constexpr float kLargest = 200;  // pixels; beyond it pictures are stretched

  void dropPictures();

 private:
  struct Face {
    std::string path;
    FT_FaceRec_* face = nullptr;
    hb_font_t* shaper = nullptr;
    bool opened = false;
    int size = 0;  // current, in 1/64 pixels
  };
  struct Sheet {
    RefPtr<Texture> texture;
    int x = 0, y = 0, rowHeight = 0;
    bool place(int width, int height, Picture& picture);
  };

  void loadList();
  FT_FaceRec_* open(int number);
  bool setSize(Face& face, int size);  // in 1/64 pixels
  Picture rasterise(int number, unsigned index, int size, int shift, int rim, Color rimColor,
                    std::vector<uint8_t>& rgba);
  void store(Picture& picture, const std::vector<uint8_t>& rgba);

  FT_LibraryRec_* library_ = nullptr;
  std::string folder_ = "-";  // where the faces come from
  std::vector<std::string> names_;
  std::vector<Face> faces_;
  std::unordered_map<std::string, Font> fonts_;
  std::unordered_map<uint64_t, Picture> pictures_;
  std::vector<Sheet> sheets_;
};

}  // namespace engine
