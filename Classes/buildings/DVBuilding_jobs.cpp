// A building's states: construction, upgrade and repair on the server's clock.
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/AsOf.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/MainUICtrl.h"

void DVBuilding::setStatus(int state) {
  switch (state) {
    case kStateIdle:
      // Zero times stand for having no job: upgradePercent and beAttacked both go by St_.
      Start_ = St_ = 0;
      if (uiStatus_ != kLookNormal) showLevelState(level_);
      uiStatus_ = kLookNormal;
      startWork();
      break;
    case kStateConstruction:
      pauseWork();
      showLevelState(level_);
      break;
    case kStateUpgrade:
      // Picks the look by progress, so an upgrade already past its half shows the next level
      // straight away.
      checkBuildState();
      pauseWork();
      break;
    case kStateRepair:
      // Set before the repair starts, since the assignment after the switch would overwrite
      // whatever state repairFinish leaves behind.
      status_ = state;
      hiddenBuildingTip();
      return startRepair();  // the repair may be over at once, which changes the state again
    case kStateLookByLife:
      uiStatusByLife();
      break;
    case kStateLookOfLevel:
      showLevelState(level_);
      break;
  }
  status_ = state;
  state == kStateIdle ? showBuildingTip() : hiddenBuildingTip();
}

// --- Construction and upgrade

void DVBuilding::startBuildByStatus(int state) {
  Start_ = St_ = 0;  // the look of the new state must not go by the times of the old one
  setStatus(state);
  const bool upgrade = state == kStateUpgrade;
  // An upgrade takes its time from the level it leads to, a construction from the level it already
  // has.
  const int seconds = BuildingPrice::of(levelEntry(upgrade ? level_ + 1 : level_)).time;
  Start_ = serverTime();
  // Only upgrades are shortened: 600 seconds at a share of 0.9 become 540, with any fraction
  // dropped.
  St_ = addClamped(Start_, upgrade ? truncated(seconds * fullSpeedShare(UpgradeShare::Time)) : seconds);
}

// Turns the candidate into a building under construction. The bid and the exact cell must be set
// before addBlock, which enters both in the grid.
void DVBuilding::postBuild() {
  setBid(getMaxBid() + 1);
  settleAt(Pathing::fromISOForBuilding(position()));
  startBuildByStatus(kStateConstruction);
  addBlock();
  DVWorkerSystem* workers = shownWorkers();
  const bool taken = workers && workers->entrustCreateBuilding(this);
  if (!taken && is(Category::LandMine)) {  // a mine needs no builder, but earns experience
    setStatus(kStateIdle);
    shownBuildingSystem()->succeedBuildForBuilding(this);
  } else if (!taken && workers) {
    // Whatever else found no builder is handed back to the worker system.
    workers->recoverCreateBuilding(this);
  }

  playPlacingSound();
  setTag(0);
  remove(kTagPlaceButtons);
  if (PlayerBody* body = DvGM::shared()->getPlayer()) body->setNewbuilding(nullptr);
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (hud && category().has(BuildingCategory::kNewsOnBuild)) hud->setMessageCenter();
}

JobClock DVBuilding::jobClock(bool countsPastTime) const {
  return JobClock::at(serverTime(), Start_, St_, countsPastTime ? PastTime_ : 0);
}

int DVBuilding::upgradeTime() const { return jobClock(false).duration; }
int DVBuilding::surplusTime() const { return jobClock(isBeingBuilt()).left(); }
// A fraction from 0 to 1, unlike the clock's percent: 300 of 600 seconds give 0.5.
float DVBuilding::upgradePercent() const { return St_ == 0 ? 0 : jobClock(isBeingBuilt()).percent() / 100; }

void DVBuilding::showJobProgress(JobClock clock) {
  mapTips()->setPercentWithNode(this, clock.percent());
  mapTips()->setCountDownWithNode(this, clock.left());
  if (status_ == kStateUpgrade) checkBuildState();
}

// The look changes at half time: an upgrade of 600 seconds shows the next level from second 300.
// uiStatus_ remembers what is shown, so the progress ticks don't rebuild the same look.
void DVBuilding::checkBuildState() {
  if (upgradePercent() < 0.5f) {
    if (uiStatus_ != kLookNormal) showLevelState(level_);
  } else if (uiStatus_ != kLookNextLevel) {
    uiStatus_ = kLookNextLevel;
    showLevelState(level_ + 1);
  }
}

// --- Repair

void DVBuilding::startRepair() {
  // Scheduled before the direct call, because that call may finish the repair at once, and
  // stopRepair must then find the tick to remove it.
  schedule(call(this, &DVBuilding::repairSchedule), 1);
  repairSchedule();
}

void DVBuilding::stopRepair() {
  mapTips()->freeProgressWithNode(this);
  unschedule(call(this, &DVBuilding::repairSchedule));
}

void DVBuilding::repairSchedule() {
  if (serverTime() >= St_) return repairFinish();
  const int64_t needed = json::intAt(levelEntry(level_), "repairTime");
  const int64_t done = std::clamp<int64_t>(jobClock(false).elapsed, 0, std::max<int64_t>(needed, 0));
  // Life grows evenly with time: of 1000 points and 200 seconds, 50 seconds restore 250. The
  // product is 64 bits wide, and an entry without a positive repair time gives full life instead
  // of a division by zero.
  life_ = needed > 0 ? static_cast<int>(MaxLiftCfg_ * done / needed) : MaxLiftCfg_;
  uiStatusByLife();
  showLifeBar(percent(life_, MaxLiftCfg_));
}

void DVBuilding::repairFinish() {
  // Reads St_ before the next state replaces it, and lasts until the method returns.
  const AsOf end(St_);
  stopRepair();
  life_ = MaxLiftCfg_;
  if (hasInterruptedJob()) {
    uiStatus_ = PastStatus_;  // anything but the normal look, so that the job's own is shown
    startBuildByStatus(PastStatus_);
    if (DVWorkerSystem* workers = shownWorkers()) workers->recoverCreateBuilding(this);
    return;
  }
  setStatus(kStateIdle);
  if (auto* house = dynamic_cast<DVHouse*>(this)) {
    house->removeTips();
    mapTips()->showSoldierTips();
  }
}
