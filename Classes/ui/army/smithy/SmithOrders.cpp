/*
 * Carries each order from the window that gives it to its booking. strengthen and compose note the
 * order together with the current inventory, send the request and start a timer through begin.
 * Either the answer's callback or the give-up method then closes the order through endPiece or
 * endGems, which tell the windows. Once another inventory is current the order no longer counts:
 * its answer is ignored and the timer merely clears up. Costs and levels change when the answer
 * comes, whereas gems leave the bag at once.
 */
#include "Classes/ui/army/smithy/SmithOrders.h"

#include <algorithm>

#include "Classes/core/DVAudioGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/ItemIcons.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Notifications.h"

namespace {

// Compared with the number in the server's answer, so the values must not be renumbered.
enum Status { kFailed = 0, kBetter = 1, kLevelLost = 2 };

constexpr float kPatience = 65;  // seconds, after which an order ends unless its answer can still come
constexpr char kStrengthening[] = "user.upgradeEquipment", kComposition[] = "user.upgradeDiamond";
constexpr int kAchievingLevel = 5, kForgeSafeLevel = 5;

// The daily task counts the order, whatever its outcome. An order that lapsed with its inventory
// may have left its timer running; unscheduling first keeps that from cutting the new order short.
void begin(const char* dailyTask, Callback<float> giveUp) {
  DailyTaskInfo::shareInstance()->setDailyTaskAdd(dailyTask, 1);
  playSound("compose.mp3");
  Scheduler::shared().unschedule(giveUp);
  Scheduler::shared().schedule(std::move(giveUp), kPatience);
}

bool mayBeAnswered(const char* action) { return NetAPI::shareInstance()->isUnderWay(action); }

// At its maximum level a piece is transformed instead of gaining a level. The achievement is
// checked afterwards, on the level then reached: going from 4 to 5 reports it.
void improve(EquipmentModel& piece) {
  if (piece.getLevel() < piece.getMaxLevel())
    piece.setLevel(piece.getLevel() + 1);
  else
    piece.transEquipment();
  if (piece.getLevel() >= kAchievingLevel)
    AchievementInfo::shareInstance()->setAchievemen(kAchieveEquipment, piece.getP());
}

// In the forge a failure at level 6 leads to 5, while at 5 nothing is lost. In the smithy only
// kLevelLost takes a level, and level 1 is the floor.
bool losesLevel(const SmithOrders::Strengthening& order, int status) {
  const int level = order.piece->getLevel();
  if (order.withGold) return false;
  return order.inForge ? status == kFailed && level > kForgeSafeLevel : status == kLevelLost && level > 1;
}

void charge(const SmithOrders::Strengthening& order) {
  NetAccount* account = ownAccount();
  if (!account) return;
  // Widened before the minus so that the negation cannot overflow, and never below zero: 300
  // credits charged with 500 leave 0.
  account->setCredit(std::max(0, addClamped(account->getCredit(), -int64_t{order.credit})));
  account->setGold(std::max(0, addClamped(account->getGold(), -int64_t{order.gold})));
}

void book(const SmithOrders::Strengthening& order, int status) {
  // The forge knows just two outcomes; any other answer changes nothing and charges nothing.
  if (order.inForge && status != kFailed && status != kBetter) return;
  EquipmentModel& piece = *order.piece;
  if (status == kFailed) toast("equipFail");
  if (status == kLevelLost) toast("equipFailAndLevelDown");
  if (status == kBetter) {
    cheer("equipSuccess");
    improve(piece);
  }
  if (losesLevel(order, status)) piece.setLevel(piece.getLevel() - 1);
  // Failures are charged like successes. The next step is worked out after the level has changed,
  // so that it starts from the new one.
  charge(order);
  piece.updateNextEquip();
  if (SoldierConfig* army = currentSoldierConfig(true))
    army->equipmentUpgradeWithInfo(piece.getOwner(), piece.getTarget());
}

// Takes the gems out of the bag (-1) or puts them back (1). A kind that runs out keeps its place there.
void moveGems(const SmithOrders::Gems& gems, int intoBag) {
  for (const std::string& gem : gems) DiamondManager::orEmpty()->addDiamondByInfo(gem, intoBag);
}

}  // namespace

