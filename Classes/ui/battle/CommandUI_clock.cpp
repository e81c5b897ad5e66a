// The frames of the battle, its preparation and its countdown.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleFrame.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/Pathing.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/net/ServerTime.h"
#include "Classes/net/TimeAway.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/scene/Action.h"

namespace {

// Runs a battle on two clocks. The phone's milliseconds move it on frame by frame in startTick,
// while the server's seconds, read through comupdate and atkLogic, run the preparation, start the
// battle and count it down. A stay in the background goes through recordReplayTime and then
// recoverReplayTime. They push lastTickTime_ forward and fill secondsAway_, which serverSecond
// spends on the battle's start time, so the absence is taken out of both clocks.
constexpr int kPreparation = 30, kBattleTime = 180, kPulsingFrom = 30;  // seconds
constexpr float kReportDelay = 4, kLootInterval = 0.1f;
constexpr const char* kLastSeconds[] = {"UI/battlecommand/timeOfOne.png", "UI/battlecommand/timeOfTwo.png",
                                        "UI/battlecommand/timeOfThree.png"};

void showTime(Node* hud, const char* caption, int seconds, bool pulses) {
  hud->child<Label>(CommandUI::kCountdownCaption)->setText(tr(caption));
  auto* countdown = hud->child<Label>(CommandUI::kCountdown);
  countdown->setText(formatClock(seconds));
  if (!pulses) return;
  // Both scales are absolute, so cutting a pulse short and starting another cannot make the text
  // grow from second to second.
  countdown->stopActions();
  countdown->run(act::sequence(act::scaleTo(0.2f, 35 / 24.0f), act::delay(0.05f), act::scaleTo(0.2f, 1.25f)));
}

}  // namespace

void CommandUI::startClocks() {
  schedule(call(this, &CommandUI::robValueScheduler), kLootInterval);
  schedule(call(this, &CommandUI::comupdate), 1);
  schedule(call(this, &CommandUI::startTick));
}

void CommandUI::stopClocks() {
  for (const auto timer : {&CommandUI::robValueScheduler, &CommandUI::comupdate, &CommandUI::startTick})
    unschedule(call(this, timer));
}

void CommandUI::startTick() {
  const int64_t now = Pathing::millisecondNow();
  const int64_t last = std::exchange(lastTickTime_, now);
  // The first call has no earlier frame to measure from. After it, ticks at 1,000 and 1,016 move
  // the battle on by 16 ms.
  if (last == -1) return;
  advanceBattle(addClamped(now, -last));
  if (getIsReplay()) followReplay();
}

void CommandUI::recordReplayTime() {
  backgroundTime_ = Pathing::millisecondNow();
  // The phone may end the game without another word.
  if (battleLogic_ && getBattleStarted() && !rewardTaken_ && !reportShown_)
    battleLogic_->logicIsMissTime(true);
}

void CommandUI::recoverReplayTime() {
  const int64_t left = std::exchange(backgroundTime_, -1);
  if (left == -1) return;
  const int64_t away = Pathing::millisecondNow() - left;
  // Last tick 10,000, left at 10,010, back at 70,010: the last tick becomes 70,000, and the next
  // frame measures no leap.
  if (lastTickTime_ != -1) lastTickTime_ += away;  // -1: the first tick waits for the door to open
  secondsAway_ = addClamped(secondsAway_, microsecondsAway() / 1'000'000);  // the phone's sleep included
}

// The server's clock makes up for the time away in one leap. The battle's start leaps with it.
int CommandUI::serverSecond() {
  const int now = serverTime();
  // With the last second at 100, now 161 and 60 seconds away, the leap is 60 and one second counts
  // as played. If the server's clock has caught up by less, the rest stays in secondsAway_ for
  // later calls.
  const int leap = std::clamp(addClamped(now, -int64_t{lastSecond_} - 1), 0, secondsAway_);
  secondsAway_ -= leap;
  battleLogic_->setBattleStartTime(addClamped(battleLogic_->getBattleStartTime(), leap));
  return lastSecond_ = now;
}

void CommandUI::comupdate() {
  atkLogic();
  if (getBattleStarted() || attackLevel_ == 0) noteScreenAction();
  if (!isDecided() || reportShown_) return;
  unschedule(call(this, &CommandUI::startTick));
  const auto end = mode().hud.serverSettles ? &CommandUI::toGetReward : &CommandUI::delayToShowBattleReport;
  run(act::sequence(act::delay(kReportDelay), act::call(call(this, end))));
}

bool CommandUI::isDecided() const {
  return getBattleStarted() && battleLogic_ && battleLogic_->isFinishBattle();
}

void CommandUI::atkLogic() {
  if (!battleLogic_ || getIsReplay()) return;
  if (getBattleStarted()) battleLogic_->logicIsMissTime(false);
  if (DvGM::shared()->getCurNewTask()) return;
  // Read before a waiting stage returns, so that lastSecond_ keeps pace until the first drop.
  const int now = serverSecond();
  const bool stage = attackLevel_ > 0;
  if (stage && !getBattleStarted()) return;  // its clock waits for the first drop
  for (const Tag tag : {kCountdown, kCountdownCaption}) child(tag)->setVisible(true);

  const int64_t passed = int64_t{now} - battleLogic_->getBattleStartTime();
  if (!getBattleStarted()) {
    const int length = addClamped(kPreparation, VipInfo::getVipAddNumberValue(kVipCheckBattleTime));
    const int left = addClamped(length, -passed);
    if (left >= 0) prepare(left);
    // The battle starts with one second left: at length 30 that is when 29 have passed. After a
    // longer gap `left` is negative, and the same call goes on to the battle's countdown.
    if (left <= 1) startBattle(length);
    if (left >= 0) return;
  }
  // The start time is that of the preparation, so its length is added back: 180 + 30 - 30 leaves
  // the full 180. A stage has no preparation to add.
  countDown(
      addClamped(int64_t{kBattleTime} + allianceTimeBonus_ + (stage ? 0 : preparationLength_), -passed));
}

void CommandUI::prepare(int secondsLeft) {
  showTime(this, "battle.willBegin", secondsLeft, true);
  // Three seconds left picks the last picture and one the first; zero would index before the
  // array.
  if (secondsLeft < 1 || secondsLeft > std::ssize(kLastSeconds)) return;
  addIcon(this, kLastSeconds[secondsLeft - 1], {width() / 2, height()}, {.z = 5})
      ->run(act::sequence(act::moveTo(0.4f, {width() / 2, height() * 0.6f}), act::delay(0.2f),
                          act::fadeOut(0.3f), act::removeSelf()));
}

void CommandUI::countDown(int secondsLeft) {
  showTime(this, "battle.fromEnd", std::max(0, secondsLeft), secondsLeft > 0 && secondsLeft <= kPulsingFrom);
  timeIsUp_ = secondsLeft <= 0;
  if (timeIsUp_) run(act::sequence(act::delay(kReportDelay), act::call(call(this, &CommandUI::toGetReward))));
}

void CommandUI::startBattle(int preparationLength) {
  setBattleStarted(true);
  preparationLength_ = preparationLength;
  isChanging_ = false;
  DvGM::shared()->setisEndBattle(false);
  if (attackLevel_ == 0) sendWalkersHome();
  for (const Tag tag : {kNextTargetMenu, kChestsLeftIcon, kChestsLeft}) remove(tag);
}

void CommandUI::sendWalkersHome() {
  // The loop walks over a copy, so backHome may change the list of walkers without upsetting it.
  for (DVFarmer* walker : std::vector(DvGM::shared()->getFarmers())) walker->backHome();
}
