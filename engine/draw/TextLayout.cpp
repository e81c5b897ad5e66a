/*
 * Turns UTF-8 text into placed glyphs and draws them as quads through the renderer. `set` splits
 * the text into paragraphs; a Builder makes lines of each, with glyphs placed from the line's own
 * start, and at the end `align` moves them all into the box. Simple scripts take one glyph a
 * character, others go through FriBidi for direction and HarfBuzz for shaping. `draw` picks a
 * pixel size to suit the transform and fetches glyph pictures of that size. All layouts share one
 * scratch memory in `set`, so two calls must not run at the same time.
 */
#include "engine/draw/TextLayout.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/draw/Glyphs.h"

namespace engine {

namespace {

// Both ends belong to the range.
struct Range {
  char32_t first, last;
};

template <size_t N>
bool among(const Range (&ranges)[N], char32_t c) {
  return std::any_of(std::begin(ranges), std::end(ranges),
                     [c](Range r) { return c >= r.first && c <= r.last; });
}

// Scripts in which a character is a glyph, whatever stands beside it. All others are shaped.
constexpr Range kSimple[] = {{0, 0x2FF},        {0x370, 0x482},     {0x48A, 0x58F},     {0x4E00, 0x9FFF},
                             {0xAC00, 0xD7A3},  {0x3000, 0x3029},   {0x3030, 0x3098},   {0x309B, 0x4DFF},
                             {0xFF00, 0xFFEF},  {0x1E00, 0x1FFF},   {0x200B, 0x200B},   {0x2010, 0x2027},
                             {0x202F, 0x205E},  {0x20A0, 0x20CF},   {0x2100, 0x2FFF},   {0xF900, 0xFAFF},
                             {0xFE30, 0xFE4F},  {0x1F000, 0x1F1E5}, {0x1F200, 0x1F3FA}, {0x1F400, 0x1FAFF},
                             {0x20000, 0x3FFFF}};

// A line may end before and behind these without a space.
constexpr Range kBreakable[] = {{0x2E80, 0x2FFF}, {0x3000, 0x9FFF},   {0xF900, 0xFAFF},  {0xFE30, 0xFE4F},
                                {0xFF00, 0xFFEF}, {0x1F000, 0x1FAFF}, {0x20000, 0x3FFFF}};

// `mayBreak` looks up the character behind a possible break in this list and the one before it in
// `kNeverLast`.
constexpr std::u32string_view kNeverFirst =
    U"!%),.:;?]}°’”›»…‥‼⁇⁈⁉、。〃々〉》」』】〕〗〙〛〜゛゜ゝゞ・ーヽヾ"
    U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ！％），．：；？］｝～｡｣､･،؛؟";
constexpr std::u32string_view kNeverLast = U"([{“‘‹«〈《「『【〔〖〘〚（［｛｢＄￥";

bool isSpace(char32_t c) { return c == ' ' || c == 0x3000 || c == 0x200B; }

bool mayBreak(char32_t before, char32_t after) {
  // No line begins with a space: the break falls behind the last one of a row, and `paragraph`
  // then cuts the spaces off the line's end.
  if (isSpace(after) || kNeverFirst.find(after) != std::u32string_view::npos) return false;
  if (isSpace(before)) return true;
  // Keeps words of Latin, Arabic and other scripts below this mark whole, and spares them the
  // searches.
  if (before < 0x2E80 && after < 0x2E80) return false;
  // It is enough that one of the two is breakable, so a line may end between a Latin word and a
  // Chinese character. Hangul is not in the list: between two of its letters only a space lets a
  // line end.
  return kNeverLast.find(before) == std::u32string_view::npos &&
         (among(kBreakable, before) || among(kBreakable, after));
}

// A simple line makes no glyph for these. `measure` gives them the width 0 and not -1, so a line
// may still end at them.
bool isInvisible(char32_t c) { return c == 0x200B || c == 0xAD; }

// More than anybody reads at one place. A text from outside may have megabytes, each letter of which takes
// time and memory here.
constexpr size_t kMostCharacters = 5000;
// UTF-8 needs no more than this for a character, so a text of up to 5000 characters fits into the
// 20000 bytes that `set` keeps and is never cut by them.
constexpr size_t kMostBytesOfCharacter = 4;

// Control characters would show as boxes.
char32_t shown(char32_t c) { return c == '\t' ? U' ' : (c < 0x20 && c != '\n') || c == 0x7F ? 0x200B : c; }

}  // namespace

// Lays out paragraph by paragraph.
struct TextLayout::Builder {
  // Characters of one direction and one face.
  struct Run {
    // Places in the paragraph; `end` is one past the last.
    size_t first, end;
    // Even levels run left to right, odd ones right to left.
    FriBidiLevel level;
  };
  // Kept between texts for its memory.
  struct Scratch {
    std::vector<float> widths;  // of the paragraph's characters; -1 for those that belong to the one before
    std::vector<FriBidiCharType> types;
    std::vector<FriBidiLevel> levels;
    std::vector<int> faces;
    std::vector<Run> runs;
    hb_buffer_t* buffer = hb_buffer_create();
  };

