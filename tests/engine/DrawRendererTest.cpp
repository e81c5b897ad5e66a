/*
 * Checks a 2D renderer by painting whole frames and reading single pixels back, together with its
 * counts of quads and draw calls. Each test runs its drawing inside frame(), which begins and ends
 * the frame and returns the pixels, so the counts read afterwards belong to that last frame. Probe
 * points are pixels from the lower left, mostly chosen just inside or outside an edge. The
 * renderer is shared by the tests; SetUp starts it anew at 200 x 100.
 */
#include "engine/draw/RenderTarget.h"
#include "tests/engine/DrawStage.h"

using namespace engine;

namespace {
// Packed as 0xRRGGBBAA, the form pixel() returns. Where nothing was drawn the surface reads as
// opaque black, not as 0.
constexpr uint32_t kR = 0xFF0000FF, kG = 0x00FF00FF, kB = 0x0000FFFF, kW = 0xFFFFFFFF,
                   kBlackPixel = 0x000000FF;
constexpr Color4 kRed4{255, 0, 0, 255}, kGreen4{0, 255, 0, 255}, kBlue4{0, 0, 255, 255};
}  // namespace

class DrawRenderer : public DrawStage {};

TEST_F(DrawRenderer, OneCallForWhatSharesATexture) {
  // One image 8 x 4 large: red in the left half, green in the right. The two frames below cut out
  // their own 4 x 4 half, so switching between them never changes the texture.
  Texture* sheet = Texture::create(fields(2, 4, {kR, kG}), 1);
  Texture* other = Texture::create(fields(1, 4, {kB}), 1);
  RefPtr<Frame> red = Frame::create(sheet, {0, 0, 4, 4}), green = Frame::create(sheet, {4, 0, 4, 4}),
                blue = Frame::whole(other);
  const int many = 40'000;  // more than 16-bit indices reach
  const Image shown = frame([&] {
    for (int i = 0; i < many; ++i)
      renderer().drawFrame(i % 2 ? *red : *green, {1, 0, 0, 1, float(i % 100), 0}, {});
    renderer().drawFrame(*red, {5, 0, 0, 5, 100, 50}, {});  // drawn last, beyond the reach of 16 bits
  });
  EXPECT_EQ(renderer().quads(), many + 1);
  // At four corners a quad, 65536 index values reach 16384 quads. 40001 quads therefore need two
  // full calls and a third for the rest.
  EXPECT_EQ(renderer().drawCalls(), 3);
  // The last picture is 4 x 5 = 20 points wide and starts at (100, 50), so (110, 60) is its
  // middle. Wrapped indices would have put an earlier quad there.
  EXPECT_EQ(pixel(shown, 110, 60), kR);

  // A large picture gets a call of its own. In this view none of these is large.
  renderer().setView({400, 200}, {0, 0, 400, 200});
  // A second texture, additive blending and the grey shader all come in one frame, and still one
  // call must do. Each picture is 40 x 40, and they overlap so that the order of painting shows:
  // at x = 25 blue lies over red, at x = 40 green lies over blue.
  const Image mixed = frame([&] {
    renderer().drawFrame(*red, {10, 0, 0, 10, 0, 0}, {});
    renderer().drawFrame(*blue, {10, 0, 0, 10, 20, 0}, {});
    renderer().drawFrame(*green, {10, 0, 0, 10, 30, 0}, {});
    renderer().drawFrame(*green, {10, 0, 0, 10, 50, 0}, {}, Blend::Additive);
    renderer().drawFrame(*red, {10, 0, 0, 10, 100, 0}, {}, Blend::Normal, Shader::Grey);
  });
  EXPECT_EQ(renderer().drawCalls(), 1);
  EXPECT_EQ(pixel(mixed, 10, 20), kR);
  EXPECT_EQ(pixel(mixed, 25, 20), kB);
  EXPECT_EQ(pixel(mixed, 40, 20), kG);
  // Grey weighs red by 0.299: 255 x 0.299 is about 76, or 0x4C, in all three channels.
  EXPECT_EQ(pixel(mixed, 120, 20), 0x4C4C4CFFu);
}

