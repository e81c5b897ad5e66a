/*
 * Supplies what DVQueueBuilding needs to train troops: the figures of a kind, the test for free
 * housing, the sending of the queue and the delivery of finished units. Orders and deliveries use
 * the player's own army and account, not those of the base shown. Housing is the account's maximum
 * less its current population, and deliver raises the latter, so each delivery reduces what
 * hasRoom finds.
 */
#include "Classes/buildings/kinds/DVBarrack.h"

#include "Classes/core/Ask.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"
#include "Classes/ui/army/FactoryUICtrl.h"

namespace {

constexpr int kAchievementLevels[] = {2, 3, 5};  // of its three stages

int64_t freeHousing() {
  return int64_t{ask(ownAccount(), &NetAccount::getMaxPopulation)} -
         ask(ownAccount(), &NetAccount::getPopulation);
}

}  // namespace

void DVBarrack::readRecord(const Json::Value& record) {
  // The queue is read only for the player's own barracks.
  if (getBelongPlayer()) includeDataByInfo(json::get(record, "pq"), json::intAt(record, "pt"));
}

void DVBarrack::setLevel(int level) {
  DVQueueBuilding::setLevel(level);
  if (!getBelongPlayer() || getName() != "b1") return;
  // Only the exact levels report a stage: level 3 gives stage 2, level 4 gives nothing. The stage
  // is counted along with the list, so the order of kAchievementLevels matters.
  for (int stage = 1; int reached : kAchievementLevels) {
    if (level == reached) AchievementInfo::shareInstance()->setAchievemen(kAchieveBarracks, stage);
    ++stage;
  }
}

DVBarrack::Order DVBarrack::orderOf(const std::string& kind) const {
  const SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return {};
  return {army->soldierProduceTimeWithName(kind), army->soldierPopWithName(kind),
          army->soldierProduceResTimeWithName(kind)};
}

bool DVBarrack::hasRoom() const { return freeHousing() >= getOrderPop(); }

void DVBarrack::deliver(const std::string& kind, int count) {
  NetAccount* account = ownAccount();
  SoldierConfig* army = currentSoldierConfig(true);
  if (!account || !army) return;
  // Population counts places, not heads: 10 units of 5 places add 50. The product is taken in 64
  // bits and the sum clamped.
  account->setPopulation(addClamped(account->getPopulation(), int64_t{count} * orderOf(kind).room));
  army->addSoilderWithName(kind, count);
  if (auto* donation = AllianceDonateSoldierNode::share()) donation->refreshSoldier();
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("b4", count);
}

void DVBarrack::send(bool first, bool ifFillRes) {
  NetAPI::shareInstance()->addQueueWithInfo(getBid(), packageWithQueue(), first, ifFillRes, getName());
}

QueuePage* DVBarrack::openPage() const { return FactoryUICtrl::sharedController(this); }

std::string DVBarrack::restingText() const {
  // The warning needs both a block and an order that waits. Otherwise the idle text appears only
  // while housing is free, since with none left there is nothing to invite the player to.
  if (popBlocked() && !getOrderName().empty()) return "! ! ! ";
  return freeHousing() > 0 ? tr("building_tip_idle") : "";
}