  TextLayout& layout;
  Glyphs& glyphs;
  Glyphs::Font& font;
  Scratch& scratch;
  // Grows and shrinks together with `layout.lines_`, as `align` reads both with the same index.
  std::vector<float> lineWidths{};
  std::u32string_view text{};  // the paragraph, and where it starts
  // Added to each place in the paragraph, so that lines and glyphs refer to characters of the
  // whole text.
  size_t start = 0;
  // Chosen for each paragraph: one character outside the simple scripts sends all of it through
  // HarfBuzz.
  bool shaped = false;

  void paragraph(std::u32string_view characters, size_t at);
  void prepareShaping();
  void measure();
  size_t lineEnd(size_t from) const;
  void line(size_t from, size_t end);
  float simpleLine(size_t from, size_t end);
  float shapedLine(size_t from, size_t end);
  float shapeRun(const Run& run, float x);
  void align();
};

void TextLayout::Builder::line(size_t from, size_t end) {
  // The line's place on the screen stays empty until `align` knows the widths and the number of
  // all lines.
  layout.lines_.push_back({start + from, {}});
  lineWidths.push_back(shaped ? shapedLine(from, end) : simpleLine(from, end));
}

float TextLayout::Builder::simpleLine(size_t from, size_t end) {
  const float size = layout.style_.size;
  float x = 0;
  for (size_t i = from; i < end; ++i) {
    if (isInvisible(text[i])) continue;
    const Glyphs::Simple& glyph = glyphs.simple(font, text[i]);
    layout.glyphs_.push_back({glyph.face, glyph.index, {x, 0}, glyph.advance * size, start + i, false});
    // An advance is a share of the font size: 0.5 at size 20 moves x on by 10.
    x += glyph.advance * size;
  }
  return x;
}

void TextLayout::Builder::prepareShaping() {
  const auto* characters = reinterpret_cast<const FriBidiChar*>(text.data());
  const auto count = static_cast<FriBidiStrIndex>(text.size());
  scratch.types.resize(text.size());
  scratch.levels.resize(text.size());
  scratch.faces.resize(text.size());
  // Gives each character its direction class. The loop below changes some of them, so it has to
  // stand before the levels are computed.
  fribidi_get_bidi_types(characters, count, scratch.types.data());
  // A number's sign stays before it, also behind Arabic letters.
  const auto isDigit = [&](size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
  for (size_t i = 0; i < text.size(); ++i)
    if ((text[i] == '+' || text[i] == '-') && isDigit(i + 1)) scratch.types[i] = FRIBIDI_TYPE_EN;
  FriBidiParType direction = FRIBIDI_PAR_ON;  // that of the first letter
  // On failure FriBidi returns 0; the paragraph then runs left to right throughout.
  if (fribidi_get_par_embedding_levels_ex(scratch.types.data(), nullptr, count, &direction,
                                          scratch.levels.data()) == 0)
    std::fill(scratch.levels.begin(), scratch.levels.end(), FriBidiLevel{0});
  for (size_t i = 0; i < text.size(); ++i) {
    // Marks, joiners and skin tones stay in the face of what they follow, and so do spaces between Arabic
    // words.
    const bool follows =
        i > 0 && (scratch.types[i] == FRIBIDI_TYPE_NSM || scratch.types[i] == FRIBIDI_TYPE_BN ||
                  (text[i] >= 0x1F3FB && text[i] <= 0x1F3FF) ||
                  (text[i] == ' ' && FRIBIDI_IS_RTL(scratch.types[i - 1])));
    // Takes over the face just noted for the character before, so a row of marks all ends up in
    // the face of its letter. In another face a mark would begin a run of its own and be shaped
    // apart from the letter.
    scratch.faces[i] = follows ? scratch.faces[i - 1] : glyphs.simple(font, text[i]).face;
  }
}

float TextLayout::Builder::shapedLine(size_t from, size_t end) {
  std::vector<Run>& runs = scratch.runs;
  runs.clear();
  FriBidiLevel highest = 0;
  for (size_t i = from; i < end; ++i) {
    // A run ends where the level or the face changes, since HarfBuzz shapes with one font and one
    // direction at a time.
    if (i == from || scratch.levels[i] != scratch.levels[i - 1] || scratch.faces[i] != scratch.faces[i - 1])
      runs.push_back({i, i, scratch.levels[i]});
    runs.back().end = i + 1;
    highest = std::max(highest, scratch.levels[i]);
  }
  // From reading order to that on the screen: what is nested deepest is turned round first.
  for (FriBidiLevel level = highest; level > 0; --level) {
    // Turns round each unbroken row of runs at this level or deeper. Runs A, B, C, D with levels
    // 0, 1, 2, 1: at level 2 only C is turned, at level 1 the row B, C, D, which gives A, D, C, B.
    // Only whole runs move here; within a run from right to left HarfBuzz already puts out the
    // glyphs in screen order.
    for (auto first = runs.begin(); first != runs.end();) {
      const auto inside = [level](const Run& run) { return run.level >= level; };
      first = std::find_if(first, runs.end(), inside);
      const auto last = std::find_if_not(first, runs.end(), inside);
      std::reverse(first, last);
      first = last;
    }
  }
  float x = 0;
  // Each run starts where the one to its left has ended.
  for (const Run& run : runs) x = shapeRun(run, x);
  return x;
}

float TextLayout::Builder::shapeRun(const Run& run, float x) {
  const int face = scratch.faces[run.first];
  float unit = 0;
  hb_font_t* shaper = glyphs.shaper(face, unit);
  // Without a shaper the run gets no glyphs and takes up no room.
  if (!shaper) return x;
  unit *= layout.style_.size;
  hb_buffer_t* buffer = scratch.buffer;
  hb_buffer_clear_contents(buffer);
  // HarfBuzz gets the whole paragraph but shapes only the run. It can thus see the neighbours, on
  // which the joined forms of letters at the run's ends depend.
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), static_cast<int>(text.size()),
                      static_cast<unsigned>(run.first), static_cast<int>(run.end - run.first));
  // Has to be set before the guess, which fills in only what is still open, here script and
  // language.
  hb_buffer_set_direction(buffer, run.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(shaper, buffer, nullptr, 0);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; ++i) {
    const Point origin{x + static_cast<float>(places[i].x_offset) * unit,
                       static_cast<float>(places[i].y_offset) * unit};
    const float advance = static_cast<float>(places[i].x_advance) * unit;
    // `cluster` is the place in the paragraph of the first character that the glyph stands for.
    // Several glyphs may share one, and the later characters of a ligature have none of their own.
    layout.glyphs_.push_back(
        {face, infos[i].codepoint, origin, advance, start + infos[i].cluster, run.level % 2 != 0});
    x += advance;
  }
  return x;
}

