#include "Classes/STL/DVBuildingStatusTip.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/main/MainUICtrl.h"

bool DVBuildingStatusTip::init() {
  initStyle(this, Style::Bubble, {146, 60});  // without its picture it still tells its text
  label_ = addLabel(this, "", {0, 0}, {.size = 22, .color = kInk});
  arrow_ = addIcon(this, "mainui_tip_arrow.png", {0, 0});
  return true;
}

void DVBuildingStatusTip::visit(Renderer& renderer, const Transform& parent) {
  const MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  const Point corner = toWorld({}), across = toWorld({width(), height()}) - corner;
  if (!hud || !hud->hasCounterOver({corner.x, corner.y, across.x, across.y}))
    NineSlice::visit(renderer, parent);
}

void DVBuildingStatusTip::setTipString(const std::string& text) {
  label_->setText(text);
  label_->Node::setPosition({label_->width() / 2 + 10, 24});
  setContentSize({label_->width() + 20, 52});
  if (arrow_) arrow_->setPosition(width() / 2, 0);
}

DVBuildingStatusTip* DVBuildingStatusTip::addTo(Node* building) {
  DVBuildingStatusTip* tip = create();
  tip->setVisible(false);
  building->add(tip, 2);
  return tip;
}

void DVBuildingStatusTip::say(const std::string& text) {
  setVisible(!text.empty());
  if (visible()) setTipString(text);
}
