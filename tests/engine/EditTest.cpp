/*
 * Plays the part of the on-screen keyboard for an edit box. Text, erasing and return go in through
 * static functions of EditBox, which act on whichever box is being edited, so a test first taps
 * the box or calls begin(). The fixture hangs the box under a page node of its own, logs the
 * delegate's calls as one string and notes what the keyboard callback was told. The tests compare
 * these with the box's text and its editing state.
 */
#include "engine/nodes/EditBox.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// Strings the calls together in the order they come, so one comparison checks which were made, how
// often and in what order.
class Listener : public Object, public EditDelegate {
 public:
  void editBegan(EditBox*) override { story += "began "; }
  void editChanged(EditBox* box, const std::string& text) override { story += "'" + text + "' "; }
  void editReturned(EditBox*) override { story += "return "; }
  void editEnded(EditBox*) override { story += "ended "; }
  std::string story;
};

// A window that takes every finger from what it covers.
class Window : public Layer {
 public:
  CREATE(Window)
  bool init() override {
    setTouchPriority(-300, true);
    setTouchEnabled(true);
    return Layer::init();
  }
  bool isWindow() const override { return true; }
  bool touchBegan(Touch*) override { return true; }
};

class EditTest : public support::Stage {
 protected:
  // The edit box is 200 x 50 large, with its middle at (300, 300).
  void SetUp() override {
    // The base comes first, since scene() is used below; TearDown goes the other way round.
    Stage::SetUp();
    listener_ = RefPtr<Listener>::adopt(new Listener);
    // A parent between scene and box lets tests hide or remove the box through it. The fixture's
    // own reference keeps it alive while it is off the stage.
    page_ = Node::create();
    scene()->add(page_);
    box_ = EditBox::create(Size{200, 50}, nullptr);
    box_->setPosition(300, 300);
    box_->setDelegate(listener_, listener_);
    page_->add(box_);
    EditBox::onKeyboard([this](bool shown, Rect field) { keyboard_ = shown, field_ = field; });
  }
  void TearDown() override {
    // The callback is static and holds this fixture's address, so it must go before the fixture
    // does.
    EditBox::onKeyboard(nullptr);
    Stage::TearDown();
  }

  RefPtr<Listener> listener_;
  RefPtr<Node> page_;
  RefPtr<EditBox> box_;
  bool keyboard_ = false;
  Rect field_;
};

TEST_F(EditTest, TapTypeReturn) {
  // Nothing is being edited yet, so this text goes nowhere, and it must not turn up once the box
  // is tapped.
  EditBox::typed("lost");
  EXPECT_EQ(box_->text(), "");
  tap({300, 300});
  EXPECT_TRUE(keyboard_);
  // The field is told by its lower left corner: 300 - 200 / 2 and 300 - 50 / 2.
  EXPECT_EQ(field_, (Rect{200, 275, 200, 50}));
  // A single-line box drops the line feed from typed text. Only returnPressed() ends the editing.
  EditBox::typed("a\n");
  EditBox::returnPressed();
  EXPECT_EQ(listener_->story, "began 'a' return ended ");
  EXPECT_FALSE(keyboard_);
  EXPECT_FALSE(EditBox::current());
}

TEST_F(EditTest, CountsCharactersNotBytes) {
  box_->setMaxLength(4);
  box_->begin();
  EditBox::typed("Привет");
  // Four letters of two bytes each: a limit on bytes would have left two.
  EXPECT_EQ(box_->text(), "Прив");
  EditBox::typed("x");
  EXPECT_EQ(box_->text(), "Прив");
  EditBox::erase();
  EXPECT_EQ(box_->text(), "При");
  // Three characters are held and four allowed, so only the first new one fits. The byte 0xff
  // occurs nowhere in UTF-8 and must not get into the text.
  EditBox::typed(
      "你\xff"
      "好");
  EXPECT_EQ(box_->text(), "При你");
  // The limit holds for typing, not for setText(): all 16 characters stay, and typing neither adds
  // to them nor cuts them.
  box_->setText("too long already");
  EditBox::typed("x");
  EXPECT_EQ(box_->text(), "too long already");
}

TEST_F(EditTest, ComposedTextCountsWhenItIsAccepted) {
  box_->begin();
  EditBox::composing("ni");
  // Text still being composed is not part of text() until typed() delivers the accepted form.
  EXPECT_EQ(box_->text(), "");
  EditBox::typed("你");
  EXPECT_EQ(box_->text(), "你");
}

TEST_F(EditTest, ReturnInAMultiLineFieldIsALineFeed) {
  box_->setMultiLine(true);
  box_->begin();
  EditBox::typed("a");
  EditBox::returnPressed();
  EXPECT_EQ(box_->text(), "a\n");
  EXPECT_TRUE(box_->editing());
}

TEST_F(EditTest, EndsWhenTheFieldIsLeft) {
  // Each way undoes itself, so that the next round starts with a box that can be tapped, and
  // coming back must not resume the editing. For the hidden page a frame runs before it is shown
  // again.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"tap elsewhere",
       [&] {
         tap({10, 10});
       }},
      {"tap on a window above",
       [&] {
         Window* window = Window::create();
         scene()->add(window);
         tap({10, 10});
         window->removeFromParent();
       }},
      {"hidden", [&] { box_->setVisible(false), box_->setVisible(true); }},
      {"page hidden", [&] { page_->setVisible(false), frame(), page_->setVisible(true); }},
      {"disabled", [&] { box_->setEnabled(false), box_->setEnabled(true); }},
      {"off the stage", [&] { page_->removeFromParent(false), scene()->add(page_); }},
  };
  for (const auto& [name, leave] : ways) {
    listener_->story.clear();
    tap({300, 300});
    // A second tap inside the box must neither end the editing nor begin it again; the story below
    // would show it.
    tap({310, 300});
    EXPECT_TRUE(box_->editing()) << name;
    leave();
    EXPECT_FALSE(box_->editing()) << name;
    EXPECT_EQ(listener_->story, "began ended ") << name;
  }
}

TEST_F(EditTest, OnlyOneFieldIsEdited) {
  EditBox* other = EditBox::create(Size{200, 50}, nullptr);
  page_->add(other);
  other->begin();
  box_->begin();
  EXPECT_TRUE(box_->editing());
  EXPECT_FALSE(other->editing());
  // The box goes while it is still being edited. After the last references are dropped and a frame
  // has run, typing must find no box instead of reaching a deleted one.
  page_->removeFromParent();
  page_ = nullptr, box_ = nullptr;
  frame();
  EditBox::typed("x");
}

}  // namespace
