#include "engine/nodes/Menu.h"

#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"

namespace engine {

namespace {

// What was pressed last, even if its page has been laid out anew since.
struct Press {
  Callback<Node*> action;
  std::string words;
  double at = 0;
};

Press& lastPress() {
  static auto* press = new Press;
  return *press;
}

std::string wordsOn(const Button& button) {
  std::string words;
  for (const auto& part : button.children())
    if (const auto* label = dynamic_cast<const Label*>(part.get())) words += label->text() + '\n';
  return words;
}

}  // namespace

// --- Button

bool Button::init(Node* normal, Node* pressed, Node* disabled, Callback<Node*> action) {
  if (!Node::init()) return false;
  action_ = std::move(action);
  setPicture(normal);
  setPressedPicture(pressed);
  setDisabledPicture(disabled);
  return true;
}

void Button::setPicture(Node* normal) {
  if (normal) setContentSize(normal->contentSize());
  putPicture(normal_, normal);
}

void Button::setPressedPicture(Node* pressed) { putPicture(pressed_, pressed); }
void Button::setDisabledPicture(Node* disabled) { putPicture(disabled_, disabled); }

void Button::putPicture(RefPtr<Node>& place, Node* picture) {
  if (!pictures_) pictures_ = Node::create();
  if (!pictures_->parent()) add(pictures_);

  const RefPtr<Node> old = std::exchange(place, picture);
  if (old && old != normal_ && old != pressed_ && old != disabled_) old->removeFromParent();
  if (picture && picture->parent() != pictures_) {
    picture->removeFromParent(false);
    pictures_->add(picture);
    if (opacity() != 255) picture->setOpacity(opacity());
    if (color() != kWhite) picture->setColor(color());
    // A picture that cannot be added is not kept either: a long chain of nodes would die on the call stack.
    if (picture->parent() != pictures_) place = nullptr;
  }
  for (Node* each : {normal_.get(), pressed_.get(), disabled_.get()}) {
    if (!each) continue;
    each->setAnchor(0.5f, 0.5f);
    each->setPosition(width() / 2, height() / 2);
  }
  showPicture();
}

void Button::showPicture() {
  Node* shown = !enabled_ ? disabled_ : held_ ? pressed_ : normal_;
  if (!shown) shown = normal_;
  for (Node* each : {normal_.get(), pressed_.get(), disabled_.get()})
    if (each) each->setVisible(each == shown);
}

void Button::setEnabled(bool enabled) {
  enabled_ = enabled;
  showPicture();
}

void Button::setOpacity(int opacity) {
  Node::setOpacity(opacity);
  for (Node* each : {normal_.get(), pressed_.get(), disabled_.get()})
    if (each) each->setOpacity(opacity);
}

void Button::setColor(Color color) {
  Node::setColor(color);
  for (Node* each : {normal_.get(), pressed_.get(), disabled_.get()})
    if (each) each->setColor(color);
}

void Button::pressed() {
  held_ = true;
  showPicture();
}

void Button::released() {
  held_ = false;
  showPicture();
}

void Button::activate() {
  // Functions equal nothing, and would keep alive what they hold.
  if (action_.target()) lastPress() = {action_, wordsOn(*this), Touches::shared().secondsSeen()};
  action_(this);
}

void Button::onEnter() {
  Node::onEnter();
  hiddenAt_ = Touches::shared().secondsSeen();
  if (costs_) schedule(call(this, &Button::look));
}

void Button::look() {
  if (!visibleWithAncestors()) hiddenAt_ = Touches::shared().secondsSeen();
}

bool Button::takesFinger() const {
  constexpr double kRow = 1;  // seconds between two presses
  if (!costs_ || !Touches::shared().isHasty(hiddenAt_)) return true;
  const Press& last = lastPress();
  return last.action == action_ && last.words == wordsOn(*this) &&
         Touches::shared().secondsSeen() - last.at < kRow;
}

// --- Menu

Menu::Menu() { setTouchPriority(-128, true); }

bool Menu::init() {
  if (!Layer::init()) return false;
  setPosition(Director::shared().center());
  setTouchEnabled(true);
  return true;
}

void Menu::setPriority(int priority) { setTouchPriority(priority, true); }

void Menu::alignHorizontally(float gap) { align(true, gap); }
void Menu::alignVertically(float gap) { align(false, gap); }

void Menu::align(bool horizontally, float gap) {
  const auto length = [=](const Node* node) {
    return horizontally ? node->width() * node->scaleX() : node->height() * node->scaleY();
  };
  float total = -gap;
  for (const auto& button : children()) total += length(button) + gap;
  float at = -total / 2;
  for (const auto& button : children()) {
    if (horizontally)
      button->setPosition(at + length(button) * button->anchor().x, 0);
    else
      button->setPosition(0, -at - length(button) * (1 - button->anchor().y));
    at += length(button) + gap;
  }
}

void Menu::onExit() {
  letGo();
  Layer::onExit();
}

// Where buttons overlap, the uppermost one counts.
Button* Menu::buttonAt(Point world) const {
  const auto all = children();
  for (size_t i = all.size(); i-- > 0;) {
    auto* button = dynamic_cast<Button*>(all[i].get());
    if (button && button->enabled() && button->contains(world) && button->reachable(world)) return button;
  }
  return nullptr;
}

bool Menu::touchBegan(Touch* touch) {
  if (!enabled_) return false;
  Button* button = buttonAt(touch->location);
  if (!button) return false;
  // A second finger is kept from what lies below, and presses nothing; so is a hasty one.
  if (finger_ || !button->takesFinger()) return true;
  letGo();  // in case the end of the last touch got lost
  finger_ = touch;
  button_ = button;
  area_ = button->bounds();
  press(true);
  return true;
}

// Buttons shrink or grow when they are pressed: the place that the finger came onto counts.
bool Menu::inside(Point world) const {
  return button_->parent() == this && area_.contains(toLocal(world)) && button_->reachable(world);
}

void Menu::press(bool down) {
  if (pressed_ == down) return;
  pressed_ = down;
  const RefPtr<Button> button = button_;
  if (down)
    button->pressed();
  else
    button->released();
}

void Menu::letGo() {
  finger_ = nullptr;
  const RefPtr<Button> button = std::exchange(button_, nullptr);
  if (std::exchange(pressed_, false)) button->released();
}

void Menu::touchMoved(Touch* touch) {
  if (finger_ != touch || !button_) return;
  // Whoever drags a list by one of its buttons does not press it.
  for (const Node* node = parent(); node; node = node->parent())
    if (const auto* view = dynamic_cast<const Draggable*>(node); view && view->scrolling()) return letGo();
  press(inside(touch->location));
}

void Menu::touchEnded(Touch* touch) {
  if (finger_ != touch || !button_) return;
  // The hooks and the action may take the button and this menu away.
  const RefPtr<Menu> keep(this);
  const RefPtr<Button> button = button_;
  if (touch->location != touch->previous) press(inside(touch->location));
  const bool acts = pressed_ && button->enabled() && button->parent() == this;
  letGo();
  if (acts) button->activate();
}

void Menu::touchCancelled(Touch* touch) {
  if (finger_ == touch) letGo();
}

}  // namespace engine
