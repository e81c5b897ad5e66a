/*
 * Runs one order at a time by comparing its start, Pt_, with the server's clock, while further
 * orders wait in queue_. resetOder moves the next one into production, productionLine checks it
 * each second, and finish hands the unit to the subclass through deliver. setIsWorking is the one
 * place that starts or halts the line, and it refuses without an order or room. Changes to the
 * queue are gathered and uploaded together a few seconds later.
 */
#include "Classes/buildings/kinds/DVQueueBuilding.h"

#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/AsOf.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/army/QueuePage.h"
#include "engine/system/Notifications.h"

namespace {
constexpr float kUploadDelay = 5;
}  // namespace

bool DVQueueBuilding::initFromServer(int state, const std::string& category, const std::string& name,
                                     int bid) {
  Notifications::shared().listen(roomNotification(), call(this, &DVQueueBuilding::changeVWithLsType));
  return DVWorkshop::initFromServer(state, category, name, bid);
}

void DVQueueBuilding::includeDataByInfo(const Json::Value& queue, int start) {
  // Stored first, because setIsWorking derives the progress from it.
  Pt_ = start;
  setOrderName(queue_.fromJson(kindPrefix(), queue));
  if (getStatus() == kStateIdle) setIsWorking(true);
}

void DVQueueBuilding::setOrderName(const std::string& kind) {
  // Time and room are looked up once when the kind changes and then kept for the order in
  // production.
  if (kind == orderName_) return;
  orderName_ = kind;
  const Order order = orderOf(kind);
  orderTime_ = order.seconds;
  OrderPop_ = order.room;
  showSoldierHeadWithName(kind);
}

// --- Orders

int DVQueueBuilding::putOrderByName(const std::string& kind) {
  if (!queue_.add(kind)) return 0;
  paid(orderOf(kind).cost);
  // orderName_ has to be read before resetOder fills it: an empty name means this order starts
  // right away. The upload itself runs later and so carries the queue as it is by then.
  postOperateMsgWithFirst(orderName_.empty());
  if (orderName_.empty()) resetOder();
  synWithUI();
  return 1;
}

std::string DVQueueBuilding::cancelOrderByQueueNum(int index) {
  const std::string kind = pickupOrderByQueueIndex(index);
  paid(-orderOf(kind).cost);
  postOperateMsgWithFirst(false);
  changeVWithLsType();
  return kind;
}

void DVQueueBuilding::cancelCurrent() {
  // Measured before resetOder swaps the order. With 6 seconds or less left, the usual delay of 5
  // could be too long.
  const bool almostReady = surplusProTime() <= kUploadDelay + 1;
  paid(-orderOf(orderName_).cost);
  postOperateMsgWithFirst(true);
  resetOder();
  if (almostReady) delayPostWithFirst(false);  // or the server would finish the cancelled order
}

void DVQueueBuilding::speedCurSoldier() {
  finish();
  resetOder();
  tellFinished();
}

void DVQueueBuilding::finishOder() {
  for (ProduceQueue* slot : queue_.slots()) {
    if (slot->getOrderCount() > 0) deliver(slot->getName(), slot->getOrderCount());
    // Emptied before speedCurSoldier, whose resetOder would otherwise put an order into production
    // that has already been delivered.
    slot->init();
  }
  speedCurSoldier();
}

// --- Sums

int DVQueueBuilding::waiting(int Order::*what) const {
  return queue_.total([&](const std::string& kind) { return orderOf(kind).*what; });
}

int DVQueueBuilding::getAllTime() const {
  if (orderTime_ == 0) return 0;
  // An order that is halted counts with its full time, a running one with what is left.
  return addClamped(working_ ? surplusProTime() : orderOf(orderName_).seconds, waiting(&Order::seconds));
}

