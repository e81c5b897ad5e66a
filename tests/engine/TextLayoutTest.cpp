/*
 * Lays out and draws text with real fonts, then checks the line count, size and caret places of
 * the layout and the pixels that reach the frame. Each test starts with a folder of linked fonts,
 * and the list given to useFolder names them for the engine. Carets are asked for by character,
 * not by byte, and y runs upwards, so the first line has the highest y. A box width or height of 0
 * sets no limit in that direction.
 */
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "tests/engine/DrawStage.h"

using namespace engine;

class DrawText : public DrawStage {
 protected:
  void SetUp() override {
    DrawStage::SetUp();
    font("Arial.ttf", "truetype/liberation/LiberationSans-Regular.ttf");
    font("Arabic.ttf", "truetype/noto/NotoSansArabic-Regular.ttf");
    font("Asian.ttc", "truetype/wqy/wqy-microhei.ttc");
    font("Emoji.ttf", "truetype/noto/NotoColorEmoji.ttf");
    // Comes after the links, so that the listed fonts are there when the folder is taken into use.
    useFolder(2, R"("Arial.ttf", "Arabic.ttf", "Asian.ttc", "Emoji.ttf")");
  }

  void font(const std::string& name, const std::string& source) const {
    std::filesystem::create_directories(folder_.path() + "fonts");
    // A failed ASSERT leaves this helper alone, not SetUp, so the remaining fonts are still linked
    // and the test goes on with the failure noted.
    ASSERT_TRUE(std::filesystem::exists("/usr/share/fonts/" + source));
    std::filesystem::create_symlink("/usr/share/fonts/" + source, folder_.path() + "fonts/" + name);
  }

  static TextLayout laidOut(const std::string& text, const TextStyle& style) {
    TextLayout layout;
    layout.set(text, style);
    return layout;
  }

  // The smallest rectangle around everything that a text draws.
  static Rect ink(TextLayout layout, Transform world = {}) {
    const Image shown = frame([&] { layout.draw(renderer(), world, {}); });
    // Starts inside out, so the first coloured pixel sets all four edges and an untouched frame
    // leaves right at -1.
    int left = shown.width, right = -1, bottom = shown.height, top = -1;
    for (int y = 0; y < shown.height; ++y) {
      for (int x = 0; x < shown.width; ++x) {
        // The low byte is alpha and is shifted away: a pixel counts by its colour, so black text
        // would leave no ink.
        if ((pixel(shown, x, y) >> 8) == 0) continue;
        left = std::min(left, x), right = std::max(right, x);
        bottom = std::min(bottom, y), top = std::max(top, y);
      }
    }
    if (right < 0) return {};
    // The edges are the last pixels hit, hence the + 1: ink in column 5 alone has width 1.
    return {float(left), float(bottom), float(right + 1 - left), float(top + 1 - bottom)};
  }
};

TEST_F(DrawText, SixLanguagesWrapInsideTheirBox) {
  const struct {
    const char* text;
    int lines;  // at least
  } kTexts[] = {{"Upgrade the town hall to build more houses", 3},
                {"Улучшите ратушу, чтобы строить больше домов", 3},
                {"升级建筑需要更多的木材，请指挥官等待。", 3},
                {"アップグレードするには、もっと木材が必要です。", 3},
                {"건물을 업그레이드하려면 나무가 더 필요합니다", 3},
                {"قم بترقية قاعة المدينة لبناء المزيد من المنازل", 3}};
  for (const auto& [text, lines] : kTexts) {
    SCOPED_TRACE(text);
    const TextLayout free = laidOut(text, {.size = 14}),
                     wrapped = laidOut(text, {.size = 14, .box = {120, 0}});
    EXPECT_EQ(free.lines(), 1);
    // More than 240 cannot fit into two lines of 120, which is why each text needs at least three.
    EXPECT_GT(free.size().width, 240);
    EXPECT_GE(wrapped.lines(), lines);
    EXPECT_LE(wrapped.lines(), lines + 1);
    // The size takes the full width of the box even where the lines are shorter, while its height
    // grows with the lines.
    EXPECT_FLOAT_EQ(wrapped.size().width, 120);
    EXPECT_NEAR(wrapped.size().height, free.size().height * static_cast<float>(wrapped.lines()), 0.01);
    // Moved right by 40, the box spans 40 to 160; the checks allow one pixel more on each side for
    // soft edges.
    const Rect drawn = ink(wrapped, {1, 0, 0, 1, 40, 10});
    EXPECT_GE(drawn.x, 39);
    EXPECT_LE(drawn.right(), 161);
    EXPECT_GT(drawn.width, 80);
    EXPECT_GT(drawn.height, 14 * 2);
  }
}

