/*
 * Finds the face that has a character, measures it, and turns glyphs into pictures on shared
 * sheets that later calls use again. font() has to come first, since it alone loads the list of
 * faces, anew when the resource folder has changed. simple() and shaper() then give indices and
 * measures as parts of the font size. picture() looks a glyph up by its key and on a miss lets
 * rasterise() draw the pixels and store() put them on a sheet. A face number indexes names_ and
 * faces_ alike, so both are rebuilt together.
 */
#include "engine/draw/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>

#include <algorithm>
#include <memory>

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Renderer.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr int kSheetSide = 1024;
constexpr int kDropPercent = 70;   // of the rim's width
constexpr size_t kMostFaces = 16;  // a picture's key has four bits for them
constexpr size_t kSheets = 4;      // 16 MB; when they are full, all are filled anew

using OwnGlyph = std::unique_ptr<FT_GlyphRec, decltype(&FT_Done_Glyph)>;

// The pixels of the glyph in the slot, with a round rim of so many 1/64 pixels; null when it cannot be drawn.
OwnGlyph rendered(FT_GlyphSlot slot, int rim) {
  // This copies the slot, so stroking and rendering leave the slot's own outline as it was.
  // rasterise() and paintInside() rely on that to draw one glyph twice, with its rim and without.
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(slot, &glyph) != 0) return {nullptr, FT_Done_Glyph};
  if (FT_Stroker stroker = nullptr; rim > 0 && FT_Stroker_New(slot->library, &stroker) == 0) {
    FT_Stroker_Set(stroker, rim, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // The outside border, filled, is the letter grown by the rim and not a hollow ring. A bitmap
    // glyph has no outline: the call fails and leaves it unchanged.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Stroker_Done(stroker);
  }
  // On success the outline is freed and replaced by the bitmap; on failure glyph is still the
  // outline, which own then releases.
  const bool drawn = FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0;
  OwnGlyph own(glyph, FT_Done_Glyph);
  if (!drawn) own.reset();
  return own;
}

// Which of the heights a row belongs to, so many pixels above the baseline.
size_t heightOf(int above, int size) {
  constexpr int kBelow = 30, kWhole = 120;  // percent of the font size
  // For size 20 the range runs from 6 pixels below the baseline to 18 above, so each of the 8
  // heights has 3 pixels. The baseline gives (0 + 600) * 8 / 2400 = 2; 18 gives 8, which the clamp
  // brings back to 7.
  return static_cast<size_t>(std::clamp((above * 100 + size * kBelow) * Glyphs::kHeights / (size * kWhole), 0,
                                        Glyphs::kHeights - 1));
}

// Paints the white glyph of the slot into its rim, which gets the colour.
void paintInside(FT_GlyphSlot slot, Color rim, Glyphs::Picture& picture, std::vector<uint8_t>& rgba) {
  const OwnGlyph own = rendered(slot, 0);
  if (!own) return;
  const auto* letter = reinterpret_cast<FT_BitmapGlyph>(own.get());
  const FT_Bitmap& bitmap = letter->bitmap;
  const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
  // Both pictures are placed from the glyph's origin, so the differences tell where the letter
  // begins inside the rim's picture. The tops count upwards, hence the swapped order.
  const int left = letter->left - picture.left, top = picture.top - letter->top;
  const int size = std::max<int>(slot->face->size->metrics.y_ppem, 1);
  picture.letterLeft = letter->left;
  // Starting from the opposite edges lets min and max narrow them; a height without pixels keeps
  // its begin at the right edge and its end at the left one.
  picture.rimBegins.fill(picture.left + picture.width);
  picture.letterEnds.fill(picture.left);
  for (size_t i = 0; i < rgba.size(); i += 4) {
    const int column = static_cast<int>(i / 4) % picture.width, row = static_cast<int>(i / 4) / picture.width;
    const int x = column - left, y = row - top;
    const bool inside = x >= 0 && x < width && y >= 0 && y < height;
    const int white = inside ? bitmap.buffer[y * bitmap.pitch + x] : 0;
    const int all = std::max<int>(white, rgba[i + 3]);
    if (all == 0) continue;
    int &begin = picture.rimBegins[heightOf(picture.top - row, size)],
        &end = picture.letterEnds[heightOf(picture.top - row, size)];
    begin = std::min(begin, picture.left + column);
    if (white > 0) end = std::max(end, picture.left + column + 1);
    // White counts by the letter's alpha, the rim's colour by the rest: white 128 of all 255 over
    // a channel of 0 gives 128. The check for 0 above keeps the division valid.
    const auto mixed = [&](uint8_t channel) {
      return static_cast<uint8_t>((white * 255 + (all - white) * channel) / all);
    };
    rgba[i] = mixed(rim.r);
    rgba[i + 1] = mixed(rim.g);
    rgba[i + 2] = mixed(rim.b);
    rgba[i + 3] = static_cast<uint8_t>(all);
  }
}