// The orders are finished one after the other, and stop before the first that has no room.
int DVQueueBuilding::getTimeOfWhatFits(int room) const {
  if (orderTime_ == 0 || OrderPop_ > room) return 0;
  int seconds = working_ ? surplusProTime() : orderOf(orderName_).seconds;
  room -= OrderPop_;
  for (const ProduceQueue* slot : queue_.slots()) {
    const Order order = orderOf(slot->getName());
    // With 8 room left, three orders of room 3 give 2 that fit; the break below then leaves out
    // all later slots. An empty slot counts 0 and does not end the loop. The test for room above 0
    // also prevents a division by zero.
    const int fitting = order.room > 0 ? std::min(slot->getOrderCount(), room / order.room) : 0;
    seconds = addClamped(seconds, int64_t{fitting} * order.seconds);
    room -= fitting * order.room;
    if (fitting < slot->getOrderCount()) break;
  }
  return seconds;
}

int DVQueueBuilding::getAllPapulation() const { return addClamped(OrderPop_, waiting(&Order::room)); }

int DVQueueBuilding::getAllResource() const {
  return addClamped(orderOf(orderName_).cost, waiting(&Order::cost));
}

int DVQueueBuilding::surplusProTime() const {
  // An order of 60 seconds begun at 1000 has 15 left at 1045, and 0 from 1060 on.
  return std::max(0, addClamped(orderTime_, int64_t{resumed(Pt_)} - serverTime()));
}

int DVQueueBuilding::timePercent() const {
  return static_cast<int>(percent(orderTime_ - surplusProTime(), orderTime_));
}

// --- The line

std::string DVQueueBuilding::pickupOrderByQueueIndex(int index) {
  const std::string kind = queue_.take(index);
  if (!kind.empty()) synWithUI();
  return kind;
}

void DVQueueBuilding::resetOder() {
  // Marks the next order as not started; setIsWorking, reached through changeVWithLsType, gives it
  // its start. The new name must be set before that, since the room is checked for it.
  Pt_ = 0;
  setOrderName(queue_.take(0));
  changeVWithLsType();
  synWithUI();
}

void DVQueueBuilding::finish() {
  // Lets speedCurSoldier and finishOder run with nothing in production.
  if (orderName_.empty()) return;
  // The order leaves production before the account gets the unit, which would otherwise be counted twice
  // against the room.
  const std::string kind = orderName_;
  setOrderName("");
  deliver(kind, 1);
}

void DVQueueBuilding::tellFinished() {
  NetAPI::shareInstance()->updatestatusBySp(true, 0);
  playSound("sound_c_complete.mp3");
}

// Several orders may have become ready since the last look: each was begun when the one before it was done.
void DVQueueBuilding::productionLine() {
  if (surplusProTime() > 0) return setFinishPercent(timePercent());
  // An order that is ready but has no room stays in production and halts the line until the room
  // changes.
  if (cheakPopLimit()) return;
  do {
    // Three orders of 10 seconds begun at 100 and looked at in 125: the first ends as of 110, the
    // second as of 120, and the third has 5 seconds left. This object is gone before the loop's
    // condition, which therefore reads the real time.
    const AsOf end(addClamped(Pt_, orderTime_));
    finish();
    resetOder();
  } while (working_ && orderTime_ > 0 && surplusProTime() == 0);
  tellFinished();
}

void DVQueueBuilding::startProduceLine() { schedule(call(this, &DVQueueBuilding::productionLine), 1); }
void DVQueueBuilding::stopProduceLine() { unschedule(call(this, &DVQueueBuilding::productionLine)); }

bool DVQueueBuilding::cheakPopLimit() {
  popBlocked_ = !hasRoom();
  if (popBlocked_) {
    setIsWorking(false);
    synWithUI();
  }
  return popBlocked_;
}

void DVQueueBuilding::changeVWithLsType() {
  const bool rests =
      getStatus() == kStateUpgrade || (getStatus() == kStateRepair && (restsInRepair() || Pt_ < 0));
  // Read before cheakPopLimit overwrites the flag.
  const bool waited = popBlocked_;
  if (cheakPopLimit()) return;
  // An order that was ready has waited for room. It counts as ready only now, so those behind it gain no
  // time.
  if (waited && Pt_ > 0) Pt_ = std::max(Pt_, serverTime() - orderTime_);
  setIsWorking(!rests);
}

