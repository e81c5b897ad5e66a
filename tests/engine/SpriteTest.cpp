/*
 * Draws sprites and related nodes and compares the colours found at chosen places of the window.
 * Test pictures are built from letters, one coloured block per letter, and a drawn frame is read
 * back into the same letters, so an expected result is a short string. The fixture takes a first
 * shot before textures are made. Tests that involve time step frames by hand and then look at
 * pixels or at the state of the node.
 */
#include "engine/nodes/Sprite.h"

#include <cmath>

#include "engine/nodes/Animation.h"
#include "engine/nodes/ClipNode.h"
#include "engine/nodes/ColorLayer.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/ProgressBar.h"
#include "engine/nodes/Snapshot.h"
#include "engine/nodes/Trail.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// Pictures of square blocks, one letter a colour, written as rows from top to bottom.
constexpr std::pair<char, Color> kColors[] = {{'r', {255, 0, 0}},     {'g', {0, 255, 0}},
                                              {'b', {0, 0, 255}},     {'y', {255, 255, 0}},
                                              {'w', {255, 255, 255}}, {'.', {0, 0, 0}}};

// Rows must be equally long and use letters from kColors; another letter would add no pixel and
// leave the data too short. With {"rg", "by"} and a block of 20 the image is 40 x 40, and pixel
// (25, 5) falls into row 0, column 1: green.
Texture* blocks(const std::vector<std::string>& rows, int block) {
  Image image;
  image.width = static_cast<int>(rows[0].size()) * block;
  image.height = static_cast<int>(rows.size()) * block;
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < image.width; ++x)
      for (const auto& [letter, color] : kColors)
        if (letter == rows[y / block][x / block])
          image.rgba.insert(image.rgba.end(), {color.r, color.g, color.b, 255});
  return Texture::create(image, 1);
}

class SpriteTest : public support::DrawnStage {
 protected:
  void SetUp() override {
    DrawnStage::SetUp();
    shot();  // opens the renderer, which the test's own textures need
  }

  // Draws a frame. Returns the letters of the colours at these places of the window.
  std::string seen(const std::vector<Point>& places) {
    const Image image = shot();
    std::string letters;
    for (const Point place : places) {
      const uint32_t rgba = pixel(image, place);
      // Allows a difference of up to 7 per channel, as drawing may not return the exact value. Red
      // sits in the top byte.
      const auto near = [=](uint8_t value, int shift) {
        return std::abs(value - static_cast<int>(rgba >> shift & 255)) < 8;
      };
      // Stays a question mark if no colour fits, so a blend shows up in the failed comparison.
      // Black is a dot, which is also what empty places give.
      char letter = '?';
      for (const auto& [name, color] : kColors)
        if (near(color.r, 24) && near(color.g, 16) && near(color.b, 8)) letter = name;
      letters += letter;
    }
    return letters;
  }
};

// The sprite covers 80 to 120 both ways, so the four places are the centres of its blocks. A new
// call of setMirrored replaces the earlier one and does not add to it.
TEST_F(SpriteTest, StandsUprightAndMirrored) {
  Sprite* sprite = Sprite::create(blocks({"rg", "by"}, 20));
  sprite->setPosition(100, 100);
  scene()->add(sprite);
  const std::vector<Point> corners{{90, 110}, {110, 110}, {90, 90}, {110, 90}};
  EXPECT_EQ(seen(corners), "rgby");
  sprite->setMirrored(true, false);
  EXPECT_EQ(seen(corners), "gryb");
  sprite->setMirrored(false, true);
  EXPECT_EQ(seen(corners), "byrg");
  // Cuts out the right column, green above yellow. The sprite takes on the size of the new frame
  // and stays centred.
  sprite->setFrame(Frame::create(sprite->frame()->texture, {20, 0, 20, 40}));
  sprite->setMirrored(false, false);
  EXPECT_EQ(sprite->contentSize(), (Size{20, 40}));
  EXPECT_EQ(seen({{95, 110}, {95, 90}}), "gy");
}

