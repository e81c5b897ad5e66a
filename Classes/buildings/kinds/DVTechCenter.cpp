/*
 * Runs one training job at a time: job_ holds what is trained and when, training_ tells whether
 * its clock is running. putTrainSoldierWithInfo() begins a job and includeUwWithData() restores
 * one from the server's record, both by way of holdJob() and startWork(). While the job runs,
 * training() is scheduled every second and either refreshes the display or calls comepleteTrain(),
 * which raises the level and clears the job through cancelTrain(). Each change of training_ posts
 * kTeachingChanged, the notice on which the idle bubble is decided anew.
 */
#include "Classes/buildings/kinds/DVTechCenter.h"

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"
#include "engine/system/Notifications.h"

bool DVTechCenter::initFromServer(int state, const std::string& category, const std::string& name, int bid) {
  Notifications::shared().listen(notice::kTeachingChanged, call(this, &DVTechCenter::showBuildingTip));
  return DVWorkshop::initFromServer(state, category, name, bid);
}

void DVTechCenter::readRecord(const Json::Value& record) {
  if (getBelongPlayer()) includeUwWithData(json::get(record, "uw"));
}

void DVTechCenter::activateState(const std::string& look) {
  DVWorkshop::activateState(look);
  showBuildingTip();
}

void DVTechCenter::setStatus(int state) {
  DVWorkshop::setStatus(state);
  // Back at idle, a resting job goes on; without a job startWork() does nothing.
  if (state == kStateIdle) startWork();
}

void DVTechCenter::setLevel(int level) {
  DVWorkshop::setLevel(level);
  if (!getBelongPlayer()) return;
  AchievementInfo::shareInstance()->setAchievemen(kAchieveTechCenter, level);
  // The level limits which troops can be trained, so the idle bubble may have to appear or go.
  Notifications::shared().post(notice::kTeachingChanged);
}

void DVTechCenter::startWork() {
  if (!job_->getIsTraining()) return;
  // A running job has a positive start, which resumed() leaves alone, so a repeated call does not
  // shift it. The times must be right before setIsTraining(), which draws them.
  setStartTime(resumed(job_->getStartTime()));
  setIsTraining(true);
}

void DVTechCenter::pauseWork() {
  // The job's own setter leaves the end time as it was, so the showJob() that setIsTraining()
  // calls still finds the time left at the moment of the pause.
  job_->setStartTime(paused(job_->getStartTime()));
  setIsTraining(false);
}

void DVTechCenter::setStartTime(int start) {
  job_->setStartTime(start);
  job_->setEndTime(addClamped(start, job_->getHour()));
}

void DVTechCenter::holdJob(const std::string& category, const std::string& name, int start, int seconds) {
  job_->setCategory(category);
  job_->setName(name);
  job_->setIsTraining(true);
  // The duration goes in before the start, because setStartTime() derives the end from it.
  job_->setHour(seconds);
  setStartTime(start);
  showWorkPicture(name);
}

void DVTechCenter::putTrainSoldierWithInfo(const std::string& category, const std::string& name,
                                           int seconds) {
  holdJob(category, name, serverTime(), seconds);
  startWork();
}

// The server writes a running job as {"soilders.c1": [start, seconds]}.
void DVTechCenter::includeUwWithData(const Json::Value& running) {
  // Only the first key counts: "soilders.c1" becomes category "soilders" and name "c1". With no
  // key, or one without a dot, the present job stays untouched.
  const std::vector<std::string> keys = json::members(running);
  const std::vector<std::string> kind = split(keys.empty() ? "" : keys[0], '.');
  if (kind.size() < 2) return;
  holdJob(kind[0], kind[1], json::intAt(running, keys[0], 0), json::intAt(running, keys[0], 1));
  // A start of 0 or less marks a resting job, which waits until setStatus() reports idle. A job
  // with a clock time goes on in other states too, except during a repair.
  const bool rests = job_->getStartTime() <= 0 && getStatus() != kStateIdle;
  if (!rests && getStatus() != kStateRepair) startWork();
}

void DVTechCenter::cancelTrain() {
  // The empty job goes in first, since setIsTraining() redraws the display and posts the notice on
  // which showBuildingTip() asks whether there is a job.
  job_ = TrainNode::create();
  setIsTraining(false);
}

void DVTechCenter::comepleteTrain() {
  // The level is raised before cancelTrain() replaces the node that holds the category and name.
  if (SoldierConfig* army = currentSoldierConfig(true)) {
    if (job_->getCategory() == "soilders") army->addLevelWihtdName(job_->getName());
    if (job_->getCategory() == "missile") army->addMissleLevelWihtdName(job_->getName());
  }
  cancelTrain();
}

void DVTechCenter::setIsTraining(bool training) {
  // An unchanged value ends here, so the timer and animation are not started twice and no notice
  // goes out.
  if (std::exchange(training_, training) == training) return;
  training ? startTrainTimer() : stopTrainTimer();
  training ? startAnimation() : stopAnimation();
  showWork(training);
  showJob();
  Notifications::shared().post(notice::kTeachingChanged);
}

void DVTechCenter::startTrainTimer() { schedule(call(this, &DVTechCenter::training), 1); }
void DVTechCenter::stopTrainTimer() { unschedule(call(this, &DVTechCenter::training)); }

void DVTechCenter::training() {
  // The flag is asked first because an empty job has end time 0, which would count as finished.
  job_->getIsTraining() && job_->getEndTime() <= serverTime() ? comepleteTrain() : showJob();
}

void DVTechCenter::showJob() {
  // The time left stops at 0, so a job past its end shows its full duration as done and no text.
  // With 150 of 600 seconds left, 450 of 600 are passed on.
  const int left = std::max(0, secondsUntil(job_->getEndTime()));
  showWorkProgress(percent(1.0 * job_->getHour() - left, job_->getHour()),
                   left > 0 ? durationText(left) : "");
}

bool DVTechCenter::isHasSoldierCanTrain() const {
  const SoldierConfig* army = shownSoldierConfig();
  // Without an army the loop does not begin and the answer is false. One unlocked troop below its
  // top level that this centre's level can serve is enough; missiles are not looked at.
  for (int number = 1; army && number <= kTroopKinds; ++number) {
    const SoldierModel* troop = army->getSoldierModelWithName("c" + std::to_string(number));
    if (troop && troop->getIsUnlock() && troop->getLevel() < troop->getMaxLevel() &&
        troop->getNextLevelNeedTcLevl() <= getLevel())
      return true;
  }
  return false;
}

void DVTechCenter::showBuildingTip() {
  if (!getBelongPlayer() || !ownBaseIsShown()) return;
  // A resting job also counts as a job, so it keeps the bubble away.
  const bool idle = !job_->getIsTraining() && getStatus() == kStateIdle && isHasSoldierCanTrain();
  showTip(idle ? tr("building_tip_idle") : "");
}
