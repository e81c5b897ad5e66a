/*
 * Assembles message boxes from a text, a list of answers and a form, and handles their closing.
 * The creators go through `open`, which sets up the frame, lays out the message and hands each
 * answer to `addAnswer`. `price` and `choice` fill in the two common kinds of answer. The finished
 * dialog has no parent yet; the opener adds it.
 */
#include "Classes/ui/common/SmallDialog.h"

#include "Classes/core/DvGM.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/ui/shop/ShopUICtrol.h"

namespace {

constexpr int kHidesParentTag = 135;

}  // namespace

bool SmallDialog::init() {
  // The frame must stand before the close button is put into it.
  initNOClose();
  closeItem_ = addCloseButton(frame_);
  return true;
}

bool SmallDialog::initNOClose() {
  smallLabel_ = initFrame("");
  return true;
}

SmallDialog* SmallDialog::open(const std::string& message, std::initializer_list<Answer> answers,
                               const Form& form) {
  auto* dialog = ReleasePool::add(new SmallDialog);
  // `None` leaves `closeItem_` empty, while `Hidden` makes the button and only hides it.
  if (form.closing == Closing::None)
    dialog->initNOClose();
  else
    dialog->init();
  dialog->unasked_ = form.unasked;
  if (form.closing == Closing::Hidden) dialog->closeItem_->setVisible(false);

  Label* label = dialog->smallLabel_;
  if (form.text == Text::Wide) label->setBox({584, 220});
  if (form.text == Text::Left) label->setStyle({.box = {524, 220}, .align = startOfReading(Align::Left)});
  label->setText(message);
  for (const Answer& answer : answers) dialog->addAnswer(answer);
  return dialog;
}

SmallDialog::Answer SmallDialog::price(int gold, Action action, float below) {
  // The missing text is what makes `addAnswer` build a price button.
  return {
      .look = kYellowButton, .text = nullptr, .action = std::move(action), .below = below, .amount = gold};
}

SmallDialog::Answer SmallDialog::choice(const char* text, Action action, float right) {
  return {.look = kGreenButton, .text = text, .action = std::move(action), .right = right, .tag = 1122};
}

void SmallDialog::addAnswer(const Answer& answer) {
  const Point place{kFrame.width / 2 + answer.right, kFrame.height / 2 - answer.below};
  // An own operation is bound to this dialog; otherwise the caller's callback is used as given.
  const Callback<Node*> action = answer.action.own ? call(this, answer.action.own) : answer.action.callers;
  // An answer that merely closes the window is marked as costing nothing.
  const ButtonPlace more{
      .z = 4, .tag = answer.tag, .priority = answer.priority, .costs = !answer.action.closes};
  const DVMenuItem* button = answer.text
                                 ? addButton(frame_, answer.look, tr(answer.text), place, action, more)
                                 : addCostButton(frame_, answer.kind, answer.amount, place, action, more);
  // The message field is kept above the button's upper edge, half its height over its middle.
  keepFieldAbove(place.y + button->height() / 2);
}

void SmallDialog::setHeroModel(HeroModel* hero) { heroModel_ = hero; }

void SmallDialog::doCallbackCloseMenu() {
  DvGM* game = DvGM::shared();
  // In the tutorials a dialog cannot be closed: the player is led to its answer.
  if (!unasked_ && (game->getCurNewTask() || game->getInEquipTask())) return;
  // Without a parent there is nothing to close, so a repeated call does no harm.
  if (!parent()) return;
  if (parent()->tag() == ShopUICtrol::kTag) {
    // The tag alone does not prove the type, hence the cast.
    if (auto* shop = dynamic_cast<ShopUICtrol*>(parent())) shop->setIsOpenSmallDialog(false);
  } else if (tag() == kHidesParentTag) {
    parent()->setVisible(true);
  }
  // Comes last, since the steps above still need the parent.
  removeFromParent();
}
