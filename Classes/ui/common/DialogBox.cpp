/*
 * Builds the frame, backdrop, crest and message of a small dialog, and narrows the message until
 * its lines are about equally long. initFrame has to run before keepFieldAbove, because the field
 * is rebuilt inside frame_.
 */
#include "Classes/ui/common/DialogBox.h"

#include "Classes/ui/common/Backdrop.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kFrameTag = 92;
constexpr float kFieldBottom = 128, kFieldTop = 352, kGap = 12;

// Takes only as much of its box as it needs for the same number of lines: no word is left over on the last.
class Message : public Label {
 public:
  CREATE(Message)
  void setText(const std::string& text) override {
    // A style other than the last narrowed one was set from outside and counts as the new given
    // style. Without this test a second text would start from the width to which the first was
    // narrowed.
    if (style() != narrowed_) given_ = style();
    setStyle(given_);
    Label::setText(text);
    narrowed_ = given_;
    if (text.empty()) return;
    const int count = lines();
    float tooNarrow = 0, width = given_.box.width;
    // Halves the range between a width that needs more lines and one that keeps the count. From
    // 424 it tries 212 first: if that takes more lines, the search goes on between 212 and 424,
    // else between 0 and 212. It ends when the two are at most 4 points apart.
    while (width - tooNarrow > 4) {
      const float middle = (tooNarrow + width) / 2;
      setBox({middle, given_.box.height});
      (lines() > count ? tooNarrow : width) = middle;
    }
    // The last width tried may have been too narrow, so the one known to keep the count is set
    // again.
    setBox({width, given_.box.height});
    narrowed_ = style();
  }

 private:
  TextStyle given_, narrowed_;
};

}  // namespace

Label* DialogBox::initFrame(const std::string& text) {
  Layer::init();
  setTouchPriority(priority::kDialog, true);
  setTouchEnabled(true);
  frame_ = addFrame(this, Style::Window, kFrame, Director::shared().center(), {.z = 2, .tag = kFrameTag});
  addField(kFieldBottom);
  crest_ = addIcon(frame_, "UI/dialog_crest.png", {kFrame.width / 2, kFrame.height - 52}, {.z = 1});

  auto* message = Message::create("", TextStyle{.box = {424, 220}});
  message->setText(text);
  message->setAnchor(0.5f, 1);
  message->setPosition(kFrame.width / 2, kFrame.height / 2 + 100);
  frame_->add(message, 3);
  return message;
}

void DialogBox::addField(float bottom) {
  if (field_) field_->removeFromParent();
  field_ = addGroup(frame_);
  addBackdrop(field_, {32, bottom, kFrame.width - 64, kFieldTop - bottom});
}

void DialogBox::keepFieldAbove(float top) {
  // An answer that reaches up to 130 moves the field's lower edge from 128 to 142; at 116 or below
  // nothing changes.
  if (top + kGap > kFieldBottom) addField(top + kGap);
}

DVMenuItem* DialogBox::addCloseButton(Node* parent) {
  return addButton(parent, kCloseButton, "", {kFrame.width - 39, kFrame.height - 40},
                   call(this, &DialogBox::closeMenu), {.z = 3, .priority = priority::kDialogMenu});
}