// Some of the game's faces are bold. Letters of the others are made so too, since they stand beside digits of
// the bold ones.
void makeBold(FT_Face face) {
  constexpr int kGrown = 30;  // this part of the font size
  constexpr int kBold = 600;
  const auto* weights = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
  if (face->style_flags & FT_STYLE_FLAG_BOLD || (weights && weights->usWeightClass >= kBold)) return;
  // In 1/64 pixels: at 30 pixels per em this is 30 * 64 / 30 = 64, one pixel.
  const FT_Pos strength = face->size->metrics.y_ppem * 64 / kGrown;
  FT_Outline_Embolden(&face->glyph->outline, strength);
  // Emboldening grows the outline to the right and upwards; moving it back by half spreads the
  // growth over both sides.
  FT_Outline_Translate(&face->glyph->outline, -strength / 2, -strength / 2);
}

}  // namespace

Glyphs& Glyphs::shared() { return *Singleton<Glyphs>::get(); }

// Does nothing while the packaged directory stays the same. Otherwise all that depends on the old
// faces goes with them: fonts and picture keys hold face numbers, which would now mean other
// faces. References that font() gave out before end here.
void Glyphs::loadList() {
  const Files& files = Files::shared();
  if (folder_ == files.packagedDirectory()) return;
  folder_ = files.packagedDirectory();
  names_ = files.fonts();
  names_.resize(std::min(names_.size(), kMostFaces));
  for (Face& face : faces_) {
    hb_font_destroy(face.shaper);
    if (face.face) FT_Done_Face(face.face);
  }
  faces_.clear();
  fonts_.clear();
  dropPictures();
  for (const std::string& name : names_) faces_.push_back({files.fullPath("fonts/" + name)});
  if (faces_.empty()) warn("no fonts in %s: texts stay invisible", folder_.c_str());
}

// A face is opened when a text first needs it: the Asian ones are large.
FT_Face Glyphs::open(int number) {
  if (number < 0 || static_cast<size_t>(number) >= faces_.size()) return nullptr;
  Face& face = faces_[static_cast<size_t>(number)];
  if (face.opened) return face.face;
  // Set before the attempt, so that an unreadable file is tried and warned about once; later calls
  // get null.
  face.opened = true;
  if (!library_ && FT_Init_FreeType(&library_) != 0) library_ = nullptr;
  if (!library_ || FT_New_Face(library_, face.path.c_str(), 0, &face.face) != 0) {
    face.face = nullptr;
    warn("font %s cannot be read", names_[static_cast<size_t>(number)].c_str());
  }
  return face.face;
}