// Width of every character, from the one line that the whole paragraph has just made.
void TextLayout::Builder::measure() {
  // In shaped text a character without a glyph keeps -1 and cannot begin a line. In simple text it
  // is one of the invisible ones and has the width 0.
  scratch.widths.assign(text.size(), shaped ? -1 : 0);
  // The paragraph's glyphs are the last ones in the list, so the walk goes backwards and stops at
  // the first glyph of an earlier paragraph.
  for (size_t i = layout.glyphs_.size(); i-- > 0 && layout.glyphs_[i].character >= start;) {
    float& width = scratch.widths[layout.glyphs_[i].character - start];
    // Lifts -1 to 0 first and then adds, since a character may have several glyphs.
    width = std::max(width, 0.f) + layout.glyphs_[i].advance;
  }
}

size_t TextLayout::Builder::lineEnd(size_t from) const {
  // A little more than the box, so that rounding in the sum does not wrap a text that just fits.
  const float room = layout.style_.box.width + 0.01f;
  float x = 0;
  size_t lastBreak = from, lastWhole = from;  // between words; between characters
  for (size_t i = from; i < text.size(); ++i) {
    if (i > from && scratch.widths[i] >= 0) {
      lastWhole = i;
      if (mayBreak(text[i - 1], text[i])) lastBreak = i;
    }
    x += std::max(scratch.widths[i], 0.f);
    // Spaces may stick out, as they are cut off later. With no break between words the line ends
    // within one, but it holds at least one character, or `paragraph` would never finish. With 10
    // a character and a box of 35, "ab cd" passes the limit at "c", and the line ends at 3, before
    // it.
    if (x > room && !isSpace(text[i]) && lastWhole > from) return lastBreak > from ? lastBreak : lastWhole;
  }
  return text.size();
}