TEST_F(DrawRenderer, EightTexturesShareACallAndWhatIsOutsideTakesNone) {
  // Red runs from 10 to 200 in steps of 10, so a pixel tells which of the twenty textures was
  // sampled.
  const auto colorOf = [](int i) { return static_cast<uint32_t>(10 + i * 10) << 24 | 0xFF; };
  std::vector<RefPtr<Frame>> pictures;
  for (int i = 0; i < 20; ++i)
    pictures.push_back(Frame::whole(Texture::create(fields(1, 10, {colorOf(i)}), 1)));
  const auto row = [&](float x, float y) {
    return frame([&] {
      for (int i = 0; i < 20; ++i) renderer().drawFrame(*pictures[i], {1, 0, 0, 1, x + i * 10.f, y}, {});
    });
  };
  const Image shown = row(0, 0);
  // Twenty textures at eight a call make 8 + 8 + 4.
  EXPECT_EQ(renderer().drawCalls(), 3);
  for (int i = 0; i < 20; ++i) EXPECT_EQ(pixel(shown, i * 10 + 5, 5), colorOf(i)) << i;

  // The row is 200 points long and 10 high. Shifted to -155, picture 15 spans -5 to 5 and is the
  // first to show, which leaves 5; at 185 only the first two begin before the right edge at 200. A
  // picture that merely touches the edge, as at y = -10 or 100, counts as outside.
  const struct {
    float x, y;
    int quads;
  } cases[] = {{-155, 0, 5}, {185, 0, 2}, {0, -9, 20}, {0, -10, 0}, {0, 99, 20}, {0, 100, 0}};
  for (const auto& c : cases) {
    row(c.x, c.y);
    EXPECT_EQ(renderer().quads(), c.quads) << c.x << " " << c.y;
  }
}

TEST_F(DrawRenderer, TintsFadesAndAdds) {
  Texture* white = Texture::create(fields(1, 4, {kW}), 1);
  RefPtr<Frame> picture = Frame::whole(white);
  const Image shown = frame([&] {
    renderer().drawRect({0, 0, 200, 100}, {}, {100, 0, 0, 255});
    renderer().drawFrame(*picture, {10, 0, 0, 10, 0, 0}, {0, 200, 0, 128});
    renderer().drawFrame(*picture, {10, 0, 0, 10, 50, 0}, {0, 200, 0, 255}, Blend::Additive);
  });
  // Alpha 128 covers about half: red falls from 100 to 100 x 127 / 255, about 50, and green rises
  // to 200 x 128 / 255, about 100. Rounding may differ by one.
  EXPECT_NEAR(static_cast<int>(pixel(shown, 20, 20) >> 24), 50, 1);
  EXPECT_NEAR(static_cast<int>(pixel(shown, 20, 20) >> 16 & 255), 100, 1);
  // Adding keeps the ground: red stays 100 (0x64) and green gains the full 200 (0xC8).
  EXPECT_EQ(pixel(shown, 70, 20), 0x64C800FFu);
}

TEST_F(DrawRenderer, ShowsTheDesignInItsViewWithBars) {
  // A design of 400 x 400 points goes into a square of 100 x 100 pixels that starts at x = 50, so
  // a point is a quarter pixel and bars of 50 pixels remain on both sides. The red rectangle
  // reaches far beyond the design and must still leave the bars black.
  renderer().setView({400, 400}, {50, 0, 100, 100});
  EXPECT_EQ(renderer().pixelsPerPoint(), (Size{0.25f, 0.25f}));
  const Image shown = frame([&] {
    renderer().drawRect({-1000, -1000, 5000, 5000}, {}, kRed4);
    renderer().drawLine({0, 40}, {400, 40}, {}, kGreen4, 40);
    renderer().drawPolygon({{200, 200}, {400, 200}, {400, 300}, {300, 400}, {200, 400}}, {}, kBlue4);
  });
  EXPECT_EQ(pixel(shown, 48, 50), kBlackPixel);
  EXPECT_EQ(pixel(shown, 152, 50), kBlackPixel);
  EXPECT_EQ(pixel(shown, 52, 50), kR);
  EXPECT_EQ(pixel(shown, 148, 10), kG);
  // A design point lands at 50 + x / 4, y / 4, so the corners come to (100, 50), (150, 50), (150,
  // 75), (125, 100) and (100, 100). Each probe lies a few pixels inside one of them.
  for (const auto& [x, y] : {std::pair{102, 52}, {147, 52}, {147, 72}, {122, 97}, {102, 97}})
    EXPECT_EQ(pixel(shown, x, y), kB) << x << " " << y;
  // Beyond the slanted edge from (400, 300) to (300, 400), where the ground must show.
  EXPECT_EQ(pixel(shown, 146, 95), kR);
}

