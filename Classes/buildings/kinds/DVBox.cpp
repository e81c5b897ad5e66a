/*
 * Runs a chest from its arrival until it is opened. Once a second, in the own base, a timer checks
 * whether it is ready, changes its animation if so and passes it to the tips system for its
 * bubble. collect ends this: it stops the timer, clears the icons, tells the server and removes
 * the building after the vanishing animation.
 */
#include "Classes/buildings/kinds/DVBox.h"

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr int kOpensBeforeEnd = kDaySeconds, kReadyTag = 3;

}  // namespace

bool DVBox::initFromServer(int state, const std::string& category, const std::string& name, int bid) {
  if (!DVBuilding::initFromServer(state, category, name, bid)) return false;
  startTiming();
  return true;
}

bool DVBox::isCollectable() const {
  // Ready once less than a day is left; with exactly a day left it is not. Past the end the
  // difference is negative and the chest stays ready.
  return int64_t{DvGM::shared()->getChestET()} - serverTime() < kOpensBeforeEnd;
}

void DVBox::startTiming() {
  // Removes a timer already running, so that starting twice does not check twice a second.
  unschedule(call(this, &DVBox::chreakIsCanCollect));
  schedule(call(this, &DVBox::chreakIsCanCollect), 1);
}

void DVBox::chreakIsCanCollect() {
  if (!ownBaseIsShown()) return;
  checkBoxState();
  mapTips()->collectBoxTipsWithBuilding(this);
}

void DVBox::checkBoxState() {
  Node* waiting = child(kTagLookAnimation);
  // The hidden waiting animation is also the mark that the change is done; without this test each
  // second would add another ready animation.
  if (!isCollectable() || !waiting || !waiting->visible()) return;
  waiting->setVisible(false);
  Pictures::shared().loadAtlas("buildings/box/box_collect.plist");
  playForever(addIcon(this, "box_collect_1.png", waiting->position(), {.scale = 0.5f, .tag = kReadyTag}),
              frames("box_collect_%d.png", 1, 8, 0.15f));
}

int DVBox::collect() {
  // A chest that is not idle returns its state as the code; 0 stands for opened, now or already.
  if (getStatus() != kStateIdle) return getStatus();
  if (std::exchange(opened_, true)) return 0;  // it can still be tapped while it vanishes
  // Stopped before the icons are removed, or the next tick could bring the bubble back while the
  // chest vanishes.
  unschedule(call(this, &DVBox::chreakIsCanCollect));
  remove(kReadyTag);
  mapTips()->freeCollectBoxTipsWithBuilding(this);
  BuildingOpUICtrl::closeBuildOperateMenu();
  NetAPI::shareInstance()->sentCollectChest(getBid());

  Pictures::shared().loadAtlas("buildings/box/box_disappear.plist");
  // Without a still look there is no animation whose end could remove the building, so it goes at
  // once.
  if (Node* chest = child(kTagLookStill))
    chest->run(act::sequence(act::animate(frames("box_disappear_%d.png", 1, 17, 0.075f)),
                             act::call(call(this, &DVBox::removeBuilding))));
  else
    removeBuilding();
  return 0;
}

void DVBox::removeBuilding() {
  if (DVBuildingSystem* buildings = shownBuildingSystem()) buildings->removeBuilding(this);
}
