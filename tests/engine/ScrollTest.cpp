/*
 * Drives a ScrollView with simulated fingers and frames and checks where its content ends up. The
 * fixture puts the view on a stage; a test then drags, glides, zooms or resizes and lets frames
 * pass, since flings, returns and glides advance with time. Offsets are mostly negative: 0 shows
 * the lower end of the content, and view height minus content height shows its top. Small helper
 * classes record what the view tells its delegate and whether a touch also reaches a layer around
 * it.
 */
#include "engine/nodes/ScrollView.h"

#include <cmath>
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// Notes what the view reports. The pointer is kept for comparison and owns nothing.
class Watcher : public Object, public ScrollDelegate {
 public:
  void scrolled(ScrollView* view) override { seen = view; }
  void zoomed(ScrollView* view) override { ++zooms; }
  ScrollView* seen = nullptr;
  int zooms = 0;
};

// A layer that claims touches and swallows them, for trying a view inside it. The incremented
// counter doubles as the answer: it is never 0 here, so touchBegan says yes.
class Panel : public Layer {
 public:
  CREATE(Panel)
  bool init() override {
    setTouchPriority(-310, true);
    setTouchEnabled(true);
    return Layer::init();
  }
  bool touchBegan(Touch*) override { return ++touched; }
  int touched = 0;
};

class ScrollTest : public support::Stage {
 protected:
  // The view is 200 x 300, at the window's lower left. Its content is 200 x 1000, and its top is shown.
  void SetUp() override {
    Stage::SetUp();
    view_ = ScrollView::create(Size{200, 300});
    view_->setDirection(ScrollView::Direction::Vertical);
    view_->setContentExtent({200, 1000});
    // 300 - 1000 = -700 lines up the top of the content with the top of the view.
    view_->setOffset({0, -700});
    scene()->add(view_);
  }

  // Draws the finger up by `way` in steps of a frame.
  void drag(float way, float seconds, float frameTime = 1 / 60.0f) {
    // Rounded, because the division may come out just below a whole number: 0.2 s at 1/60 s must
    // give 12 steps, not 11.
    const int steps = static_cast<int>(std::lround(seconds / frameTime));
    began({100, 50});
    for (int i = 1; i <= steps; ++i) {
      // Time passes before the move, so the view can work out a speed from it.
      frame(frameTime);
      moved({100, 50 + way * static_cast<float>(i) / static_cast<float>(steps)});
    }
    // No frame lies between the last move and the release, so the finger is still moving when it
    // lifts.
    ended({100, 50 + way});
  }

  RefPtr<ScrollView> view_;
};

TEST_F(ScrollTest, OffsetRunsFromTheTopDownToZero) {
  EXPECT_EQ(view_->minOffset().y, -700);
  EXPECT_EQ(view_->maxOffset(), (Point{0, 0}));
  // The lower bound is view minus content: 200 - 500 = -300 across. Upwards it is 300 - 100 = 200,
  // and both bounds agree, so short content cannot move.
  view_->setContentExtent({500, 100});
  EXPECT_EQ(view_->minOffset(), (Point{-300, 200})) << "less than the view holds stands at its top";
  EXPECT_EQ(view_->maxOffset(), (Point{0, 200}));
}

TEST_F(ScrollTest, FollowsTheFingerOnItsAxis) {
  began({100, 50});
  // Too short a way to count as a drag. Scrolling later starts from this point, y 58, so reaching
  // 100 moves the content by 42, from -700 to -658. The sideways part is ignored.
  moved({103, 58});
  EXPECT_EQ(view_->offset(), (Point{0, -700})) << "still a tap";
  moved({110, 70}), moved({130, 100});
  EXPECT_TRUE(view_->dragging() && view_->moved());
  EXPECT_EQ(view_->offset(), (Point{0, -658}));
  EXPECT_EQ(view_->lastTouch(), (Point{130, 100}));
  // The finger rests for half a second before it lifts, which uses up its speed.
  frame(0.5f);
  ended({130, 100});
  frame(0.5f);
  EXPECT_EQ(view_->offset(), (Point{0, -658})) << "a finger that rested does not fling";
}

TEST_F(ScrollTest, FlingGoesEquallyFarAtAnyFrameRate) {
  std::vector<float> ways;
  for (float frameTime : {1 / 120.0f, 1 / 60.0f, 1 / 20.0f}) {
    view_->setOffset({0, -700});
    drag(100, 0.2f, frameTime);
    // Measured from the release, so that the comparison covers the fling and not the drag.
    const float released = view_->offset().y;
    for (float t = 0; t < 5; t += frameTime) frame(frameTime);
    ways.push_back(view_->offset().y - released);
  }
  EXPECT_GT(ways[0], 150);
  EXPECT_NEAR(ways[0], ways[1], 5);
  EXPECT_NEAR(ways[1], ways[2], 5);
}

