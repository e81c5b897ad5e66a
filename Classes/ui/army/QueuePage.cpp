/*
 * Keeps the page in step with one DVQueueBuilding and turns touches into calls on it. The building
 * pushes its state in: waiting orders through queueIcoWithInfo, progress through setOderPercent,
 * and showCurOderWithName comes last and refreshes the totals. In the other direction a card leads
 * through produceSoldier and order to putOrder, the crosses lead to refund, and the gold button to
 * finishBut. initPage has to run first, since the other methods use the nodes and the building
 * that it sets. After leave the building pointer is null, which the code that orders, cancels or
 * refreshes has to allow for.
 */
#include "Classes/ui/army/QueuePage.h"

#include "Classes/STL/DVMenuItemLongTouch.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/kinds/DVQueueBuilding.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/ArmsUICtrl.h"
#include "Classes/ui/army/DVSoldierButton.h"
#include "Classes/ui/army/DVSoldierInfo.h"
#include "Classes/ui/army/DVSoldierTraining.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"
#include "engine/draw/Pictures.h"
#include "engine/system/Notifications.h"

namespace {

constexpr int kFirstSlotTag = 39, kCurrentTag = 1212, kInfoTag = 9999;

constexpr IconRow kWorkIcons[] = {
    {"soldierArrow.png", {308, 535}, {.z = 0}},
    {"produce_bg.png", {66.5f, 443}, {.anchor = {0, 0.5f}, .z = 2}},
    {"produce_circle.png", {66.5f, 443}, {.anchor = {0, 0.5f}, .z = 4}},
};
constexpr LabelRow kWorkLabels[] = {
    {"barrack.totalTime", {294, 548}, {.size = 16, .color = kPaleBlue, .fit = 170}},
    {"action_complete", {294, 497}, {.size = 15, .color = kPaleBlue, .fit = 170}},
};

Cost costOf(ArmyKind kind) { return {kind.resource(), kind.unitCost()}; }
bool slides() { return ask(ArmsUICtrl::shared(), &ArmsUICtrl::getIsScroll); }

}  // namespace

bool QueuePage::initPage(DVQueueBuilding* line, const char* freeKey) {
  line_ = line;
  Pictures::shared().loadAtlas("pvr/factory_UI.plist");
  title_ = addLabel(this, "", {480, 608}, kTitle);
  freeText_ = addLabel(this, tr(freeKey), {480, 490}, {.size = 20, .fit = 820});
  addWorkInfo();
  for (int i = 0; i < std::ssize(slots_); ++i) {
    // The lambda fixes the slot's number, so its cross cancels by position in the queue, whatever
    // kind stands there. The four slots lie at x = 406, 533, 660 and 787.
    slots_[i] = DVSoldierTraining::create([this, i](Node* button) { cancelOder(i, button); });
    slots_[i]->setPosition(406 + 127.0f * i, 436.5f);
    add(slots_[i], 2, kFirstSlotTag + i);
  }
  // Runs between the building's reports too, so that the total time and the gold price shrink as
  // production goes on.
  schedule(call(this, &QueuePage::refreshTimeLabel), 1);
  Notifications::shared().listen(notice::kTeachingChanged, call(this, &QueuePage::refreshCards));
  return true;
}

void QueuePage::addWorkInfo() {
  work_ = addGroup(this, 1);
  current_ = DVSoldierTraining::create(call(this, &QueuePage::cancelPrdOder));
  current_->setPosition(69, 437);
  work_->add(current_, 1, kCurrentTag);
  addIcons(work_, kWorkIcons);
  addLabels(work_, kWorkLabels);
  if ((bar_ = ProgressBar::create(makePicture("UI/factory/produce_bar.png")))) {
    bar_->setPosition(123.5f, 443);
    // Stretches the bar to a width of 112 whatever its picture measures: one 56 wide gets a scale
    // of 2.
    bar_->setScaleX(112 / bar_->width());
    work_->add(bar_, 3);
  }
  timeLeft_ = addLabel(work_, "", {123, 443}, {.size = 16, .fit = 108, .z = 5});
  totalTime_ = addLabel(work_, "", {294, 524}, {.size = 26, .fit = 170});
  finishPrice_ = addFinishButton(work_, {291, 458}, call(this, &QueuePage::finishBut));
}