TEST_F(DrawText, ArabicIsJoinedAndRunsToTheLeft) {
  const TextStyle style{.size = 40};
  const TextLayout word = laidOut("ببب", style), letter = laidOut("ب", style);
  EXPECT_LT(word.size().width, letter.size().width * 2.5f);  // the joined forms are narrower
  // The line starts at its right edge. Caret 3 is the end of the three letters, though they take
  // six bytes.
  EXPECT_FLOAT_EQ(word.caret(0).x, word.size().width);
  EXPECT_FLOAT_EQ(word.caret(3).x, 0);
  // The line end and the control character add no width, but a tab does.
  EXPECT_FLOAT_EQ(laidOut("ببب\r\n\x01", style).size().width, word.size().width);
  EXPECT_GT(laidOut("a\tb", style).size().width, laidOut("ab", style).size().width);
  // Latin and numbers inside keep their own direction.
  const TextLayout mixed = laidOut("ب 12 ab", style);
  EXPECT_GT(mixed.caret(0).x, mixed.caret(2).x);
  EXPECT_LT(mixed.caret(2).x, mixed.caret(3).x);
  EXPECT_LT(mixed.caret(5).x, mixed.caret(2).x);
  EXPECT_LT(mixed.caret(5).x, mixed.caret(6).x);
  const TextLayout gain = laidOut("ب +5", style);
  EXPECT_LT(gain.caret(2).x, gain.caret(3).x) << "the sign stands before its number";
}

TEST_F(DrawText, BreaksLinesWhereTheyMayEnd) {
  // The lines entry holds character indexes. In the first case five characters fit, but the full
  // stop at index 5 may not start a line, so character 4 goes down with it. A final line feed
  // opens an empty line, so "a\r\nb\n" has one at index 5. A box too narrow for one character
  // still gets one on each line, and an empty text has one line.
  const struct {
    const char* text;
    float width;             // in ems
    std::vector<int> lines;  // the first character of each
  } kCases[] = {
      {"一二三四五。六", 5.1f, {0, 4}},   // no full stop at a line's start
      {"一二三四「五六", 5.1f, {0, 4}},   // no opening bracket at its end
      {"一二三四五六", 2.1f, {0, 2, 4}},  //
      {"aaaaaaaaaaaa", 2.5f, {0, 4, 8}},  // a word longer than the box
      {"a b\n\nc", 0, {0, 4, 5}},         //
      {"a\r\nb\n", 0, {0, 3, 5}},         //
      {"aaa   bbb", 2, {0, 6}},           // spaces at a wrap take no room
      {"一", 0.1f, {0}},                  // no room at all
      {"ab", 0.1f, {0, 1}},               //
      {"", 5, {0}},
  };
  for (const auto& [text, width, lines] : kCases) {
    SCOPED_TRACE(text);
    const TextLayout layout = laidOut(text, {.size = 10, .box = {width * 10, 0}, .align = Align::Left});
    EXPECT_EQ(layout.lines(), static_cast<int>(lines.size()));
    for (size_t i = 0; i < lines.size(); ++i) {
      // The caret before a line's first character must belong to that line, not to the end of the
      // one above.
      const Point place = layout.caret(static_cast<size_t>(lines[i]));
      EXPECT_NEAR(place.y, layout.size().height - layout.lineHeight() * static_cast<float>(i + 1), 0.01) << i;
      EXPECT_NEAR(place.x, 0, 0.01) << i;
    }
  }
}