void TextLayout::Builder::paragraph(std::u32string_view characters, size_t at) {
  text = characters;
  start = at;
  shaped = !std::all_of(text.begin(), text.end(), [](char32_t c) { return c < 0x300 || among(kSimple, c); });
  if (shaped) prepareShaping();
  const size_t before = layout.glyphs_.size();
  // The whole paragraph is tried as one line first. For most short texts that is the result;
  // otherwise this line serves only to measure the characters.
  line(0, text.size());
  // Without a box width nothing wraps. An empty paragraph leaves here too and keeps its one empty
  // line.
  if (!(layout.style_.box.width > 0) || lineWidths.back() <= layout.style_.box.width) return;

  measure();
  // Takes back the trial line in all three lists before the real ones are made. They are shaped
  // anew, because order and joined letters depend on where a line ends.
  layout.glyphs_.resize(before);
  layout.lines_.pop_back();
  lineWidths.pop_back();
  for (size_t from = 0; from < text.size();) {
    const size_t next = lineEnd(from);
    size_t end = next;  // spaces at a wrap take no room
    while (end > from && isSpace(text[end - 1])) --end;
    line(from, end);
    from = next;
  }
}

void TextLayout::Builder::align() {
  const TextStyle& style = layout.style_;
  const float height = font.lineHeight * style.size;
  const float textHeight = height * static_cast<float>(lineWidths.size());
  layout.lineHeight_ = height;
  // There is at least one line, even for an empty text, so the widest one exists.
  layout.size_.width =
      style.box.width > 0 ? style.box.width : *std::max_element(lineWidths.begin(), lineWidths.end());
  layout.size_.height = style.box.height > 0 ? style.box.height : textHeight;
  // Negative when the text is higher than its box; centred, it then sticks out equally above and
  // below. With a box of 100 and a text of 60 the upper edge lies at 100, 80 or 60 for top, centre
  // and bottom.
  const float free = layout.size_.height - textHeight;
  const float top = layout.size_.height - (style.vertical == VAlign::Top      ? 0
                                           : style.vertical == VAlign::Center ? free / 2
                                                                              : free);
  size_t glyph = 0;
  for (size_t i = 0; i < lineWidths.size(); ++i) {
    const float space = layout.size_.width - lineWidths[i];
    Line& line = layout.lines_[i];
    line.start.x = style.align == Align::Left ? 0 : style.align == Align::Center ? space / 2 : space;
    line.start.y = top - height * static_cast<float>(i + 1);
    // The baseline lies below the line's upper edge by the ascent.
    const Point origin{line.start.x, line.start.y + height - font.ascent * style.size};
    const size_t next = i + 1 < lineWidths.size() ? layout.lines_[i + 1].character : SIZE_MAX;
    // Within a shaped line glyphs stand in screen order, but all of them belong to characters
    // before the next line's first. So one walk through the list serves all lines.
    for (; glyph < layout.glyphs_.size() && layout.glyphs_[glyph].character < next; ++glyph)
      layout.glyphs_[glyph].origin = layout.glyphs_[glyph].origin + origin;
  }
}

