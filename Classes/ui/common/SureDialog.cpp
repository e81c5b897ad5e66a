#include "Classes/ui/common/SureDialog.h"

#include "Classes/STL/Widgets.h"
#include "engine/scene/Director.h"

bool SureDialog::init(const std::string& text) {
  if (!Layer::init()) return false;
  setTouchPriority(-310, true);
  setTouchEnabled(true);

  constexpr Size kFrame{688, 433};
  constexpr float kButton = 200, kGap = (kFrame.width - 2 * kButton) / 3;
  NineSlice* frame = addFrame(this, Style::Window, kFrame, Director::shared().center(), {.z = 2});
  TipLabel_ = addText(frame, text, {kFrame.width / 2, kFrame.height / 2 + 100},
                      {.anchor = {0.5f, 1}, .box = {424, 220}, .z = 3});
  Menu* menu = addMenu(frame, -315);
  addButton(menu, kCloseButton, "", {kFrame.width - 39, kFrame.height - 40},
            call(this, &SureDialog::closeMenu));
  addButton(menu, kYellowButton, tr("confirm"), {kFrame.width - kGap - kButton / 2, 80},
            call(this, &SureDialog::doSureMenu));
  addButton(menu, kBlueButton, tr("cancel"), {kGap + kButton / 2, 80}, call(this, &SureDialog::closeMenu));
  return true;
}

void SureDialog::doSureMenu(Node* sender) {
  MenuSelector_(sender);
  closeMenu(sender);
}