// A face of fixed bitmaps gets the first of its sizes, whatever is asked for, and rasterise()
// scales the result instead.
bool Glyphs::setSize(Face& face, int size) {
  if (!FT_IS_SCALABLE(face.face)) {
    if (face.face->num_fixed_sizes == 0) return false;
    if (face.size == 0 && FT_Select_Size(face.face, 0) != 0) return false;
    face.size = static_cast<int>(face.face->available_sizes[0].y_ppem);
    return true;
  }
  if (face.size == size) return true;
  face.size = size;
  // At 72 dots per inch a point is a pixel, so the size counts in 1/64 pixels. Width 0 means the
  // same as the height.
  return FT_Set_Char_Size(face.face, 0, size, 72, 72) == 0;
}

// The shaper is made on first use and belongs to faces_ until loadList() destroys it; callers only
// borrow it.
hb_font_t* Glyphs::shaper(int number, float& unit) {
  FT_Face face = open(number);
  if (!face) return nullptr;
  hb_font_t*& shaper = faces_[static_cast<size_t>(number)].shaper;
  if (!shaper) {
    // The shaper reads the font's own tables, so it does not depend on the size that is being drawn.
    hb_face_t* tables = hb_ft_face_create_referenced(face);
    shaper = hb_font_create(tables);
    hb_face_destroy(tables);
  }
  // Measures come in font units: with 1000 to the em, an advance of 500 is 0.5 of the font size.
  unit = 1 / static_cast<float>(hb_face_get_upem(hb_font_get_face(shaper)));
  return shaper;
}

Glyphs::Font& Glyphs::font(const std::string& name) {
  loadList();
  const auto known = fonts_.find(name);
  if (known != fonts_.end()) return known->second;
  Font font;
  for (size_t i = 0; i < faces_.size(); ++i) font.faces.push_back(static_cast<int>(i));
  const auto first = std::find(names_.begin(), names_.end(), name);
  // Moves the named face to the front and keeps the order of the others: with the name at 2, 0 1 2
  // 3 becomes 2 0 1 3. An unknown name leaves the list's order.
  if (first != names_.end())
    std::rotate(font.faces.begin(), font.faces.begin() + (first - names_.begin()),
                font.faces.begin() + (first - names_.begin()) + 1);
  FT_Face face = font.faces.empty() ? nullptr : open(font.faces[0]);
  if (face && FT_IS_SCALABLE(face)) {
    // With 1000 units, height 1200, ascender 800 and descender -200 the line is 1.2 and the ascent
    // (1.2 + 0.6) / 2 = 0.9. Fixed bitmaps keep the defaults.
    const float unit = 1 / static_cast<float>(face->units_per_EM);
    font.lineHeight = static_cast<float>(face->height) * unit;
    // The gap between lines lies half above and half below.
    font.ascent = (font.lineHeight + static_cast<float>(face->ascender + face->descender) * unit) / 2;
  }
  return fonts_.emplace(name, std::move(font)).first->second;
}

const Glyphs::Simple& Glyphs::simple(Font& font, char32_t character) {
  const auto known = font.known.find(character);
  if (known != font.known.end()) return known->second;
  Simple result{font.faces.empty() ? -1 : font.faces[0], 0, 0};  // glyph 0 is the box of an unknown character
  for (const int face : font.faces) {
    FT_Face opened = open(face);
    // Index 0 means that the face lacks the character, so the search goes on and opens the next
    // face.
    if (const unsigned index = opened ? FT_Get_Char_Index(opened, character) : 0) {
      result.face = face;
      result.index = index;
      break;
    }
  }
  float unit = 0;
  if (hb_font_t* shaper = this->shaper(result.face, unit))
    result.advance = static_cast<float>(hb_font_get_glyph_h_advance(shaper, result.index)) * unit;
  // Kept even when no face has the character, so that the search through all of them isn't
  // repeated.
  return font.known.emplace(character, result).first->second;
}

