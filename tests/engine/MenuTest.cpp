/*
 * Drives buttons with simulated fingers and checks when they press, release and act, and which
 * touches they leave to what lies below. A recording button appends a letter for each step to a
 * string of the fixture, so that a whole gesture is compared as one word such as "pra". Beneath
 * the menu lies a layer that counts the touches reaching it, and between them a clipping panel
 * that can be narrowed, hidden or removed. The fixture holds counted references to all of these,
 * so a test can take them off the stage and go on using them. The last test needs no stage and
 * looks at the pictures of a button alone.
 */
#include "engine/nodes/Menu.h"

#include "engine/nodes/ClipNode.h"
#include "engine/nodes/ScrollView.h"
#include "engine/scene/Touches.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// Writes down what happens to it: p = pressed, r = released, a = action.
class Recorder : public Button {
 public:
  CREATE(Recorder)
  bool init(Size size, std::string* story) {
    // An empty node serves as the picture, because the button takes its size from it.
    Node* picture = Node::create();
    picture->setContentSize(size);
    story_ = story;
    return Button::init(picture, nullptr, nullptr, call(this, &Recorder::act));
  }
  void pressed() override {
    Button::pressed();
    *story_ += "p";
    // Shrinks to 80 x 32 about its middle, so a finger near the rim is suddenly outside the drawn
    // button.
    if (shrinks) setScale(0.8f);
  }
  void released() override {
    Button::released();
    *story_ += "r";
    setScale(1);
  }
  bool shrinks = false;

 private:
  // Writes "?" when the action names anyone but this button as its sender.
  void act(Node* sender) { *story_ += sender == this ? "a" : "?"; }
  std::string* story_;
};

// A layer that is asked after the buttons, and claims every finger that they leave to it.
class Below : public Layer {
 public:
  CREATE(Below)
  bool init() override {
    setTouchPriority(0, true);
    setTouchEnabled(true);
    return Layer::init();
  }
  bool touchBegan(Touch*) override {
    // Counts fingers that go down, not their moves or ends.
    ++touched;
    return true;
  }
  int touched = 0;
};

class Cover : public Below {
 public:
  // Says that it is a window, so that lying over the button counts as hiding it, though the button
  // stays on stage and visible.
  CREATE(Cover)
  bool isWindow() const override { return true; }
};

class MenuTest : public support::Stage {
 protected:
  // A button of 100 x 40 in the middle of the window.
  void SetUp() override {
    Stage::SetUp();
    below_ = Below::create();
    scene()->add(below_);
    panel_ = ClipNode::create();
    // As large as the window, so it cuts nothing off until a test makes it smaller.
    panel_->setContentSize(Director::shared().windowSize());
    scene()->add(panel_);
    button_ = Recorder::create(Size{100, 40}, &story_);
    menu_ = Menu::create(button_);
    panel_->add(menu_);
    middle_ = Director::shared().center();
  }

  // Declared first and so destroyed last, since the buttons write into it through a plain pointer.
  std::string story_;
  RefPtr<Below> below_;
  RefPtr<ClipNode> panel_;
  RefPtr<Recorder> button_;
  RefPtr<Menu> menu_;
  Point middle_;
};

TEST_F(MenuTest, FingerPressesReleasesAndActs) {
  // The button reaches 20 up from the middle, so 60 is well outside.
  const Point on = middle_, off = middle_ + Point{0, 60};
  began(on), ended(on);
  // The release comes before the action: a button is back to normal by the time its action runs.
  EXPECT_EQ(story_, "pra");

  story_.clear();
  began(on), moved(off), ended(off);
  EXPECT_EQ(story_, "pr") << "slid off";

  story_.clear();
  began(on), moved(off), moved(on), ended(on);
  // Sliding off releases and sliding back presses again, but the action comes once, when the
  // finger lifts.
  EXPECT_EQ(story_, "prpra") << "slid off and back";

  story_.clear();
  began(on), Touches::shared().cancelAll();
  EXPECT_EQ(story_, "pr") << "cancelled";

  story_.clear();
  // Leaving the stage releases the button, and the finger that lifts afterwards finds nothing to
  // act on.
  began(on), panel_->removeFromParent(false), ended(on);
  EXPECT_EQ(story_, "pr") << "left the stage";
}