void DVQueueBuilding::setIsWorking(bool working) {
  // The room is asked for last and only when work is wanted, so the setIsWorking(false) inside
  // cheakPopLimit does not lead back into it.
  working = working && !orderName_.empty() && !cheakPopLimit();
  if (working) Pt_ = resumed(Pt_);
  // Only a real change touches the schedule, so repeated calls do not start the line twice.
  if (std::exchange(working_, working) != working) {
    working ? startProduceLine() : stopProduceLine();
    if (working) startAnimation();
  }
  if (working)
    setFinishPercent(timePercent());
  else
    stopAnimation();
  showSoldierProgress(working);
  showBuildingTip();
}

// The work starts again before the new state is set, and the old one hides its progress: it is shown
// afterwards.
void DVQueueBuilding::setStatus(int state) {
  DVWorkshop::setStatus(state);
  showSoldierProgress(working_);
}

void DVQueueBuilding::startWork() {
  // Needed here as well, because setIsWorking leaves a paused start as it is when there is no
  // room.
  if (Pt_ < 0) Pt_ = resumed(Pt_);
  setIsWorking(true);
}

void DVQueueBuilding::pauseWork() {
  Pt_ = paused(Pt_);
  setIsWorking(false);
}

// --- The upload

// Further changes do not put the upload off: the server must know of a unit before that is ready.
void DVQueueBuilding::postOperateMsgWithFirst(bool first) {
  // Once set, the flag survives later changes that pass false, until an upload takes it.
  postFirst_ |= first;
  if (std::exchange(postPending_, true)) return;
  // delayPostWithFirst can send early and leave its timer running. That old timer would send the
  // new change too soon.
  unschedule(call(this, &DVQueueBuilding::sendPostWhenCloseWindow));
  scheduleOnce(call(this, &DVQueueBuilding::sendPostWhenCloseWindow), kUploadDelay);
}

void DVQueueBuilding::delayPostWithFirst(bool ifFillRes) {
  send(std::exchange(postFirst_, false), ifFillRes);
  postPending_ = false;
}

void DVQueueBuilding::sendPostWhenCloseWindow() {
  if (postPending_) delayPostWithFirst(false);
}

Json::Value DVQueueBuilding::packageWithQueue() const { return queue_.toJson(kindPrefix(), orderName_); }

// --- Overhead and on its open page

void DVQueueBuilding::synWithUI() {
  QueuePage* page = openPage();
  if (!page) return;
  for (int index = 0; const ProduceQueue* slot : queue_.slots())
    page->queueIcoWithInfo(slot->getName(), index++, slot->getOrderCount());
  page->showCurOderWithName(orderName_);
  setFinishPercent(timePercent());
}

void DVQueueBuilding::setFinishPercent(int percent) {
  showWorkProgress(percent, durationText(surplusProTime()));
  // The page gets the share that is left, so 30 percent done arrives as 70. An order not started
  // or paused gives -1 for both.
  if (QueuePage* page = openPage())
    Pt_ < 1 ? page->setOderPercent(-1, -1) : page->setOderPercent(100 - percent, surplusProTime());
}

void DVQueueBuilding::showSoldierProgress(bool shown) {
  showWork(shown && getStatus() != kStateUpgrade && getStatus() != kStateRepair);
}

void DVQueueBuilding::showSoldierHeadWithName(const std::string& kind) {
  showWorkPicture(ownBaseIsShown() ? kind : "");
}

void DVQueueBuilding::showBuildingTip() {
  if (!getBelongPlayer() || !ownBaseIsShown() || DvGM::shared()->getCurNewTask()) return;
  // During an upgrade or repair the text is empty, although the line may stand still.
  showTip(!working_ && getStatus() == kStateIdle ? restingText() : "");
}