// Fills the sheet in rows from left to right. The next row starts below the highest picture of the
// last: after heights of 30 and 50 it lies 50 lower.
bool Glyphs::Sheet::place(int width, int height, Picture& picture) {
  if (x + width > kSheetSide) {
    x = 0;
    y += rowHeight;
    rowHeight = 0;
  }
  if (y + height > kSheetSide) return false;
  picture.sheet = texture;
  picture.x = x;
  picture.y = y;
  x += width;
  rowHeight = std::max(rowHeight, height);
  return true;
}

void Glyphs::store(Picture& picture, const std::vector<uint8_t>& rgba) {
  // Only the newest sheet is tried; room left on earlier ones stays unused.
  if (sheets_.empty() || !sheets_.back().place(picture.width, picture.height, picture)) {
    if (sheets_.size() == kSheets) {
      Renderer::shared().flush();  // the texts of this frame still use them
      // The picture at hand isn't in pictures_ yet, so it outlives the clearing.
      dropPictures();
    }
    sheets_.push_back({Texture::blank(kSheetSide, kSheetSide, {kSheetSide, kSheetSide})});
    sheets_.back().place(picture.width, picture.height, picture);
  }
  picture.sheet->uploadPart(picture.x, picture.y, picture.width, picture.height, rgba.data());
}

// Draws one glyph into rgba and returns its measures; store() sets the sheet and the place on it.
// Blanks and failures come back with width 0.
Glyphs::Picture Glyphs::rasterise(int number, unsigned index, int size, int shift, int rim, Color rimColor,
                                  std::vector<uint8_t>& rgba) {
  Picture picture;
  FT_Face face = open(number);
  if (!face || !setSize(faces_[static_cast<size_t>(number)], size * 64 / kSizeSteps)) return picture;
  const bool outline = FT_IS_SCALABLE(face);
  // An outline is needed for the bold and the shift, so embedded bitmaps are refused. Without
  // hinting it isn't snapped to whole pixels, which would undo the quarter steps.
  if (FT_Load_Glyph(face, index, outline ? FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP : FT_LOAD_COLOR) != 0)
    return picture;
  if (!outline && rim > 0 && rimColor == kWhite) return picture;  // emoji stand out by themselves
  if (outline) {
    makeBold(face);
    // One step is 16/64 of a pixel. It has to follow the load, which refills the slot, and precede
    // both renderings, so that rim and letter move alike.
    FT_Outline_Translate(&face->glyph->outline, shift * 64 / kShiftSteps, 0);
  }
  const OwnGlyph own = rendered(face->glyph, rim * 64 / kSizeSteps);
  if (!own) return picture;
  const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(own.get());
  const FT_Bitmap& bitmap = drawn->bitmap;
  const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
  if (width == 0 || height == 0) return picture;

  if (bitmap.pixel_mode == FT_PIXEL_MODE_GRAY) {
    // A rim is drawn down by its drop, as the shadow of letters that stand out a little.
    const int drop = (rim * kDropPercent / 100 + kSizeSteps / 2) / kSizeSteps;
    // A rim of 8 steps, two pixels, drops by (5 + 2) / 4 = 1. The clear border adds two pixels
    // each way, and left and top move out by one to match.
    picture = {.width = width + 2,
               .height = height + drop + 2,
               .left = drawn->left - 1,
               .top = drawn->top + 1,
               .letterLeft = drawn->left};
    rgba.assign(static_cast<size_t>(picture.width) * picture.height * 4, 255);
    for (size_t i = 3; i < rgba.size(); i += 4) rgba[i] = 0;
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x)
        for (int down = 0; down <= drop; ++down) {
          // Each pixel also covers the drop rows below it, and the strongest alpha wins, so the
          // shape is stretched without gaps.
          uint8_t& alpha = rgba[(static_cast<size_t>(y + down + 1) * picture.width + x + 1) * 4 + 3];
          alpha = std::max(alpha, bitmap.buffer[y * bitmap.pitch + x]);
        }
    if (rimColor != kWhite) paintInside(face->glyph, rimColor, picture, rgba);
  } else if (bitmap.pixel_mode == FT_PIXEL_MODE_BGRA) {
    // Emoji come in one large size: average what falls on each pixel.
    const float scale =
        static_cast<float>(size) / kSizeSteps / static_cast<float>(face->size->metrics.y_ppem);
    // Size 128 is 32 pixels; from bitmaps of 128 pixels per em the scale is 0.25, and 136 columns
    // become 34. At least 1 keeps the divisions below valid.
    const int newWidth = std::max(1, static_cast<int>(static_cast<float>(width) * scale)),
              newHeight = std::max(1, static_cast<int>(static_cast<float>(height) * scale));
    picture = {.width = newWidth + 2,
               .height = newHeight + 2,
               .left = static_cast<int>(static_cast<float>(drawn->left) * scale) - 1,
               .top = static_cast<int>(static_cast<float>(drawn->top) * scale) + 1,
               .colored = true};
    rgba.assign(static_cast<size_t>(picture.width) * picture.height * 4, 0);
    for (int y = 0; y < newHeight; ++y) {
      for (int x = 0; x < newWidth; ++x) {
        // The source columns that fall on this pixel: from 10 columns to 4, pixel 1 takes 2, 3 and
        // 4. When enlarging, the maximum still leaves one.
        const int left = x * width / newWidth, right = std::max(left + 1, (x + 1) * width / newWidth);
        const int top = y * height / newHeight, bottom = std::max(top + 1, (y + 1) * height / newHeight);
        unsigned sum[4] = {};
        for (int row = top; row < bottom; ++row)
          for (int column = left; column < right; ++column)
            for (int c = 0; c < 4; ++c) sum[c] += bitmap.buffer[row * bitmap.pitch + column * 4 + c];
        uint8_t* pixel = &rgba[(static_cast<size_t>(y + 1) * picture.width + x + 1) * 4];
        if (sum[3] == 0) continue;
        // The source is BGRA with colours multiplied by alpha. Index 2 - c swaps red and blue, and
        // dividing by the alpha gives straight colour: 64 at alpha 128 becomes 127.
        for (int c = 0; c < 3; ++c)
          pixel[c] = static_cast<uint8_t>(std::min(255u, sum[2 - c] * 255 / sum[3]));
        pixel[3] = static_cast<uint8_t>(sum[3] / static_cast<unsigned>((bottom - top) * (right - left)));
      }
    }
  }
  return picture;
}

