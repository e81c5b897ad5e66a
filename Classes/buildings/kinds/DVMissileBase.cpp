/*
 * Fills in the missile side of the shared order queue: what an order takes, whether there is room,
 * where finished missiles go and how the queue is uploaded. The limit lives in the account, where
 * countRoom writes it on each change of level or status, and hasRoom compares it with the number
 * of missiles held.
 */
#include "Classes/buildings/kinds/DVMissileBase.h"

#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Ask.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/MissileBaseUICtrl.h"
#include "engine/system/Notifications.h"

void DVMissileBase::setLevel(int level) {
  DVQueueBuilding::setLevel(level);
  countRoom();
}

void DVMissileBase::setStatus(int state) {
  DVQueueBuilding::setStatus(state);
  countRoom();
}

// The room is also what unlocks the kinds of missiles.
void DVMissileBase::countRoom() {
  // Foreign bases and those with a negative bid must not touch the own account's limit.
  NetAccount* account = getBelongPlayer() && getBid() >= 0 ? ownAccount() : nullptr;
  const int room = isFinished(this) ? getLevel() : 0;
  // An unchanged limit returns here, so the notification goes out only on a real change.
  if (!account || account->getMaxMissileNumber() == room) return;
  account->setMaxMissileNumber(room);
  Notifications::shared().post(notice::kTeachingChanged);
}

void DVMissileBase::includeDataByInfo(const Json::Value& queues) {
  const Json::Value& record = json::get(queues, std::to_string(getBid()));
  DVQueueBuilding::includeDataByInfo(json::get(record, "pq"), json::intAt(record, "pt"));
}

DVMissileBase::Order DVMissileBase::orderOf(const std::string& kind) const {
  const SoldierConfig* army = currentSoldierConfig(true);
  if (!army || kind.empty()) return {};
  // Each missile takes 1 room, whatever its kind.
  return {army->missileProduceTimeWithName(kind), 1, army->misssileProduceResWithName(kind)};
}

bool DVMissileBase::hasRoom() const {
  return ask(ownAccount(), &NetAccount::getMissileNumber) <
         ask(ownAccount(), &NetAccount::getMaxMissileNumber);
}

void DVMissileBase::deliver(const std::string& kind, int count) {
  NetAccount* account = ownAccount();
  SoldierConfig* army = currentSoldierConfig(true);
  if (!account || !army) return;
  account->setMissileNumber(addClamped(account->getMissileNumber(), count));
  army->addMissileWithName(kind, count);
  if (MissileBaseUICtrl* page = MissileBaseUICtrl::shared()) page->addMissileWithName(kind, count);
}

void DVMissileBase::send(bool first, bool ifFillRes) {
  // The balance is handed over and set to 0 in one step, so the next upload does not report it
  // again. Two orders at 100 and one such cancel leave -100.
  NetAPI::shareInstance()->addMissileQueueWithInfo(getBid(), packageWithQueue(), first, ifFillRes,
                                                   std::exchange(Res_, 0));
}

QueuePage* DVMissileBase::openPage() const { return MissileBaseUICtrl::shared(); }

std::string DVMissileBase::restingText() const {
  return tr(hasRoom() ? "building_tip_idle" : "building_tip_full");
}
