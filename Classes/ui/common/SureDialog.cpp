#include "Classes/ui/common/SureDialog.h"

bool SureDialog::init(const std::string& text) {
  TipLabel_ = initFrame(text);
  constexpr float kButton = 200, kGap = (kFrame.width - 2 * kButton) / 3;
  Menu* menu = addMenu(frame_, -315);
  addCloseButton(menu);
  addButton(menu, kYellowButton, tr("confirm"), {kFrame.width - kGap - kButton / 2, 80},
            call(this, &SureDialog::doSureMenu));
  addButton(menu, kBlueButton, tr("cancel"), {kGap + kButton / 2, 80}, call(this, &SureDialog::closeMenu));
  return true;
}

void SureDialog::doSureMenu(Node* sender) {
  MenuSelector_(sender);
  closeMenu(sender);
}