// The first test matters: without it, an empty Stock would match when there is no current
// inventory either, and an order would seem to be in work.
bool SmithOrders::Stock::isCurrent() const { return inventory && inventory.get() == currentItemConfig(true); }

void SmithOrders::init() {
  Notifications::shared().listen(notice::kEquipmentForged,
                                 call(this, &SmithOrders::smithEquipRequestCallback));
  Notifications::shared().listen(notice::kGemsForged, call(this, &SmithOrders::smithDiamondRequestCallback));
}

// --- A piece

void SmithOrders::strengthen(Strengthening order) {
  // There is room for one order, and the answer is booked against it, so a second one is dropped
  // without a word.
  if (pieceInWork()) return;
  strengthening_ = std::move(order);
  pieceStock_ = {currentItemConfig(true)};
  NetAPI::shareInstance()->upgradeEquipmentByEquipmentId(json::toInt(strengthening_.piece->getKey()),
                                                         strengthening_.withGold);
  begin("c1", call(this, &SmithOrders::giveUpPiece));
}

void SmithOrders::smithEquipRequestCallback(const std::string& status) {
  if (!pieceInWork()) return;
  // Booked before endPiece, which clears the order.
  book(strengthening_, json::toInt(status));
  endPiece(status);
}

void SmithOrders::giveUpPiece() {
  // Returning without endPiece keeps the order open while its request is still under way. An order
  // whose inventory has gone is ended without the toast.
  if (pieceInWork() && mayBeAnswered(kStrengthening)) return;
  if (pieceInWork()) toast("smithNoAnswer");
  endPiece("");
}

void SmithOrders::endPiece(const std::string& status) {
  Scheduler::shared().unschedule(call(this, &SmithOrders::giveUpPiece));
  // Cleared before the notice is posted, so that a listener finds no piece in work and may order
  // again.
  strengthening_ = {};
  pieceStock_ = {};
  Notifications::shared().post(kPieceDone, status);
}

// --- Gems

void SmithOrders::compose(const Gems& gems) {
  if (gemsInWork()) return;
  gems_ = gems;
  gemStock_ = {currentItemConfig(true)};
  // Out of the bag from now on, so the same gems cannot be spent twice while the answer is
  // awaited.
  moveGems(gems_, -1);
  NetAPI::shareInstance()->upgradeDiamond(GemKey(gems[0]).kind, GemKey(gems[1]).kind, GemKey(gems[2]).kind,
                                          GemKey(gems[3]).kind, GemKey(gems[0]).level);
  begin("d2", call(this, &SmithOrders::giveUpGems));
}

void SmithOrders::smithDiamondRequestCallback(const std::string& kind) {
  if (!gemsInWork()) return;
  // Put back first in either case: a refusal then needs nothing more, and a success takes them out
  // again below through useDiamondyByInfo.
  moveGems(gems_, 1);
  DiamondManager* stock = DiamondManager::orEmpty();
  if (!json::has(stock->getDiamondJson(), kind)) {  // "0": refused
    toast("diamondFail");
    return endGems("");
  }
  const int level = addClamped(GemKey(gems_[0]).level, 1);
  // Integer division turns levels 3, 5 and 7 into 1, 2 and 3. Four gems of level 2 make one of
  // level 3 and so report 1.
  if (level == 3 || level == 5 || level == 7)
    AchievementInfo::shareInstance()->setAchievemen(kAchieveGem, level / 2);
  const std::string result = kind + "-" + std::to_string(level);
  stock->addDiamondByInfo(result, 1);
  for (const std::string& gem : gems_) stock->useDiamondyByInfo(gem, 1);
  cheer("diamondSucess");
  endGems(result);
}

void SmithOrders::giveUpGems() {
  if (gemsInWork() && mayBeAnswered(kComposition)) return;
  // Gems return only to the inventory they were taken from; if another is current, they are not
  // added to it.
  if (gemsInWork()) {
    moveGems(gems_, 1);
    toast("smithNoAnswer");
  }
  endGems("");
}

void SmithOrders::endGems(const std::string& result) {
  Scheduler::shared().unschedule(call(this, &SmithOrders::giveUpGems));
  // Emptying the stock is enough to end the order, since gemsInWork looks at nothing else; gems_
  // keeps its old keys.
  gemStock_ = {};
  Notifications::shared().post(kGemsDone, result);
}