TEST_F(DrawText, AlignsInItsBox) {
  for (const Align align : {Align::Left, Align::Center, Align::Right}) {
    for (const VAlign vertical : {VAlign::Top, VAlign::Center, VAlign::Bottom}) {
      const Rect drawn =
          ink(laidOut("HH", {.size = 20, .box = {200, 100}, .align = align, .vertical = vertical}));
      // Indexed by the enum values, so the order Left, Center, Right and Top, Center, Bottom
      // matters. HH is about 28 wide at this size, so its centre lies 14 from the left edge or at
      // 200 - 14 = 186.
      const float x[] = {14, 100, 186}, y[] = {88, 50, 12};
      EXPECT_NEAR(drawn.center().x, x[static_cast<int>(align)], 2);
      EXPECT_NEAR(drawn.center().y, y[static_cast<int>(vertical)], 2);
    }
  }
}

TEST_F(DrawText, ScaledTextIsAsSharpAsALargeOne) {
  TextLayout small = laidOut("Ag", {.size = 20}), large = laidOut("Ag", {.size = 60});
  const Image scaled = frame([&] { small.draw(renderer(), {3, 0, 0, 3, 10, 20}, {}); });
  const Image plain = frame([&] { large.draw(renderer(), {1, 0, 0, 1, 10, 20}, {}); });
  // Equal to the last pixel, so glyphs have to be made for the size on screen, 20 * 3 = 60, and
  // not stretched from the small ones.
  EXPECT_EQ(scaled.rgba, plain.rgba);
}

TEST_F(DrawText, AnOutlineLiesAroundTheLettersAndCoversNone) {
  // Red multiplied by white or yellow stays red, but by green it turns black, so only green
  // letters need separate quads for the outline.
  constexpr struct {
    Color4 letters;
    uint32_t asPixel;
    int quads;  // one a letter, unless the outline would take on the letters' colour
  } kCases[] = {{{}, 0xFFFFFFFF, 2}, {{255, 255, 0, 255}, 0xFFFF00FF, 2}, {{0, 255, 0, 255}, 0x00FF00FF, 4}};
  for (const auto& [letters, asPixel, quads] : kCases) {
    TextLayout text = laidOut("HH", {.size = 60});
    // A structured binding is not a variable, so the lambda takes it through a named reference.
    const auto drawn = [&, &letters = letters](float outline) {
      return frame([&] { text.draw(renderer(), {1, 0, 0, 1, 20, 10}, letters, outline, kRed); });
    };
    // The rimmed frame has to be drawn last, because the quads counted next are those of the
    // latest frame.
    const Image plain = drawn(0), rimmed = drawn(4);
    EXPECT_EQ(renderer().quads(), quads);
    int red = 0;
    // The margin of 3 keeps the neighbours read below inside the frame.
    for (int y = 3; y < kHeight - 3; ++y) {
      for (int x = 3; x < kWidth - 3; ++x) {
        red += pixel(rimmed, x, y) == 0xFF0000FF;
        // Only pixels that the letter fills completely are compared; soft edges may mix with the
        // outline.
        if (pixel(plain, x, y) != asPixel) continue;
        ASSERT_EQ(pixel(rimmed, x, y), asPixel) << x << " " << y;
        for (const auto& [dx, dy] : {std::pair{-3, 0}, {3, 0}, {0, -3}, {0, 3}}) {
          const uint32_t near = pixel(rimmed, x + dx, y + dy);
          // Red and green added up: 255 or more for the outline and each letter colour, near 255
          // where green blends into red, and 0 for the background. With an outline of 4, a gap at
          // distance 3 would show as a low sum.
          ASSERT_GT((near >> 24) + (near >> 16 & 255), 240u) << x << " " << y;
        }
      }
    }
    EXPECT_GT(red, 400);
  }
}

