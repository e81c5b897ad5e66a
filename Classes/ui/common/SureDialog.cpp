/*
 * Asks a question and runs one stored callback when the answer is yes; cancel goes straight to
 * closeMenu.
 */
#include "Classes/ui/common/SureDialog.h"

bool SureDialog::init(const std::string& text) {
  TipLabel_ = initFrame(text);
  constexpr float kButton = 200, kGap = (kFrame.width - 2 * kButton) / 3;
  Menu* menu = addMenu(frame_, priority::kDialogMenu);
  addCloseButton(menu);
  addButton(menu, kYellowButton, tr("confirm"), {kFrame.width - kGap - kButton / 2, 80},
            call(this, &SureDialog::doSureMenu), {.costs = true});
  addButton(menu, kBlueButton, tr("cancel"), {kGap + kButton / 2, 80}, call(this, &SureDialog::closeMenu));
  return true;
}

void SureDialog::setMenuSelector(Callback<Node*> action) {
  action_ = std::move(action);
  target_ = action_.target();
}

void SureDialog::doSureMenu(Node* sender) {
  // action_ is emptied before the callback runs, so the same answer cannot run it twice.
  std::exchange(action_, {})(sender);
  closeMenu(sender);
}

void SureDialog::onExit() {
  DialogBox::onExit();
  // The pool takes the target before target_ lets go, so it is not destroyed inside onExit.
  ReleasePool::keep(target_);
  target_ = nullptr;  // it may be the window that holds this dialog
}