TEST_F(MenuTest, WhatCostsIsNotPressedByTheTapThatFollowsTheOneThatBroughtItUp) {
  const RefPtr<Node> cover = Cover::create(), page = Node::create();
  scene()->add(page);
  // Taken out of the panel and into a page of its own, which can be hidden and shown as a whole;
  // `false` keeps the menu's timers and actions.
  menu_->removeFromParent(false), page->add(menu_);
  button_->setCosts(true);
  // Three ways to go and come back: off the stage and on again, invisible and visible, covered by
  // a window and uncovered. The rules below hold for each.
  const std::pair<std::function<void()>, std::function<void()>> comings[] = {
      {[&] { page->removeFromParent(); }, [&] { scene()->add(page); }},
      {[&] { page->setVisible(false); }, [&] { page->setVisible(true); }},
      {[&] { scene()->add(cover); }, [&] { cover->removeFromParent(); }}};
  // Any letter in the story means that the button took the finger.
  const auto pressedBy = [&](Point finger) {
    story_.clear();
    tap(finger);
    return !story_.empty();
  };
  // Both points lie on the button, which reaches 50 to each side, but 90 apart from each other.
  const Point left = middle_ - Point{45, 0}, right = middle_ + Point{45, 0};
  for (const auto& [hide, show] : comings) {
    // The tap falls on the left while the button is away, and the button shows up right after it.
    // Six frames later a tap on the same spot is taken for a repetition and refused.
    hide(), frames(60), tap(left), show(), frames(6);
    EXPECT_FALSE(pressedBy(left)) << &hide - &comings[0].first;
    EXPECT_TRUE(pressedBy(right)) << "it is not where the last finger was";
    // With 20 frames between showing and tapping the same tap counts.
    hide(), frames(60), tap(left), show(), frames(20);
    EXPECT_TRUE(pressedBy(left)) << "it could be seen";
    // Away for six frames only, and with no tap in that time, the button counts as the one that
    // was there before.
    hide(), frames(6), show();
    EXPECT_TRUE(pressedBy(left)) << "the same again";
    hide(), frames(60), tap(left), show();
    // Three more taps, six frames apart, all on the same spot; after them the next one has to get
    // through.
    for (int taps = 0; taps < 3; ++taps) frames(6), pressedBy(left);
    EXPECT_TRUE(pressedBy(left)) << "whoever goes on is taken at his word";
    hide(), frames(70), show();
    EXPECT_TRUE(pressedBy(left)) << "a tap after a pause means what is there";
    // The same course as the refused one, but a button that costs nothing takes the tap at once.
    hide(), frames(60), tap(left), show(), button_->setCosts(false);
    EXPECT_TRUE(pressedBy(left)) << "it costs nothing";
    button_->setCosts(true);
  }
}

TEST_F(MenuTest, ButtonThatShrinksWhenPressedActsAtItsRim) {
  button_->shrinks = true;
  // 48 from the middle is inside the full half width of 50 but outside the shrunk one of 40. The
  // small move makes the menu look again while the button is shrunk.
  const Point rim = middle_ + Point{48, 0};
  began(rim), moved(rim + Point{0.5f, 0}), ended(rim);
  EXPECT_EQ(story_, "pra");
}

TEST_F(MenuTest, ActionMayTakeTheWholePanelAway) {
  WeakPtr<Menu> menu = menu_;
  // With the fixture's references to menu and button gone, only the panel keeps them, and the
  // action lets go of the panel. The button is then destroyed unless its own call holds it.
  menu_ = nullptr;
  button_->setAction([this](Node*) {
    panel_->removeFromParent();
    panel_ = nullptr;
    story_ += "closed";
  });
  button_ = nullptr;
  began(middle_), ended(middle_);
  frame();
  // The new action replaced the recording one, so "closed" stands where the "a" would be.
  EXPECT_EQ(story_, "prclosed");
  EXPECT_FALSE(menu.get());
}