// A missing file yields null from the create functions. A sprite that already has a picture keeps
// it.
TEST_F(SpriteTest, MissingPictureGivesNullAndKeepsTheOldOne) {
  EXPECT_FALSE(Sprite::create("UI/not_there.png"));
  EXPECT_FALSE(Sprite::fromFrame("not_there.png"));
  EXPECT_FALSE(NineSlice::create("UI/not_there.png"));
  Sprite* sprite = Sprite::create(blocks({"r"}, 20));
  Frame* frame = sprite->frame();
  sprite->setPicture("UI/not_there.png");
  EXPECT_EQ(sprite->frame(), frame);
}

TEST_F(SpriteTest, NineSliceStretchesItsMiddleAndShrinksItsCaps) {
  NineSlice* slice = NineSlice::create(Frame::whole(blocks({"rwg", "wyw", "bwr"}, 10)));
  slice->setPosition(200, 200);
  scene()->add(slice);
  // The slice spans 150 to 250 by 170 to 230. Its corners stay 10 wide while the yellow middle
  // stretches to 80 x 40.
  slice->setContentSize({100, 60});
  EXPECT_EQ(seen({{155, 225}, {175, 225}, {245, 225}, {165, 200}, {235, 185}, {155, 175}, {245, 175}}),
            "rwgyybr");
  // Two caps of 10 do not fit into a width of 10, so they shrink to 5 each and no middle column is
  // left. The last two places lie just outside.
  slice->setContentSize({10, 100});
  EXPECT_EQ(seen({{197, 245}, {202, 245}, {197, 200}, {197, 155}, {202, 155}, {190, 200}, {210, 200}}),
            "rgwbr..");
}

TEST_F(SpriteTest, ProgressBarGrowsFromItsSide) {
  Texture* texture = blocks({"rgby"}, 20);
  ProgressBar* bar = ProgressBar::create(Sprite::create(texture));
  bar->setPosition(100, 100);
  scene()->add(bar);
  // The bar spans 60 to 140, and these are the centres of its four blocks.
  const std::vector<Point> places{{70, 100}, {90, 100}, {110, 100}, {130, 100}};
  // Half of the 80 units is 40: from the left it ends at 100, and from the middle it covers 80 to
  // 120. Percentages outside 0 to 100 are clamped and NaN counts as nothing. In the last case 10
  // percent of the height is a strip of 2 at the bottom, below the places looked at.
  const struct {
    float percentage;
    Point start, axes;
    const char* seen;
  } cases[] = {
      {50, {0, 0}, {1, 0}, "rg.."}, {50, {1, 0}, {1, 0}, "..by"},  {50, {0.5f, 0}, {1, 0}, ".gb."},
      {-5, {0, 0}, {1, 0}, "...."}, {250, {0, 1}, {1, 0}, "rgby"}, {NAN, {0, 0}, {1, 0}, "...."},
      {10, {0, 0}, {0, 1}, "...."},
  };
  for (const auto& each : cases) {
    bar->setGrowth(each.start, each.axes);
    bar->setPercentage(each.percentage);
    EXPECT_EQ(seen(places), each.seen) << each.percentage << " from " << each.start.x;
  }

  // The same picture lying in an atlas, with its empty border cut off: "yrgb" without the first block.
  Frame* turned = ReleasePool::add(new Frame);
  turned->texture = blocks({"r", "g", "b"}, 20);
  // The rectangle has the upright picture's measures, 60 x 20, though the texture itself is 20 x
  // 60.
  turned->rect = {0, 0, 60, 20};
  turned->turned = true;
  turned->offset = {20, 0};
  turned->size = {80, 20};
  bar->picture()->setFrame(turned);
  bar->setGrowth({0, 0}, {1, 0});
  // The share counts over the full 80, empty border included: 60 units reach x 120. So the first
  // place is empty, red and green show, and blue is cut off.
  bar->setPercentage(75);
  EXPECT_EQ(seen(places), ".rg.");

  bar->run(act::progress(0.1f, 0, 30));
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(bar->percentage(), 30);
}