void TextLayout::set(const std::string& whole, const TextStyle& style) {
  const std::string_view text = std::string_view(whole).substr(0, kMostCharacters * kMostBytesOfCharacter);
  // Makes it cheap to set the same text again. `lines_` is empty only before the first layout, so
  // even an empty text is laid out once.
  if (!lines_.empty() && text == text_ && style == style_) return;
  text_ = text;
  style_ = style;
  glyphs_.clear();
  lines_.clear();

  // Made at the first call and kept for the life of the program, with its HarfBuzz buffer.
  static auto& scratch = *new Builder::Scratch;
  Glyphs& glyphs = Glyphs::shared();
  Builder builder{*this, glyphs, glyphs.font(style.font), scratch};
  std::u32string characters = decodeUtf8(text);
  if (characters.size() > kMostCharacters) {
    characters.resize(kMostCharacters);
    // Replaces the last character that is kept, so the limit still holds.
    characters.back() = U'…';
  }
  // Replaces one character by one, so places in the text stay valid for `caret`.
  std::transform(characters.begin(), characters.end(), characters.begin(), shown);
  const std::u32string_view all = characters;
  // The `<=` gives an empty text one line, and a line break at the end an empty line after it: "a"
  // and a break make two paragraphs, the second of length 0.
  for (size_t start = 0; start <= all.size();) {
    const size_t end = std::min(all.find(U'\n', start), all.size());
    builder.paragraph(all.substr(start, end - start), start);
    start = end + 1;
  }
  builder.align();
}

Rect TextLayout::letters() const {
  constexpr float kAbove = 0.75f, kBelow = 0.1f;  // the baseline, as shares of the size
  if (glyphs_.empty()) return {};
  Point low = glyphs_.front().origin, high = low;
  for (const Glyph& glyph : glyphs_) {
    low = {std::min(low.x, glyph.origin.x), std::min(low.y, glyph.origin.y)};
    high = {std::max(high.x, glyph.origin.x + glyph.advance), std::max(high.y, glyph.origin.y)};
  }
  // Reckoned from baselines, not from the glyphs' pictures: one line at size 20 reaches from 2
  // below its baseline to 15 above it.
  return {low.x, low.y - kBelow * style_.size, high.x - low.x,
          high.y - low.y + (kAbove + kBelow) * style_.size};
}

// No glyph is rasterised for a text beyond the edges of what is shown.
bool TextLayout::reaches(Size shown, const Transform& world) const {
  // The box may be smaller than the text in it, so the height of all lines is added on each side,
  // and a size more for glyphs that lean out.
  const float spare =
      style_.size + lineHeight_ * static_cast<float>(lines_.size());  // glyphs leave their box
  const Rect box = world.apply(Rect{-spare, -spare, size_.width + 2 * spare, size_.height + 2 * spare});
  return box.x < shown.width && box.y < shown.height && box.right() > 0 && box.top() > 0;
}

struct TextLayout::Pen {
  int size, rim;  // in Glyphs::kSizeSteps of a pixel; no rim = the letters themselves
  bool onPixels;
  Color4 color;
  Color rimColor = kWhite;  // any other: the letters with their rims, in one go
};

namespace {

// Whether a rim of that colour looks the same when it is tinted with its letter.
bool keepsColor(Color rim, Color4 tint) {
  // The picture that holds letter and rim is multiplied by the text colour as a whole, so a rim
  // value r turns into r * tint / 255. A loss of up to 8 of 255 is accepted. Black passes with any
  // tint; 100 under a tint of 200 loses 100 * 55 = 5500, more than 2040, and does not.
  constexpr int kUnseen = 8 * 255;
  return rim != kWhite && rim.r * (255 - tint.r) <= kUnseen && rim.g * (255 - tint.g) <= kUnseen &&
         rim.b * (255 - tint.b) <= kUnseen;
}

}  // namespace