TEST_F(DrawText, ManyTextsShareOneSheetAndSurviveItsPurge) {
  std::vector<TextLayout> numbers(50);
  const auto paint = [&](int from) {
    return frame([&] {
      for (size_t i = 0; i < numbers.size(); ++i) {
        numbers[i].set(std::to_string(from + static_cast<int>(i)), {.size = 10});
        numbers[i].draw(renderer(), {1, 0, 0, 1, float(i % 10 * 20), float(i / 10 * 20)}, {});
      }
    });
  };
  const Image first = paint(100);
  // A single draw call means that the glyphs of 50 separate layouts lie in one texture.
  EXPECT_EQ(renderer().drawCalls(), 1);
  paint(777);
  EXPECT_EQ(renderer().drawCalls(), 1);

  // More large glyphs than the sheets hold, all in one frame.
  std::u32string many;
  for (char32_t c = 0x4E00; c < 0x4E00 + 400; ++c) many += c;
  TextLayout large = laidOut(encodeUtf8(many), {.size = 150});
  frame([&] { large.draw(renderer(), {}, {}); });
  // Sheets that were replaced during the frame could still count until the pool lets go of them.
  ReleasePool::drain();
  // 400 glyphs of 150 * 150 pixels at 4 bytes each make the 36 MB.
  EXPECT_LT(Texture::totalBytes(), 17u << 20) << "kept together they would take 36 MB";
  EXPECT_EQ(paint(100).rgba, first.rgba);

  // Textures go with the context, so the glyphs must be made again after the restart and give the
  // same picture.
  loseContext();
  renderer().start(kWidth, kHeight);
  EXPECT_EQ(paint(100).rgba, first.rgba);
}

TEST_F(DrawText, FallsBackFromUnknownFontsAndReadsBrokenText) {
  const Size size = laidOut("Dovrane", {.size = 20}).size();
  EXPECT_EQ(laidOut("Dovrane", {.font = "Nowhere-Bold.ttf", .size = 20}).size(), size);
  // Shows that a font's name does change the size, without which the check above would prove
  // nothing.
  EXPECT_NE(laidOut("Dovrane", {.font = "Asian.ttc", .size = 20}).size(), size);
  // One stray byte and a four-byte character cut off after two: both are read without starting a
  // new line.
  EXPECT_EQ(laidOut("a\xff\xf0\x9f", {.size = 20}).lines(), 1);
  EXPECT_FALSE(ink(laidOut("😀", {.size = 40})).empty());
  // A family joined from three people, a thumb with a skin tone and a flag of two letters each
  // take the width of a single emoji.
  for (const char* sequence : {"👨‍👩‍👧", "👍🏽", "🇫🇷"})
    EXPECT_FLOAT_EQ(laidOut(sequence, {.size = 20}).size().width, laidOut("😀", {.size = 20}).size().width)
        << sequence;
}

TEST_F(DrawText, AnEndlessTextCostsNoMoreThanALongOne) {
  for (const std::string part : {"W", "a ", "\n", "ب", "字", "😀", "e\u0301", "\xff"})
    for (const float width : {0.0f, 200.0f}) {
      const auto repeated = [&](size_t bytes) {
        std::string text;
        while (text.size() < bytes) text += part;
        return text;
      };
      // 16 MiB, far more than can be laid out in full within the second allowed.
      const std::string endless = repeated(16 << 20);
      const double before = Clock::worked();
      const TextLayout layout = laidOut(endless, {.size = 20, .box = {width, 0}});
      EXPECT_LT(Clock::worked() - before, 1) << part;
      // Equal sizes mean that whatever follows the first 50,000 bytes adds nothing; for the
      // four-byte emoji that is 12,500 characters.
      EXPECT_EQ(layout.size(), laidOut(repeated(50'000), {.size = 20, .box = {width, 0}}).size()) << part;
      // Keeps the limit from being met by laying out next to nothing: the area must exceed 500
      // squares of the font size.
      EXPECT_GT(layout.size().width * layout.size().height, 20 * 20 * 500) << part;
    }
}

TEST_F(DrawText, DamagedAndLostFontsAreSkipped) {
  folder_.put("fonts/Damaged.ttf", "no font at all");
  // The first two fonts cannot be used, so the width must come from the third.
  useFolder(2, R"("Damaged.ttf", "Lost.ttf", "Arial.ttf")");
  EXPECT_GT(laidOut("Hello", {.font = "Damaged.ttf", .size = 20}).size().width, 40);

  const support::TempFolder empty;
  Files::shared().setPackagedDirectory(empty.path());
  // With no font left there is nothing to draw, and that must not fail.
  EXPECT_TRUE(ink(laidOut("Hello", {.size = 20})).empty());
}