TEST_F(MenuTest, SwallowsOnlyOverAButtonThatCanBePressed) {
  // True when the layer below was asked, that is when the menu did not swallow the finger.
  const auto reachesBelow = [this](Point where) {
    const int before = below_->touched;
    began(where), ended(where);
    return below_->touched > before;
  };
  EXPECT_FALSE(reachesBelow(middle_));
  EXPECT_TRUE(reachesBelow(middle_ + Point{60, 0})) << "beside the button";

  button_->setEnabled(false);
  EXPECT_TRUE(reachesBelow(middle_)) << "disabled button";
  button_->setEnabled(true);

  button_->setVisible(false);
  EXPECT_TRUE(reachesBelow(middle_)) << "hidden button";
  button_->setVisible(true);

  panel_->setVisible(false);
  EXPECT_TRUE(reachesBelow(middle_)) << "hidden panel";
  panel_->setVisible(true);

  // The panel now ends at the middle of the window: 10 to the right the button is cut off, 10 to
  // the left it can still be pressed.
  panel_->setContentSize({middle_.x, 640});
  EXPECT_TRUE(reachesBelow(middle_ + Point{10, 0})) << "cut off by the panel";
  EXPECT_FALSE(reachesBelow(middle_ - Point{10, 0}));

  menu_->setEnabled(false);
  EXPECT_TRUE(reachesBelow(middle_ - Point{10, 0})) << "disabled menu";
  // Disabling the menu leaves the button's own state alone.
  EXPECT_TRUE(button_->enabled());
}

TEST_F(MenuTest, SecondFingerPressesNothing) {
  began(middle_, 1);
  // The second finger lands on the same button, 20 from the first, and must neither press it again
  // nor release it for the first one.
  began(middle_ + Point{20, 0}, 2);
  ended(middle_ + Point{20, 0}, 2);
  EXPECT_EQ(story_, "p");
  ended(middle_, 1);
  EXPECT_EQ(story_, "pra");
}

TEST_F(MenuTest, ListDraggedByAButtonDoesNotPressIt) {
  ScrollView* view = ScrollView::create(Size{400, 200});
  // The content is 1000 high in a view of 200, so there is something to drag.
  view->setContentExtent({400, 1000});
  scene()->add(view);
  Menu* rowMenu = Menu::create(Recorder::create(Size{100, 40}, &story_));
  rowMenu->setPosition(100, 100);
  view->add(rowMenu);

  began({100, 100}), moved({100, 130}), moved({100, 150}), ended({100, 150});
  // Once the list takes the finger over, the button is released without its action.
  EXPECT_EQ(story_, "pr");
}

TEST(Button, ShowsThePictureOfItsState) {
  Node *normal = Node::create(), *pressed = Node::create(), *disabled = Node::create();
  normal->setContentSize({80, 30});
  Button* button = Button::create(normal, pressed, disabled, nullptr);
  EXPECT_EQ(button->contentSize(), (Size{80, 30}));
  // Names the visible pictures, so a single letter also proves that the other two are hidden.
  const auto shown = [&] {
    return std::string(normal->visible() ? "n" : "") + (pressed->visible() ? "p" : "") +
           (disabled->visible() ? "d" : "");
  };
  EXPECT_EQ(shown(), "n");
  button->pressed();
  EXPECT_EQ(shown(), "p");
  button->released();
  button->setEnabled(false);
  EXPECT_EQ(shown(), "d");
  // The button is still disabled here; without a picture for that state it falls back to the
  // normal one.
  button->setDisabledPicture(nullptr);
  EXPECT_FALSE(disabled->parent());
  EXPECT_TRUE(normal->visible());

  Button* bare = Button::create(nullptr, nullptr, nullptr, nullptr);
  bare->setContentSize({10, 10});
  // Without pictures and without an action these calls have nothing to do, and the size set by
  // hand must stay.
  bare->pressed(), bare->released(), bare->activate();
  EXPECT_EQ(bare->contentSize(), (Size{10, 10}));
}

}  // namespace
