/*
 * Lets one field at a time take text from the shell. begin() makes a box the current one, watches
 * for touches and tells the keyboard listener; typed(), composing(), erase() and returnPressed()
 * then act on that box until end() undoes this. Accepted text and the part still being composed
 * are kept apart, and showText() joins them for display only.
 */
#include "engine/nodes/EditBox.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/nodes/ClipNode.h"
#include "engine/scene/Touches.h"

namespace engine {
namespace {

constexpr float kPadding = 10, kCaret = 2;

// Weak, so that being edited does not keep a box alive.
WeakPtr<EditBox> editing_;
std::function<void(bool, Rect)> keyboard_;

void tellKeyboard(bool shown, const EditBox* box) {
  if (!keyboard_) return;
  keyboard_(shown, box->toWorldTransform().apply(Rect{0, 0, box->width(), box->height()}));
}

}  // namespace

bool EditBox::init(Size size, NineSlice* background) {
  if (!Node::init()) return false;
  setContentSize(size);
  if (background) {
    background->setContentSize(size);
    background->setPosition(size.width / 2, size.height / 2);
    add(background, -1);  // below the caret, which the box draws itself
  }
  field_ = ClipNode::create();
  // A box narrower than both paddings gets a field of width 0: 15 wide would otherwise give -5.
  field_->setContentSize({std::max(0.0f, size.width - 2 * kPadding), size.height});
  field_->setPosition(kPadding, 0);
  add(field_);
  label_ = Label::create("", TextStyle{.align = Align::Left});
  placeholder_ = Label::create("", TextStyle{.align = Align::Left});
  placeholder_->setColor(kGray);
  field_->add(placeholder_);
  field_->add(label_);
  showText();
  return true;
}

// --- Look

void EditBox::setPlaceholder(const std::string& text, Color color) {
  placeholder_->setText(text);
  placeholder_->setColor(color);
  showText();
}

void EditBox::setStyle(float fontSize, Color color) {
  for (Label* label : {label_.get(), placeholder_.get()}) {
    TextStyle style = label->style();
    style.size = fontSize;
    label->setStyle(style);
  }
  label_->setColor(color);
  showText();
}

void EditBox::setMultiLine(bool on) {
  multiLine_ = on;
  for (Label* label : {label_.get(), placeholder_.get()})
    label->setBox(on ? Size{field_->width(), 0} : Size{});
  showText();
}

// The end of the text is in sight while it is typed, the beginning otherwise.
void EditBox::showText() {
  label_->setText(text_ + composing_);
  placeholder_->setVisible(label_->text().empty());
  const Size field = field_->contentSize();
  for (Label* label : {label_.get(), placeholder_.get()}) {
    // A label 130 wide in a field of 100 gives 130 + 2 - 100 = 32: the text moves left by that
    // much, which leaves room for the caret at its end.
    const float beyondX = editing() ? std::max(0.0f, label->width() + kCaret - field.width) : 0;
    const float beyondY = editing() ? std::max(0.0f, label->height() + kPadding - field.height) : 0;
    label->setAnchor(0, multiLine_ ? 1 : 0.5f);
    // Several lines hang from the top. A label 90 high in a field of 60 has beyondY 40, so its top
    // goes to 60 - 5 + 40 = 95 and its lower end to 5.
    if (multiLine_)
      label->setPosition(0, field.height - kPadding / 2 + beyondY);
    else
      label->setPosition(-beyondX, field.height / 2);
  }
}

void EditBox::draw(Renderer& renderer, const Transform& world) {
  // Counted from beganAt_, the caret is lit for the first half of each second, so it shows as soon
  // as typing begins.
  if (!editing() || std::fmod(Clock::steady() - beganAt_, 1) >= 0.5) return;
  const float lineHeight = label_->style().size * 1.2f;
  Point at{0, multiLine_ ? height() - kPadding / 2 - lineHeight : (height() - lineHeight) / 2};
  if (!label_->text().empty())
    at = label_->toParentTransform().apply(label_->caret(characterCount(label_->text())));
  const Color color = label_->color();
  // The point is in the field's space; the field lies at y 0 in the box, so only its x is added.
  renderer.drawRect({field_->position().x + at.x, at.y, kCaret, lineHeight}, world,
                    {color.r, color.g, color.b, 255});
}

// --- Typing

EditBox* EditBox::current() { return editing_; }

void EditBox::onKeyboard(std::function<void(bool, Rect)> listener) { keyboard_ = std::move(listener); }

void EditBox::setDelegate(EditDelegate* delegate, Object* owner) { delegate_ = {delegate, owner}; }

void EditBox::begin() {
  if (!enabled_ || !shown() || editing()) return;
  const RefPtr<EditBox> keep(this);
  // The other box has to end first: its end() clears editing_ and the shared onDown, which are set
  // for this box below.
  if (EditBox* other = current()) other->end();
  editing_ = this;
  beganAt_ = Clock::steady();
  Touches::shared().onDown = call(this, &EditBox::fingerDown);
  schedule(call(this, &EditBox::endWhenHidden));
  showText();
  tellKeyboard(true, this);
  if (EditDelegate* told = delegate()) told->editBegan(this);
}

void EditBox::end() {
  if (!editing()) return;
  const RefPtr<EditBox> keep(this);
  // Cleared before anybody is told, so that a listener or delegate calling end() again returns at
  // once, and showText() goes back to the beginning of the text.
  editing_ = nullptr;
  composing_.clear();
  Touches::shared().onDown = nullptr;
  unschedule(call(this, &EditBox::endWhenHidden));
  showText();
  tellKeyboard(false, this);
  if (EditDelegate* told = delegate()) told->editEnded(this);
}

bool EditBox::shown() const { return onStage() && visibleWithAncestors(); }

// Scheduled while typing, since an ancestor may be hidden without setVisible() of this box being
// called.
void EditBox::endWhenHidden() {
  if (!shown()) end();
}

void EditBox::fingerDown(Touch* touch) {
  if (!contains(touch->location)) end();
}

void EditBox::setText(const std::string& text) {
  text_ = text;
  composing_.clear();
  showText();
}

void EditBox::change(const std::string& text) {
  // The delegate may let go of the last other reference to this box.
  const RefPtr<EditBox> keep(this);
  setText(text);
  if (EditDelegate* told = delegate()) told->editChanged(this, text_);
}

void EditBox::typed(const std::string& text) {
  EditBox* box = current();
  if (!box) return;
  std::u32string characters = decodeUtf8(text);
  // Drops the Unicode replacement character, delete and control characters; a line break stays in
  // a multi-line box only.
  std::erase_if(characters, [&](char32_t c) {
    return c == 0xFFFD || c == 0x7F || (c < 0x20 && !(c == '\n' && box->multiLine_));
  });
  if (box->maxLength_ > 0) {
    // The max keeps the unsigned difference from wrapping when setText() has put in more than the
    // limit. With a limit of 10, 7 characters leave room for 3, and 12 leave 12 - 12 = 0.
    const size_t room =
        std::max<size_t>(box->maxLength_, characterCount(box->text_)) - characterCount(box->text_);
    characters.resize(std::min(characters.size(), room));
  }
  if (characters.empty()) return box->setText(std::string(box->text_));  // only drops what was being composed
  box->change(box->text_ + encodeUtf8(characters));
}

// Neither counted against the maximum length nor reported to the delegate until it arrives through
// typed().
void EditBox::composing(const std::string& text) {
  if (EditBox* box = current()) {
    box->composing_ = text;
    box->showText();
  }
}

void EditBox::erase() {
  EditBox* box = current();
  if (!box || box->text_.empty()) return;
  // Decoded first, so that a whole code point goes and not a single byte of it.
  std::u32string characters = decodeUtf8(box->text_);
  characters.pop_back();
  box->change(encodeUtf8(characters));
}

void EditBox::returnPressed() {
  const RefPtr<EditBox> box = current();
  if (!box) return;
  if (box->multiLine_) return typed("\n");
  // Told before end(), so editReturned comes ahead of editEnded. If the delegate has ended the
  // editing itself, the end() below does nothing.
  if (EditDelegate* told = box->delegate()) told->editReturned(box);
  box->end();
}

// --- Stage and touches

void EditBox::setPriority(int priority) {
  priority_ = priority;
  if (onStage()) registerTouches();
}

// The field takes over a lower priority from what lies around it, so that it works inside any panel.
void EditBox::registerTouches() {
  const int around = parent() ? Touches::shared().priorityAround(parent(), priority_) : priority_;
  Touches::shared().add(this, std::min(priority_, around), true);
}

void EditBox::setEnabled(bool enabled) {
  enabled_ = enabled;
  if (!enabled) end();
}

void EditBox::setVisible(bool visible) {
  Node::setVisible(visible);
  if (!visible) end();
}

void EditBox::onEnter() {
  Node::onEnter();
  registerTouches();
}

void EditBox::onExit() {
  end();
  Touches::shared().remove(this);
  Node::onExit();
}

bool EditBox::touchBegan(Touch* touch) {
  return enabled_ && contains(touch->location) && reachable(touch->location);
}

// Typing starts when the finger lifts inside the box; one that slid off starts nothing.
void EditBox::touchEnded(Touch* touch) {
  if (contains(touch->location)) begin();
}

}  // namespace engine
