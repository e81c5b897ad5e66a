/*
 * Shows a level as a number on a badge whose picture depends on whether it is a commander's. The
 * label has to exist before a level or a picture is set, since both setters use it. A followed
 * level is read again from the stored function at each kTeachingChanged notice.
 */
#include "Classes/ui/common/DVSoldierLevelStar.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Notices.h"
#include "engine/system/Notifications.h"

DVSoldierLevelStar* DVSoldierLevelStar::create(int level) {
  auto* badge = make<DVSoldierLevelStar>();
  badge->number_ = addLabel(badge, "", {}, {.size = 15, .color = {251, 225, 76}, .fit = 24});
  badge->setIsCommander(false);
  badge->setLevel(level);
  return badge;
}

bool DVSoldierLevelStar::initWithCommander(int level) {
  setIsCommander(true);
  setLevel(level);
  return frame() != nullptr;
}

void DVSoldierLevelStar::setLevel(int level) {
  // 0 or -3 is stored as 1, so getLevel agrees with the number shown.
  level_ = std::max(level, 1);
  number_->setText(amountText(level_));
}

void DVSoldierLevelStar::follow(std::function<int()> level) {
  // Stored first because refresh calls it at once. Whatever it captures must stay valid for the
  // later calls.
  followed_ = std::move(level);
  refresh();
  Notifications::shared().listen(notice::kTeachingChanged, call(this, &DVSoldierLevelStar::refresh));
}

void DVSoldierLevelStar::setIsCommander(bool commander) {
  setFrame(commander ? "CommanderLevelIcon.png" : "soldierLevelBg.png");
  // The middle is measured after the picture has changed, so that it is the new picture's; the
  // commander's number has a fixed place instead.
  number_->setPosition(commander ? Point{22, 27} : Point{width() / 2, height() / 2});
}

DVSoldierLevelStar* addLevelStar(Node* parent, int level, Point place, int z) {
  DVSoldierLevelStar* badge = DVSoldierLevelStar::create(level);
  badge->setPosition(place);
  parent->add(badge, z);
  return badge;
}
