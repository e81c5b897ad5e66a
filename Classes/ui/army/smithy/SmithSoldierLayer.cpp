/*
 * Shows the troops as a grid of icons in two rows and passes the chosen one to the equipment tab.
 * A tap reaches doSoldierButton, which sets the tab's troop id, has the tab redraw itself and
 * moves the highlight. Locked troops are drawn but do not take part in this. Whether a troop is
 * locked is read once, when the icons are made.
 */
#include "Classes/ui/army/smithy/SmithSoldierLayer.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/army/smithy/SmithEquipNode.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/UnitKeys.h"

namespace {

constexpr Size kView{420, 210}, kCard{87, 107};
constexpr float kIconScale = 0.75f;

// Fills column by column: index 0 is at (2, 130), 1 below it at (2, 33), and 2 starts the next
// column at x 82.
Point placeOf(int index) { return {static_cast<float>(index / 2 * 80 + 2), index % 2 == 0 ? 130.0f : 33.0f}; }

}  // namespace

bool SmithSoldierIcon::init(int id, bool locked) {
  id_ = id;
  locked_ = locked;
  setContentSize(kCard);
  const Point middle{kCard.width / 2, kCard.height / 2};
  Sprite* frame =
      addIcon(this, locked ? "commadsoldier_empty.png" : "commadsoldier_full.png", middle, {.z = 0});
  // Stretches the frame to the card's height; the lower bound of 1 avoids dividing by zero.
  frame->setScaleY(kCard.height / std::max(frame->height(), 1.0f));
  addIcon(this, unitIconPath("c" + std::to_string(id)), middle)->setOpacity(locked ? 100 : 255);
  if (!locked)
    addLevelStar(this, 1, middle + Point{27, -35}, 2)->follow([id] {
      return ask(outfit::troop(id), &SoldierModel::getLevel);
    });
  return true;
}

bool SmithSoldierLayer::init(SmithEquipNode* target) {
  if (!IconGrid::init(kView, call(this, &SmithSoldierLayer::doSoldierButton))) return false;
  target_ = target;
  const int dark = darkKindsSwitchedOn();
  setDirection(Direction::Horizontal);
  setPosition(40, 0);
  // Two dark kinds share a column, so three of them add 2 * 85 and make the content 600 wide.
  setContentExtent({static_cast<float>((dark + 1) / 2 * 85 + 430), kView.height});
  setScrollEnabled(dark > 0);
  for (int index = 0; index < kTroopKinds + dark; ++index) {
    // Ordinary ids run from 1; dark ones follow in the grid but count from kDarkIds + 1.
    const int id = index < kTroopKinds ? index + 1 : kDarkIds + 1 + index - kTroopKinds;
    SmithSoldierIcon* icon =
        SmithSoldierIcon::create(id, !ask(outfit::troop(id), &SoldierModel::getIsUnlock));
    icon->setAnchor(0, 0);
    icon->setPosition(placeOf(index));
    icon->setScale(kIconScale);
    // A locked icon is added as a plain child, not as an item, so it cannot be chosen.
    icon->getIsLock() ? add(icon, 1) : addItem(icon, 1);
  }
  // Starts on the first icon, id 1, which is also the tab's initial troop.
  highlight_ = addIcon(this, "commadsoldier_light.png", placeOf(0), {.scale = kIconScale, .anchor = {0, 0}});
  return true;
}

bool SmithSoldierLayer::touchBegan(Touch* touch) {
  DVEquipTips* tip = target_->getTip();
  // With the tip open, a touch inside the grid only closes it and is not passed on, so no troop is
  // chosen by it.
  if (!tip->visible() || !contains(touch->location)) return IconGrid::touchBegan(touch);
  tip->setVisible(false);
  return false;
}

void SmithSoldierLayer::doSoldierButton(Node* icon) {
  const int id = static_cast<SmithSoldierIcon*>(icon)->getMyId();
  if (id == target_->getCurSoldierId()) return;
  // The id must be set first, since refreshSoldierInfo reads it.
  target_->setCurSoldierId(id);
  target_->refreshSoldierInfo();
  highlight_->setPosition(icon->position());
}