// A card counts as unlocked when the building's level reaches the rank of the kind, so level 3
// opens ranks up to 3. The card is also kept in cards_, through which refreshCards reaches it.
DVSoldierButton* QueuePage::addOrderButton(ArmyKind kind) {
  auto* button =
      DVSoldierButton::create(kind, line_->getLevel() >= kind.rank(), call(this, &QueuePage::produceSoldier),
                              call(this, &QueuePage::showInfo));
  addButton(this, button, DVSoldierButton::placeOf(kind.rank()), {.z = 5, .costs = true});
  cards_.emplace_back(button);
  return button;
}

DVQueueBuilding* QueuePage::line() const { return line_; }
int QueuePage::getQueuedPopulation() const { return ask(line(), &DVQueueBuilding::getAllPapulation); }

void QueuePage::closeMenu(Node* sender) {
  if (ArmsUICtrl* window = ArmsUICtrl::shared()) window->closeMenu(sender);
}

// What was ordered does not wait: whatever is collected next would find the storages still full at the
// server. The window tells the server at its end, whether anything was ordered or not.
void QueuePage::leave(bool closes) {
  // Emptying line_ before the building is told makes a second call do nothing.
  if (DVQueueBuilding* left = std::exchange(line_, nullptr))
    closes ? left->delayPostWithFirst(false) : left->sendPostWhenCloseWindow();
}

void QueuePage::showInfo(ArmyKind kind) {
  ArmsUICtrl* window = ArmsUICtrl::shared();
  // The panel stays shut while the window slides or a new task is current.
  if (!window || slides() || DvGM::shared()->getCurNewTask()) return;
  DVSoldierInfo* info = DVSoldierInfo::create(kind);
  if (!info) return;
  // The fixed tag lets a second request replace the open panel instead of stacking another on it.
  replaceChild(this, kInfoTag, info, 199);
  window->setArrowVisile(false);
}

// --- What is shown

void QueuePage::queueIcoWithInfo(const std::string& kind, int index, int count) {
  // An index outside the four slots is ignored, and a count of 0 or less clears the slot's kind.
  if (index >= 0 && index < std::ssize(slots_)) slots_[index]->show(count > 0 ? kind : "", count);
}

// Whenever the building reports its queue, it calls this last.
void QueuePage::showCurOderWithName(const std::string& kind) {
  current_->show(kind);
  // The work group and the free text take turns: after this call exactly one of them is set
  // visible, depending on whether a kind is in production.
  work_->setVisible(!kind.empty());
  freeText_->setVisible(kind.empty());
  refresh();
}

void QueuePage::setOderPercent(int percentLeft, int secondsLeft) {
  if (bar_) bar_->setPercentage(percentLeft);
  // Negative seconds mean that the order waits. 59 gives the text for seconds alone, while 125
  // gives 2 minutes and 5 seconds.
  timeLeft_->setText(secondsLeft < 0    ? tr("wait")
                     : secondsLeft < 60 ? tr("secondNumber", secondsLeft)
                                        : tr("minuteSecond", secondsLeft / 60, secondsLeft % 60));
}

void QueuePage::showTitle(int taken, int capacity) {
  title_->setText(tr(line_->kindKey()) + amountText(" %d/%d", taken, capacity));
}

void QueuePage::refresh() {
  if (!line_) return;
  refreshPopulation();
  refreshTimeLabel();
}

void QueuePage::refreshCards() {
  for (DVSoldierButton* card : cards_) card->refresh();
}

void QueuePage::refreshTimeLabel() {
  // The price covers what fits: with 300 seconds queued, 120 of them for orders that have room,
  // the label tells 300 and the price is for 120. When nothing fits, the price is for the whole
  // time, and finishBut refuses with noRoomKey.
  const int seconds = ask(line(), &DVQueueBuilding::getAllTime), fitting = secondsWithRoom();
  totalTime_->setText(seconds > 0 ? durationText(seconds) : "");
  finishPrice_->setText(amountText(seconds > 0 ? goldForTime(fitting > 0 ? fitting : seconds) : 0));
}

int QueuePage::secondsWithRoom() const { return line_ ? line_->getTimeOfWhatFits(freeRoom()) : 0; }

// --- Ordering and cancelling

void QueuePage::produceSoldier(Node* sender) {
  // While an offer is open no further order is taken, so a second one cannot be started behind it.
  if (!line_ || child(kOfferTag) || slides()) return;
  auto* button = static_cast<DVSoldierButton*>(sender);
  // Ending the hold keeps a finger left on the card from asking again after a refusal.
  if (!order(button->kind(), button->getIsUnlocked())) button->endHold();
}