// Beyond an end the content follows the finger at a reduced rate and then returns to exactly the
// bound. Without bouncing it does not leave the bound at all.
TEST_F(ScrollTest, PulledBeyondAnEndItComesBack) {
  drag(-100, 0.5f);
  EXPECT_LT(view_->offset().y, -720);
  EXPECT_GT(view_->offset().y, -760) << "gives way less than the finger";
  for (int i = 0; i < 60; ++i) frame();
  EXPECT_EQ(view_->offset().y, -700);

  view_->setBounces(false);
  drag(-100, 0.5f);
  EXPECT_EQ(view_->offset().y, -700);

  view_->setBounces(true);
  view_->setOffset({0, -100});
  drag(200, 0.05f);  // a hard fling against the other end
  float highest = view_->offset().y;
  // Looks at every frame, because the overshoot is over by the time the loop ends.
  for (int i = 0; i < 120; ++i) frame(), highest = std::max(highest, view_->offset().y);
  EXPECT_GT(highest, 0);
  EXPECT_LT(highest, 200);
  EXPECT_EQ(view_->offset().y, 0);
}

TEST_F(ScrollTest, MovesToAPlaceInTime) {
  const auto watcher = RefPtr<Watcher>::adopt(new Watcher);
  view_->setDelegate(watcher, watcher);
  view_->glideTo({0, -300}, 0.2f);
  frame(0.1f);
  EXPECT_GT(view_->offset().y, -700);
  EXPECT_LT(view_->offset().y, -300);
  EXPECT_EQ(watcher->seen, view_.get());
  // 0.21 s in total is past the glide's 0.2 s, so it must stand exactly on its goal.
  frame(0.11f);
  EXPECT_EQ(view_->offset().y, -300);

  // Half the view is 150, so content height 450 is in the middle. Doubled it lies at 900, and 150
  // - 900 = -750 keeps it there.
  view_->setZoom(2);
  EXPECT_EQ(watcher->zooms, 1);
  EXPECT_EQ(view_->offset().y, -750) << "the middle stays";
}

TEST_F(ScrollTest, GoesOnWhenItComesBack) {
  view_->glideTo({0, -300}, 0.2f);
  frame(0.1f);
  // The view survives this through view_. The glide has to pick up its remaining 0.1 s once the
  // view is back.
  view_->removeFromParent();  // its timers end
  scene()->add(view_);
  frame(0.1f);
  EXPECT_EQ(view_->offset().y, -300);
}

TEST_F(ScrollTest, TopStaysWhenTheViewGrows) {
  // The upper edge is what stays: 400 - 1000 = -600. Shrinking from 400 to 200 at offset 0
  // likewise moves it to -200.
  view_->setViewSize({200, 400});
  EXPECT_EQ(view_->offset().y, -600);
  view_->setOffset({0, 0});
  view_->setViewSize({200, 200});
  EXPECT_EQ(view_->offset().y, -200);
}

TEST_F(ScrollTest, WorksInsideAPanelThatSwallows) {
  view_->removeFromParent(false);
  Panel* panel = Panel::create();
  panel->add(view_);
  scene()->add(panel);
  drag(100, 0.5f);
  EXPECT_GT(view_->offset().y, -700);
  EXPECT_EQ(panel->touched, 1) << "a view does not swallow";
}

TEST_F(ScrollTest, ObeysALayerThatFeedsItWhileItsOwnTouchesAreOff) {
  view_->setTouchEnabled(false);
  drag(100, 0.5f);
  EXPECT_EQ(view_->offset().y, -700);

  // Touches made by hand go straight to the view's methods, as an enclosing layer would pass them
  // on.
  auto* touch = ReleasePool::add(new Touch);
  touch->start = touch->previous = touch->location = {100, 50};
  EXPECT_TRUE(view_->touchBegan(touch));
  // The layer holds the moves back until the finger went 50 units: no jump then.
  touch->previous = {100, 98}, touch->location = {100, 102};
  view_->touchMoved(touch);
  EXPECT_EQ(view_->offset().y, -696);
  view_->touchMoved(touch);
  // The view remembers the last location itself. That is why the next move to 110 adds 8, counted
  // from 102, although previous still says 98.
  EXPECT_EQ(view_->offset().y, -696) << "the same move twice counts once";
  touch->location = {100, 110};
  view_->touchMoved(touch);
  EXPECT_EQ(view_->offset().y, -688);
  view_->touchCancelled(touch);

  touch->location = {100, 301};
  EXPECT_FALSE(view_->touchBegan(touch)) << "outside the view";
}

TEST_F(ScrollTest, ContainerMayComeLaterAndAgain) {
  Node* container = Node::create();
  Node* child = Node::create();
  container->add(child, 1, 7);
  view_->setContainer(container);
  // Setting the same container again must not drop it or its children.
  view_->setContainer(container);
  EXPECT_EQ(view_->container()->child(7), child);
  EXPECT_TRUE(child->onStage());
  // Without a size there is nothing to scroll, and the container stays where it was put.
  drag(100, 0.1f);
  frame(0.1f);
  EXPECT_EQ(view_->offset(), (Point{0, 0}));
}

}  // namespace

// Children added to the view really live in its container, and can be removed by tag or by
// pointer. removeAll empties the container but leaves it in the view.
TEST_F(ScrollTest, WhatIsAddedIsFoundAndRemovedAgain) {
  for (int tag : {1, 2, 3}) view_->add(Node::create(), 0, tag);
  ASSERT_TRUE(view_->child(1));
  view_->remove(1);
  view_->remove(view_->child(2));
  EXPECT_EQ(view_->container()->children().size(), 1u);
  view_->removeAll();
  EXPECT_TRUE(view_->container()->children().empty());
  EXPECT_EQ(view_->container()->parent(), view_);
}
