/*
 * Lays a stat sheet and a description of one kind over the troop window, and leads back to the
 * page below or closes the whole window. The sheet redraws itself whenever the teaching notice
 * arrives.
 */
#include "Classes/ui/army/DVSoldierInfo.h"

#include "Classes/core/Notices.h"
#include "Classes/ui/army/ArmsUICtrl.h"
#include "Classes/ui/army/KindSheet.h"
#include "engine/system/Notifications.h"

bool DVSoldierInfo::init(ArmyKind kind) {
  // The sheet comes first, so a kind without one fails before anything is added.
  KindSheet* sheet = KindSheet::create(kind, StatView::Info);
  if (!sheet || !initUICtrl()) return false;
  setIsPlayAction(false);
  setTouchPriority(priority::kTabMenu + 1, true);
  add(sheet, 1);
  Notifications::shared().listen(notice::kTeachingChanged, call(sheet, &KindSheet::refreshInfo));
  addBackButton(this, call(this, &DVSoldierInfo::doGoBack), {.z = 101});
  const std::string key = kind.name() + ".desc";
  addText(this, kind.isMissile() ? tr("missile." + key) : tr("soldier." + key),
          {480, kind.isMissile() ? 98.0f : 130.0f}, {.color = kPaleBlue, .box = {800, 0}});
  return true;
}

void DVSoldierInfo::doGoBack(Node* sender) {
  // Removal may destroy this node, so nothing after it may touch a member.
  removeFromParent();
  if (ArmsUICtrl* window = ArmsUICtrl::shared()) window->setArrowVisile(true);
}

void DVSoldierInfo::closeMenu(Node* sender) {
  if (ArmsUICtrl* window = ArmsUICtrl::shared()) window->closeMenu(sender);
}