void TextLayout::draw(Renderer& renderer, const Transform& world, Color4 color, float outline,
                      Color outlineColor) {
  if (!renderer.started() || color.a == 0 || !reaches(renderer.shown_, world)) return;
  const Size density = renderer.pixelsPerPoint();
  const float across = std::hypot(world.a * density.width, world.b * density.height);
  const float up = std::hypot(world.c * density.width, world.d * density.height);
  // The longer axis decides, so the pictures are shrunk along the other one and not enlarged, up
  // to the largest size there is.
  float size = std::min(std::max(across, up) * style_.size, Glyphs::kLargest);
  if (!(size > 0.5f)) return;

  // A text at rest is drawn at its exact size, pixel on pixel. While it grows or shrinks, a few sizes serve
  // all its frames.
  const bool steady = drawnSize_ == 0 || std::abs(size - drawnSize_) < 0.001f * size;
  // Keeps the exact size and not the rounded one below, so a text that has stopped growing counts
  // as steady at the next draw.
  drawnSize_ = size;
  // Up to the next quarter of a power of two: 20 becomes 2 to the power of 4.5, about 22.6.
  // Rounding up means that the pictures are shrunk.
  if (!steady) size = std::min(std::exp2(std::ceil(std::log2(size) * 4) / 4), Glyphs::kLargest);
  const int steps = std::max(1, static_cast<int>(std::lround(size * Glyphs::kSizeSteps)));
  // Taken back from the whole steps, so that it is the very size at which the pictures are made.
  size = static_cast<float>(steps) / Glyphs::kSizeSteps;
  // Whole pixels can be hit only when the text is upright, not mirrored and scaled alike both
  // ways. At the largest size the picture may have to be stretched, which rules it out too.
  const bool onPixels = steady && world.b == 0 && world.c == 0 && world.a > 0 && world.d > 0 &&
                        std::abs(across - up) < 0.01f * up && size < Glyphs::kLargest;
  if (outline > 0) {
    // The rim keeps its proportion to the letters, in the same steps as the size: an outline of 2
    // on size 20 is a tenth of `steps`.
    const float rim = std::clamp(std::round(outline / style_.size * static_cast<float>(steps)), 1.f,
                                 float{Glyphs::kWidestRim});
    // Letters that stand side by side are drawn in one go with their rims, in half the time.
    if (onPixels && lines_.size() == 1 && keepsColor(outlineColor, color) &&
        std::ranges::none_of(glyphs_, &Glyph::leftwards))
      return drawGlyphs(renderer, world, {steps, static_cast<int>(rim), onPixels, color, outlineColor});
    // Rims overlap each other and shine through their letters: they fade sooner.
    const auto alpha = static_cast<uint8_t>(color.a * color.a / 255);
    // All rims are drawn before the first letter, so none covers the letter beside it. At a text
    // alpha of 128 they get 64.
    drawGlyphs(
        renderer, world,
        {steps, static_cast<int>(rim), onPixels, {outlineColor.r, outlineColor.g, outlineColor.b, alpha}});
  }
  drawGlyphs(renderer, world, {steps, 0, onPixels, color});
}