TEST_F(DrawRenderer, ClipsNestTurnAndMirror) {
  Texture* halves = Texture::create(fields(2, 50, {kR, kG}), 1);
  RefPtr<Frame> picture = Frame::whole(halves);
  // Doubles the 100 x 50 picture to fill the surface, with red left of x = 100 and green right of
  // it.
  const Transform wide{2, 0, 0, 2, 0, 0};
  const Image nested = frame([&] {
    renderer().pushClip({80, 20, 60, 60}, {});
    renderer().pushClip({0, 0, 40, 100}, {-1, 0, 0, 1, 120, 0});  // mirrored: 80 to 120
    renderer().drawFrame(*picture, wide, {});
    renderer().popClip();
    // With the inner clip gone the outer one still holds, so of this rectangle only x from 130 to
    // 140 and y from 20 to 80 remain.
    renderer().drawRect({130, 0, 100, 100}, {}, kBlue4);
    renderer().popClip();
    renderer().drawRect({190, 0, 10, 100}, {}, kBlue4);
  });
  EXPECT_EQ(pixel(nested, 79, 50), kBlackPixel);
  EXPECT_EQ(pixel(nested, 81, 50), kR);
  EXPECT_EQ(pixel(nested, 97, 50), kR);
  EXPECT_EQ(pixel(nested, 103, 50), kG);
  EXPECT_EQ(pixel(nested, 121, 50), kBlackPixel);
  EXPECT_EQ(pixel(nested, 100, 18), kBlackPixel);
  EXPECT_EQ(pixel(nested, 138, 78), kB);
  EXPECT_EQ(pixel(nested, 142, 78), kBlackPixel);
  EXPECT_EQ(pixel(nested, 195, 2), kB);

  // A square standing on its corner at 100, 50.
  const float r = std::sqrt(0.5f);
  const Image turned = frame([&] {
    renderer().pushClip({-20, -20, 40, 40}, {r, r, -r, r, 100, 50});
    renderer().drawFrame(*picture, wide, {});
    renderer().popClip();
  });
  EXPECT_EQ(pixel(turned, 76, 50), kR);
  EXPECT_EQ(pixel(turned, 124, 50), kG);
  EXPECT_EQ(pixel(turned, 96, 72), kR);
  // The corner of the square reaches 20 x 1.414 = 28.3 from its centre, so a point is inside while
  // its distances in x and y add up to less. Here they add up to about 34, yet the point lies
  // within the upright box around the square: clipping to that box alone would show it.
  EXPECT_EQ(pixel(turned, 82, 66), kBlackPixel);
  EXPECT_EQ(pixel(turned, 118, 32), kBlackPixel);

  const Image nothing = frame([&] {
    // An empty clip must hide everything, not count as no clip at all.
    renderer().pushClip({0, 0, 40, 40}, {0, 0, 0, 1, 10, 0});  // scaled to nothing
    renderer().drawRect({0, 0, 200, 100}, {}, kRed4);
    renderer().popClip();
  });
  EXPECT_EQ(pixel(nothing, 10, 10), kBlackPixel);
}

TEST_F(DrawRenderer, TargetsStandUprightAlsoInsideOneAnotherAndWithinClips) {
  // Two pixels a point, so a target 50 points wide has a texture of 100 pixels, and every probe
  // below is twice its point.
  renderer().setView({100, 50}, {0, 0, 200, 100});
  RefPtr<RenderTarget> outer = RenderTarget::create({50, 30}), inner = RenderTarget::create({10, 10});
  EXPECT_EQ(outer->texture()->pixelWidth(), 100);
  const Image shown = frame([&] {
    renderer().drawRect({90, 0, 10, 50}, {}, kBlue4);
    renderer().pushClip({0, 0, 60, 50}, {});
    outer->begin();
    renderer().pushClip({0, 0, 50, 10}, {});
    renderer().drawRect({0, 0, 50, 30}, {}, kRed4);  // only the lower third remains
    renderer().popClip();
    inner->begin({0, 255, 0, 255});
    inner->end();
    renderer().drawFrame(*Frame::whole(inner->texture()), {1, 0, 0, 1, 40, 20}, {});
    // Read while the target is still open, so these are the target's own pixels: row 18 lies in
    // the red third, which ends at 20, and row 30 is still fully transparent.
    const Image itself = renderer().readPixels();
    EXPECT_EQ(pixel(itself, 50, 18), kR);
    EXPECT_EQ(pixel(itself, 50, 30), 0u);
    outer->end();
    renderer().drawFrame(*Frame::whole(outer->texture()), {1, 0, 0, 1, 20, 10}, {});
    renderer().popClip();
  });
  // The target stands at (20, 10), so pixel (50, 30) is its point (5, 5), in the red lower third.
  // Were it upside down, red would be at the top and this pixel black.
  EXPECT_EQ(pixel(shown, 50, 30), kR);
  EXPECT_EQ(pixel(shown, 50, 50), kBlackPixel);
  EXPECT_EQ(pixel(shown, 118, 38), kR);
  EXPECT_EQ(pixel(shown, 122, 38), kBlackPixel);  // the clip outside counts again
  EXPECT_EQ(pixel(shown, 119, 70), kBlackPixel);
  // Painted before the targets were opened; switching to them and back must keep what the surface
  // already holds.
  EXPECT_EQ(pixel(shown, 195, 50), kB);
}
