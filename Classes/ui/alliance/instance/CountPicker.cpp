/*
 * Builds the window with the count and its buttons, and keeps the count at 1 or more. Raising asks
 * the derived class through isCanConvertd, and a refusal goes to refuseMore.
 */
#include "Classes/ui/alliance/instance/CountPicker.h"

namespace {

constexpr int kMenuPriority = -320;

}  // namespace

// The label starts with "1" to match count_. countChanged is not called here, so a derived class
// sets its own first texts.
Node* CountPicker::initPicker(float countY) {
  Layer::init();
  setTouchPriority(priority::kDialog, true);
  setTouchEnabled(true);
  Node* middle = Node::create();
  middle->setPosition(designOrigin() + Point{500, 320});
  add(middle);
  addFrame(middle, Style::Window, {650, 453}, {});
  addIcon(middle, "numBg.png", {0, countY});
  NumRF_ = addLabel(middle, "1", {0, countY}, {.size = 28, .fit = 110, .z = 2});

  const Callback<Node*> action = call(this, &CountPicker::buyTicketActions);
  buttons_ = addMenu(middle, kMenuPriority);
  addButton(buttons_, kPlusButton, "", {130, countY}, action, {.tag = kRaise});
  addButton(buttons_, kMinusButton, "", {-130, countY}, action, {.tag = kLower});
  addButton(buttons_, kLitButton, tr("confirm"), {0, -150}, action, {.tag = kConfirm, .costs = true});
  addButton(middle, kCloseButton, "", {285, 180}, call(this, &CountPicker::close),
            {.priority = kMenuPriority});
  return middle;
}

// Needs the menu from initPicker. The close button is not in that menu and keeps working.
void CountPicker::disable() {
  for (const int tag : {kConfirm, kRaise, kLower}) buttons_->child<Button>(tag)->setEnabled(false);
}

void CountPicker::buyTicketActions(Node* sender) {
  // The count is not tested again here; that is left to the derived confirm.
  if (sender->tag() == kConfirm) return confirm();
  const int wanted = count_ + (sender->tag() == kRaise ? 1 : -1);
  if (wanted < 1) return toast("TipsMinText");
  // Only raising is tested, so the player can still go down when the limit has sunk below his
  // count. refuseMore may close the window, hence the return.
  if (wanted > count_ && !isCanConvertd(wanted)) return refuseMore();
  count_ = wanted;
  NumRF_->setText(amountText(count_));
  countChanged();
}