void TextLayout::drawGlyphs(Renderer& renderer, const Transform& world, const Pen& pen) const {
  const auto [steps, rim, onPixels, color, rimColor] = pen;
  const Size density = renderer.pixelsPerPoint();
  const float size = static_cast<float>(steps) / Glyphs::kSizeSteps;
  const int shifts = size < 40 ? Glyphs::kShiftSteps : 1;  // a large glyph may stand half a pixel off
  // Points of the layout for each pixel of a picture; needed where glyphs go through the
  // transform.
  const float point = style_.size / size;

  Glyphs& glyphs = Glyphs::shared();
  std::array<int, Glyphs::kHeights> taken;  // up to these pixels stand the letters before: no rim covers them
  taken.fill(INT_MIN);
  for (const Glyph& glyph : glyphs_) {
    int cut = 0;
    Point corner;  // upper left, and the sides from there
    Point along, down;
    const Glyphs::Picture* picture;
    if (onPixels) {
      const Point place = world.apply(glyph.origin);
      // The place across in fractions of a pixel, `shifts` to each, rounded to the nearest.
      const int x = static_cast<int>(std::floor(place.x * density.width * static_cast<float>(shifts) + 0.5f));
      // Division that rounds down for negative places too, so the rest passed on as the shift lies
      // from 0 to `shifts` - 1. With 4 shifts, x = -1 gives pixel -1 and shift 3, where plain
      // division would give 0 and -1.
      const int whole = x >= 0 ? x / shifts : -((shifts - 1 - x) / shifts);
      picture = &glyphs.picture(glyph.face, glyph.index, steps, x - whole * shifts, rim, rimColor);
      if (rimColor != kWhite && picture->sheet && !picture->colored) {
        // At each height, where this rim would begin before the letters already drawn have ended,
        // the picture loses columns on its left. With letters up to 50, this glyph at 48, `left`
        // -3 and a rim from -2, the cut is 50 - 48 + 3 = 5.
        for (size_t i = 0; i < taken.size(); ++i) {
          if (taken[i] > whole + picture->rimBegins[i]) cut = std::max(cut, taken[i] - whole - picture->left);
          taken[i] = std::max(taken[i], whole + picture->letterEnds[i]);
        }
        // The cut may take away the rim but never a part of the letter: with `letterLeft` 0 the 5
        // from above become 3.
        cut = std::min(cut, picture->letterLeft - picture->left);
      }
      // Place and sides are whole pixels turned back into points, so the renderer's scaling lands
      // on the pixel grid again.
      corner = {
          static_cast<float>(whole + picture->left + cut) / density.width,
          (std::floor(place.y * density.height + 0.5f) + static_cast<float>(picture->top)) / density.height};
      along = {static_cast<float>(picture->width - cut) / density.width, 0};
      down = {0, -static_cast<float>(picture->height) / density.height};
    } else {
      picture = &glyphs.picture(glyph.face, glyph.index, steps, 0, rim);
      // Off the grid, the picture's edges are reckoned in layout points and follow the transform,
      // turned and slanted as it is.
      corner = world.apply(
          glyph.origin + Point{static_cast<float>(picture->left), static_cast<float>(picture->top)} * point);
      const float width = static_cast<float>(picture->width) * point,
                  height = static_cast<float>(picture->height) * point;
      along = {world.a * width, world.b * width};
      down = {-world.c * height, -world.d * height};
    }
    if (!picture->sheet) continue;
    // Used for u and v alike, so a sheet has to be as high as it is wide.
    const float texel = 1 / picture->sheet->size().width;
    // Moves along with the corner and the shortened side, so what is left of a cut picture is not
    // squeezed.
    const float u0 = static_cast<float>(picture->x + cut) * texel,
                v0 = static_cast<float>(picture->y) * texel,
                u1 = static_cast<float>(picture->x + picture->width) * texel,
                v1 = v0 + static_cast<float>(picture->height) * texel;
    // A coloured picture keeps its own colours and takes only the text's alpha.
    const Color4 tint = picture->colored ? Color4{255, 255, 255, color.a} : color;
    const Vertex corners[4] = {{corner.x + down.x, corner.y + down.y, u0, v1, tint},
                               {corner.x + down.x + along.x, corner.y + down.y + along.y, u1, v1, tint},
                               {corner.x, corner.y, u0, v0, tint},
                               {corner.x + along.x, corner.y + along.y, u1, v0, tint}};
    renderer.drawQuad(picture->sheet, corners);
  }
}

Point TextLayout::caret(size_t character) const {
  if (lines_.empty()) return {};
  size_t line = lines_.size() - 1;
  while (line > 0 && lines_[line].character > character) --line;
  // The answer when the line has no glyph up to the character. The height is always the line's
  // lower edge.
  Point place = lines_[line].start;
  const Glyph* nearest = nullptr;  // at the character, or the last before it
  // Shaped lines are in screen order, so the nearest character may stand anywhere and all glyphs
  // are looked at. Of several glyphs for one character the last in the list wins.
  for (const Glyph& glyph : glyphs_)
    if (glyph.character >= lines_[line].character && glyph.character <= character &&
        (!nearest || glyph.character >= nearest->character))
      nearest = &glyph;
  if (nearest) {
    // Before a character the caret stands at its left edge, or at the right one if it reads
    // leftwards; behind it, the other way round. A place past the end of the text thus lands
    // behind its last glyph.
    const bool behind = nearest->character < character;
    place.x = nearest->origin.x + (behind != nearest->leftwards ? nearest->advance : 0);
  }
  return place;
}

// A layout keeps only glyph numbers and places, no pictures, so it need not be set again; the next
// draw asks for the pictures anew.
void TextLayout::dropGlyphs() { Glyphs::shared().dropPictures(); }

}  // namespace engine