const Glyphs::Picture& Glyphs::picture(int face, unsigned index, int size, int shift, int rim,
                                       Color rimColor) {
  const uint64_t color = static_cast<uint64_t>(rimColor.r) << 16 | rimColor.g << 8 | rimColor.b;
  // From the lowest bit: 4 for the shift, 10 for the size, 6 for the rim, 16 for the index, 4 for
  // the face, 24 for the colour. The largest size, 200 pixels, is 800 steps and fits below 1024. A
  // value too wide for its bits would run into its neighbour and fetch a wrong picture.
  const uint64_t key = color << 40 | static_cast<uint64_t>(face) << 36 | static_cast<uint64_t>(index) << 20 |
                       static_cast<uint64_t>(rim) << 14 | static_cast<uint64_t>(size) << 4 |
                       static_cast<uint64_t>(shift);
  const auto known = pictures_.find(key);
  if (known != pictures_.end()) return known->second;
  std::vector<uint8_t> rgba;
  Picture fresh = rasterise(face, index, size, shift, rim, rimColor, rgba);
  if (fresh.width > 0) store(fresh, rgba);
  // Blanks are kept too, so they aren't tried again. This must follow store(), which may clear the
  // map.
  return pictures_.emplace(key, fresh).first->second;
}

// Pictures point to the sheets without owning them, so both go together.
void Glyphs::dropPictures() {
  pictures_.clear();
  sheets_.clear();
}

}  // namespace engine