// The inner clip covers 150 to 250 of the window and the outer one 100 to 200, so just their
// overlap, 150 to 200, may show red. The other places lie in one clip but not in both.
TEST_F(SpriteTest, ClipsNestAndHoldInASnapshot) {
  ClipNode* outer = ClipNode::create();
  outer->setContentSize({100, 100});
  outer->setPosition(100, 100);
  ClipNode* inner = ClipNode::create();
  inner->setContentSize({100, 100});
  inner->setPosition(50, 50);
  inner->add(ColorLayer::create(Color4{255, 0, 0, 255}));
  outer->add(inner);
  scene()->add(outer);
  const std::vector<Point> places{{120, 120}, {170, 170}, {220, 170}, {170, 220}};
  EXPECT_EQ(seen(places), ".r..");

  const RefPtr<Sprite> picture = snapshot(scene());
  ASSERT_TRUE(picture);
  outer->removeFromParent();
  EXPECT_EQ(seen(places), "....");
  // Centred, the picture covers the window as the scene did, which brings the red back to the same
  // place.
  picture->setPosition(Director::shared().center());
  scene()->add(picture);
  EXPECT_EQ(seen(places), ".r..");
}

TEST_F(SpriteTest, SmokeStaysWhereItWasBorn) {
  Node* bullet = Node::create();
  bullet->setPosition(100, 100);
  scene()->add(bullet);
  const RefPtr<Texture> white = blocks({"w"}, 8);
  Trail* trail = Trail::create(Frame::whole(white));
  bullet->add(trail);
  for (int i = 0; i < 6; ++i) frame();
  // Stopped before the bullet moves, so no new smoke can appear at 300.
  trail->setEmitting(false);
  bullet->setPosition(300, 100);
  EXPECT_EQ(seen({{100, 100}, {300, 100}}), "w.");
  // The old smoke lies 200 to the left of the trail. A clockwise quarter turn takes it 200 above,
  // to (300, 300).
  trail->setRotation(90);
  EXPECT_EQ(seen({{100, 100}, {300, 300}}), ".w");
  EXPECT_GT(trail->particles(), 50);
  // With nothing new emitted, the remaining particles must run out within these frames.
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_EQ(trail->particles(), 0);
}

TEST_F(SpriteTest, AnimationEndsOnItsLastOrFirstPicture) {
  Texture* texture = blocks({"rgb"}, 10);
  Sprite* sprite = Sprite::create(texture);
  scene()->add(sprite);
  // Held by a reference, since the sprite lets go of this frame when the animation shows others.
  const RefPtr<Frame> first = sprite->frame();
  auto* animation = ReleasePool::add(new Animation);
  for (float x : {0.0f, 10.0f, 20.0f}) animation->frames.push_back(Frame::create(texture, {x, 0, 10, 10}));
  const RefPtr<Frame> last = animation->frames.back();
  const RefPtr<Action> once = act::animate(animation);
  sprite->run(once);
  // The frame of length 0 starts the action; the time that counts comes after it.
  frame(0), frame(0.15f);
  EXPECT_EQ(sprite->frame(), animation->frames[1]);
  // 0.35 s in all is past the end, and the last picture stays.
  frame(0.2f);
  EXPECT_EQ(sprite->frame(), last);

  sprite->setFrame(first);
  animation->returnsToFirst = true;
  playForever(sprite, animation);
  frame(0), frame(0.25f);
  EXPECT_EQ(sprite->frame(), last);
  sprite->stopActions();

  // A weak pointer can tell that the sprite is gone. The raw one must not be used once the action
  // has removed it.
  const WeakPtr<Sprite> gone = sprite;
  playOnceAndRemove(sprite, animation);
  for (int i = 0; i < 4; ++i) frame(0.2f);
  EXPECT_FALSE(gone.get());
}

}  // namespace
