/*
 * Builds a box with an arrow at its left side, a name and a column of buttons, and fits it into
 * the window next to a row. `addTo` makes it once, hidden; each `show` then throws away the old
 * content and fills it anew. Visibility is its whole state: it decides whether a touch is taken.
 */
#include "Classes/ui/common/PlayerPopup.h"

#include <algorithm>

#include "Classes/STL/TextField.h"
#include "Classes/ui/common/Badges.h"
#include "engine/scene/Director.h"

namespace {

constexpr float kTip = 32, kBox = 255, kMiddle = kTip + kBox / 2;
constexpr float kHead = 52, kStep = 76, kFoot = 10, kCorner = 32;
constexpr ButtonLook kButton{
    .normal = "blue_button.png", .selected = "blue_button_selected.png", .textSize = 26};

}  // namespace

PlayerPopup* PlayerPopup::addTo(Node* parent, int z) {
  auto* popup = make<PlayerPopup>();
  popup->setTouchPriority(priority::kScrollView, true);
  popup->setTouchEnabled(true);
  popup->hide();
  parent->add(popup, z);
  return popup;
}

void PlayerPopup::show(const Node* row, float x, const std::string& name, int vipLevel,
                       const std::vector<Offer>& offers) {
  removeAll();
  // Two offers give 52 + 2 * 76 + 10 = 214.
  const float high = kHead + kStep * static_cast<float>(offers.size()) + kFoot;
  const Size window = Director::shared().windowSize();
  // The place is reckoned in window coordinates and turned into the parent's only at
  // `setPosition`. With a height of 214 and a tip at y = 50, the box would start at -57 and is
  // moved up to 0.
  const Point tip = row->toWorld({x, row->height() / 2});
  const Point corner{std::min(tip.x, window.width - kTip - kBox),
                     std::clamp(tip.y - high / 2, 0.0f, window.height - high)};
  setContentSize({kTip + kBox, high});
  setPosition(parent()->toLocal(corner));
  setVisible(true);

  addFrame(this, Style::Field, {kBox, high}, {kTip, 0}, {.anchor = {0, 0}, .z = 0});
  // The arrow makes up for that shift and still points at the row, but keeps 32 from the box's
  // corners.
  addIcon(this, "arow_left.png", {0, std::clamp(tip.y - corner.y, kCorner, high - kCorner)},
          {.anchor = {0, 0.5f}});
  Label* title =
      addForeignText(this, name, {kMiddle, high - 28}, {.size = 20, .color = kPaleYellow, .fit = 175});
  // Name and badge both move left by half the badge, so that the pair is centred.
  if (Node* badge = addVipBadge(title, vipLevel, 0.7f))
    for (Node* part : {static_cast<Node*>(title), badge})
      part->setPosition(part->position() - Point{badge->bounds().width / 2, 0});

  Menu* menu = addMenu(this);
  float y = high - kHead - kStep / 2;
  for (const Offer& offer : offers) {
    const auto pressed = [this, action = offer.action](Node* sender) {
      // Hidden before the action runs, so that a `show` made by the action is not undone.
      hide();
      action(sender);
    };
    addButton(menu, kButton, tr(offer.key), {kMiddle, y}, pressed)->setScale(0.88f);
    y -= kStep;
  }
}

bool PlayerPopup::touchBegan(Touch* touch) {
  // A touch outside hides the box first, so the answer is false and the touch is not taken.
  if (!contains(touch->location)) hide();
  return visible();
}