// False when the player has been told why not, or offered what is missing for gold.
bool QueuePage::order(ArmyKind kind, bool unlocked) {
  if (!unlocked) {
    showToast(kind.lockedText());
    return false;
  }
  const char* noRoom = whyNotOrder(kind);
  if (refused({{noRoom != nullptr, noRoom}, {!line_->hasSlotFor(kind.name()), "queenFull"}})) return false;
  const auto buy = [this, kind](bool ifFillRes) { putOrder(kind, ifFillRes); };
  return payOrOffer([kind] { return costOf(kind); }, this, buy, {.z = 9999});  // a level may end meanwhile
}

void QueuePage::putOrder(ArmyKind kind, bool ifFillRes) {
  if (!line_) return;
  // Time may have passed since order looked, with an offer open in between, so the building and
  // the room are tested again.
  if (const char* key = whyNotOrder(kind)) return toast(key);
  const Cost cost = costOf(kind);
  // With ifFillRes, gold makes up for what is missing. If the gold check fails, the whole window
  // closes with nothing ordered or paid.
  if (ifFillRes && !DvGM::shared()->checkGoldShowOnUICtrl(cost.gold(), nullptr)) return closeMenu(nullptr);
  // The building must accept the order before the price is paid, so a full queue costs the player
  // nothing.
  if (!line_->putOrderByName(kind.name())) return toast("queenFull");
  cost.pay();
  if (ifFillRes) line_->delayPostWithFirst(true);
}

void QueuePage::cancelOder(int slot, Node* button) {
  if (line_) refund(line_->cancelOrderByQueueNum(slot), button);
}

void QueuePage::cancelPrdOder(Node* sender) {
  if (!line_ || line_->getOrderName().empty()) return;
  // Copied before cancelCurrent ends the order that the name belongs to; refund needs it
  // afterwards.
  const std::string kind = line_->getOrderName();
  line_->cancelCurrent();
  refund(kind, sender);
}

// A finger that stays on the cross cancels no more once the storages cannot take everything back.
void QueuePage::refund(const std::string& kind, Node* button) {
  if (kind.empty()) return;
  // The page keeps no record of what was paid, so the refund is worked out from the kind's present
  // unit cost.
  const Cost cost = costOf(ArmyKind::named(kind));
  if (cost.amount > roomAtHome(cost.resource)) {
    toast("FullTip", tr(std::string("resource.") + keyOf(cost.resource)));
    static_cast<DVMenuItemLongTouch*>(button)->endHold();
  }
  addStock(ownAccount(), cost.resource, cost.amount);
}

// --- Finishing with gold

void QueuePage::finishBut(Node* sender) {
  tellTutorial();
  const int seconds = ask(line(), &DVQueueBuilding::getAllTime);
  // The gold is compared with the price of the orders that fit, not of the whole queue.
  if (refused({{seconds <= 0, ""},
               {secondsWithRoom() <= 0, noRoomKey()},
               {ask(ownAccount(), &NetAccount::getGold) < goldForTime(secondsWithRoom()), "noGold"}}))
    return;
  line_->delayPostWithFirst(false);
  if (line_->cheakPopLimit()) return toast(noRoomKey());
  // With 20 places queued and 15 free, finishWhatFits runs; with 20 or more free, finishAll ends
  // the whole queue.
  getQueuedPopulation() > freeRoom() ? finishWhatFits() : finishAll(seconds);
  cheer("speedUpComplete");
}

void QueuePage::finishAll(int seconds) {
  DvGM::shared()->payGoldOnUICtrl(goldForTime(seconds));
  reportFinished(seconds);
  line_->finishOder();
}

void QueuePage::finishWhatFits() {
  int seconds = 0;
  // Each pass adds the current soldier's remaining time before speedCurSoldier ends it, as it
  // could not be read afterwards. The loop stops when nothing is in production or the population
  // limit is met. Gold is charged once for the sum, so 40 and 60 seconds are priced as 100.
  while (!line_->getOrderName().empty() && !line_->cheakPopLimit()) {
    seconds += line_->surplusProTime();
    line_->speedCurSoldier();
  }
  DvGM::shared()->payGoldOnUICtrl(goldForTime(seconds));
  reportFinished(seconds);
  NetAPI::shareInstance()->updatestatusBySp(true, 0);
}
