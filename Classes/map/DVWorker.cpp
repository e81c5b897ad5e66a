// A builder, his ways, and his work on buildings and obstacles.
#include "Classes/map/DVWorker.h"

#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/AsOf.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

constexpr float kSpeed = 200;      // map points a second
constexpr float kLastCell = 1204;  // in units: the builders live along the grid's last column
constexpr Point kLookedAtFromHome{1500, 1500};

// The interrupted state of the building decides which clock is asked for. The removal of an
// obstacle asks for the plain one in recycle.
JobClock clockOf(const DVBuilding* building) { return building->jobClock(building->hasInterruptedJob()); }

// The second at which the building's job ended: when its time was up, or now when it is ended before.
int endOf(const DVBuilding* building) { return serverTime() + std::min(0, clockOf(building).left()); }

// The bar is put up even when the time is over, but it is filled only while some is left.
void showJobBar(DVBuilding* building) {
  mapTips()->progressTimerByNode(building, "build", building->getProgressPoint());
  if (const JobClock clock = clockOf(building); !clock.done()) building->showJobProgress(clock);
}

// Walls, new land mines and jobs whose time is already over need no walk and no timer. constructBy
// ends them on the spot, and the builder stays free.
bool isDoneAtOnce(const DVBuilding* building) {
  return building->is(Category::Wall) || clockOf(building).done() ||
         (building->is(Category::LandMine) && building->getStatus() == kStateConstruction);
}

// Shows and rewards a job that was carried through, while the building still has the state of that job.
void celebrate(DVBuilding* building) {
  if (building->is(Category::LandMine)) return;
  const bool isNew = building->getStatus() == kStateConstruction;
  // A wall that has just been placed gets no animation; one that was upgraded does.
  if (!isNew || !building->is(Category::Wall)) building->playConstructionAnim();
  // The level is the one before endJob raises it.
  if (auto* bastion = dynamic_cast<DVAllianceBuilding*>(building); bastion && bastion->getLevel() == 1)
    bastion->setAchievement();
  if (!isNew) return;
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (hud && (building->is(Category::TechCenter) || building->is(Category::HeroHall)))
    hud->setMessageCenter();
  SoldierConfig* army = shownSoldierConfig();
  if (army && building->is(Category::HeroHall)) army->firstHeroWithInfo(building->getName());
}

// A building that is held over the cells that have just become free may no longer collide.
void recheckLiftedBuildings(const DVBuildingSystem* buildings) {
  if (DVBuilding* placed = buildings->buildingBeingPlaced()) placed->checkCollision();
  for (DVBuilding* building : buildings->getAllBuildings())
    if (building->getIsBlockRemoved()) building->checkCollision();
}

void clearAway(DVBuilding* building) {
  AchievementInfo::shareInstance()->setAchievementAdd(kAchieveObstacles, 1);
  // Takes back the flag that speedBuild sets for an obstacle.
  DvGM::shared()->setisSpeedOb(false);
  NetAccount* account = shownAccount();
  if (const auto* obstacle = dynamic_cast<DVObstacle*>(building);
      obstacle && obstacle->getIsGold() && account) {
    account->setGold(addClamped(account->getGold(), obstacle->getAwardGold()));
    cheer("obstackeAward", obstacle->getAwardGold());
  }
  // The cells have to be free before the lifted buildings are checked below, or they would still
  // collide with what is gone.
  if (!building->getIsBlockRemoved()) building->removeBlock();
  BuildingOpUICtrl::closeBuildOperateMenu();
  playSound("buildcomplete.mp3");
  if (DVBuildingSystem* buildings = shownBuildingSystem()) {
    buildings->removeObstacle(building);
    recheckLiftedBuildings(buildings);
  }
}

// A cancelled removal leaves the obstacle idle on the map. The bar goes in both cases.
void endRemoval(DVBuilding* obstacle, bool cancel) {
  mapTips()->freeProgressWithNode(obstacle);
  cancel ? obstacle->setStatus(kStateIdle) : clearAway(obstacle);
}

}  // namespace

DVWorker* DVWorker::creatWithNameAndId(const std::string& name, int id, DVWorkerSystem* system) {
  DVWorker* worker = ReleasePool::add(new DVWorker);
  return worker->initWithName(name, id, system) ? worker : nullptr;
}

// Defined here, where the tip's class is known in full; the header only declares it.
DVWorker::DVWorker() = default;
DVWorker::~DVWorker() = default;

bool DVWorker::initWithName(const std::string& name, int id, DVWorkerSystem* system) {
  if (!RoleModel::initWithName(name)) return false;
  system_ = system;
  belongPlayer_ = ownBaseIsShown();
  // The id sets the place along the column: builder 1 stands one cell's units from its end,
  // builder 2 two.
  HomeP_ = Pathing::toISOPixel({kLastCell, kLastCell - static_cast<float>(Pathing::kCellUnits * id)});
  setPosition(HomeP_);

  idleTip_ = DVBuildingStatusTip::create();
  idleTip_->setTipString(tr("building_tip_idle"));
  idleTip_->setPosition(0, 45);
  idleTip_->setVisible(false);
  add(idleTip_, 2);
  // The builder is not yet in the system's list, so a tip shown by this call goes to another.
  // setWorkerCount asks again once the new ones are in.
  faceToHome();
  return true;
}

// The state changes first, because showWorkersTip looks for a free builder by it. The tip is
// hidden before that call too, since a visible one would make it return at once. So the tip passes
// from a builder who gets work to the next idle one.
void DVWorker::setIsWork(bool working) {
  IsWorking_ = working;
  DvGM::shared()->setWorkerJobStatus();
  if (!idleTip_->visible()) return;
  idleTip_->setVisible(false);
  if (system_) system_->showWorkersTip();
}

// --- Ways

float DVWorker::getMoveTime(Point point) const { return position().distance(point) / kSpeed; }

// A building comes before a hero's hall. Null means that he has nowhere to work, and arrived then
// treats his walk as one home.
DVBuilding* DVWorker::workplace() const { return target_ ? target_.get() : heroHall(); }

// He aims beside the building, not at its middle, which it occupies itself. A bulk of 4 columns
// puts him 4 / 2 + 2 = 4 units before its position.
void DVWorker::walkToJob() {
  if (const DVBuilding* place = workplace())
    searchTarget(
        Pathing::toISO(place->getUnitPosition() - Point{0, static_cast<float>(place->getBulkCol() / 2 + 2)}));
}

// The same end serves both ways: at a job he turns to the building, otherwise he is set exactly on
// his home place.
void DVWorker::arrived() {
  if (const DVBuilding* place = workplace()) return faceToUnitPos(place->position());
  setPosition(HomeP_);
  faceToHome();
}

// Also the moment at which a builder who has come back may get the idle tip.
void DVWorker::faceToHome() {
  faceToUnitPos(kLookedAtFromHome);
  if (system_) system_->showWorkersTip();
}

// The target or hero must be set before, because walkToJob takes the place from it.
void DVWorker::goToWork() {
  NetAccount* account = shownAccount();
  if (account && system_) account->setWorkers(system_->workerCount());
  setIsWork(true);
  walkToJob();
}

// The job is cleared before he sets out. If it were still there, arrived would turn him to the old
// building instead of settling him at home.
void DVWorker::leaveJob() {
  target_ = nullptr;
  hero_ = nullptr;
  setIsWork(false);
  goHome();
}

// --- Constructions and upgrades

void DVWorker::constructBy(DVBuilding* building) {
  if (auto* house = dynamic_cast<DVHouse*>(building)) house->removeTips();
  if (!isDoneAtOnce(building)) return recoverBy(building);
  playSound("buildcomplete.mp3");
  endJob(building, false);
}

// An ornament runs as a side job and leaves the builder free. For the rest, the timer looks at the
// clock once a second, by recycle for obstacles and by construct for buildings.
void DVWorker::recoverBy(DVBuilding* building) {
  if (building->is(Category::Ornament)) return takeSideJob(building);
  showJobBar(building);
  target_ = building;
  goToWork();
  schedule(
      building->is(Category::Obstacle) ? call(this, &DVWorker::recycle) : call(this, &DVWorker::construct),
      1);
}

// True when the job's time is up.
bool DVWorker::advance(DVBuilding* building) {
  const JobClock clock = clockOf(building);
  // The sound is chosen by the job's status, so this has to run before endJob makes the building
  // idle.
  if (clock.done()) {
    if (building->getStatus() == kStateUpgrade)
      playSound("buildLvUp.mp3");
    else if (!building->category().has(BuildingCategory::kInRows))
      playSound("buildcomplete.mp3");
    return true;
  }
  if (!building->child(DVTipsSystem::kCountDownTag)) showJobBar(building);  // a hero's bar took its place
  building->showJobProgress(clock);
  return false;
}

void DVWorker::construct() {
  // A building that has vanished ends the job as well; finishByIsCancel then just sends the
  // builder home.
  if (!target_ || advance(target_)) finishByIsCancel(false);
}

// One timer serves the whole list, however many side jobs he has.
void DVWorker::takeSideJob(DVBuilding* building) {
  showJobBar(building);
  sideJobs_.emplace_back(building);
  schedule(call(this, &DVWorker::tendSideJobs), 1);
}

void DVWorker::tendSideJobs() {
  // Walks over a copy, because finishSideJob erases from the list.
  for (DVBuilding* building : std::vector(sideJobs_))
    if (!building || advance(building)) finishSideJob(building, false);
}

void DVWorker::finishSideJob(DVBuilding* building, bool cancel) {
  // A null building clears out the entries whose buildings are gone.
  std::erase_if(sideJobs_, [building](DVBuilding* pending) { return pending == building; });
  if (sideJobs_.empty()) unschedule(call(this, &DVWorker::tendSideJobs));
  if (building) building->is(Category::Obstacle) ? endRemoval(building, cancel) : endJob(building, cancel);
}

void DVWorker::finishByIsCancel(bool cancel) {
  // Held strongly, since leaveJob clears the target and the building is still needed after it.
  const RefPtr<DVBuilding> building = target_.get();
  unschedule(call(this, &DVWorker::construct));
  // He is free before endJob runs, so whatever follows from the finished building finds him
  // available.
  leaveJob();
  if (building) endJob(building, cancel);
}

void DVWorker::endJob(DVBuilding* building, bool cancel) {
  // Taken before anything below changes the building. A job noticed 10 seconds late has -10 left
  // and ends 10 seconds ago; one finished with 30 left ends now.
  const AsOf end(endOf(building));
  if (!cancel) celebrate(building);
  // Celebration and level both depend on the job's status, so they come before the building is
  // made idle. A cancelled upgrade keeps its level.
  if (!cancel && building->getStatus() == kStateUpgrade) building->setLevel(building->getLevel() + 1);
  mapTips()->freeProgressWithNode(building);
  // A construction that is given up leaves the map next. If it became idle before, it would count as
  // finished.
  if (cancel && building->getStatus() == kStateConstruction) return;
  building->setStatus(kStateIdle);
  building->setPastStatus(kNoPastState);
  building->setPastTime(0);
  if (DVBuildingSystem* buildings = currentBuildingSystem(belongPlayer_)) {
    // Comes after the new level is set, so that the values are worked out from it.
    buildings->calculateSpecialParamWithCatogory(building->getCategory(), building->getName());
    if (!cancel) buildings->succeedBuildForBuilding(building);
  }
  if (cancel || building->is(Category::Wall)) building->setDrawArea(false);
  if (building->is(Category::House)) mapTips()->showSoldierTips();
}

// Does nothing for a hero's job, and leaves side jobs alone. The call to the server needs the
// target, which finishing the job clears.
void DVWorker::directlyFinish() {
  if (!target_) return;
  NetAPI::shareInstance()->repairAndubWithCatogory(target_->getCategory(), target_->getName(),
                                                   target_->getBid());
  finishJobOn(target_, false);
}

bool DVWorker::hasJobOn(const DVBuilding* building) const {
  const auto same = [building](DVBuilding* mine) { return mine == building; };
  // Null is ruled out first, because an idle builder's empty target would match it.
  return building && (same(target_) || std::ranges::any_of(sideJobs_, same));
}

// Callers make sure that the job is his: finishSideJob ends any building that it is given, even
// one in no list.
void DVWorker::finishJobOn(DVBuilding* building, bool cancel) {
  if (building != target_) return finishSideJob(building, cancel);
  building->is(Category::Obstacle) ? finishRecycle(cancel) : finishByIsCancel(cancel);
}

bool DVWorker::speedBuild(DVBuilding* building, int seconds) {
  if (!hasJobOn(building)) return false;
  const bool obstacle = building->is(Category::Obstacle);
  if (obstacle) DvGM::shared()->setisSpeedOb(true);
  // An obstacle is finished whole, whatever number of seconds is given.
  if (obstacle || seconds == -1) {
    finishJobOn(building, false);
  } else {
    // Both ends move back together, which keeps the length of the job. A job from 1000 to 1600
    // sped up by 300 runs from 700 to 1300, and the next tick of the timer notices if that is
    // over.
    building->setStart(building->getStart() - seconds);
    building->setSt(building->getSt() - seconds);
  }
  return true;
}

bool DVWorker::stopByBuilding(DVBuilding* building) {
  if (!hasJobOn(building)) return false;
  finishJobOn(building, true);
  return true;
}

// Counts the building he works at; side jobs and heroes give 0.
int DVWorker::residueTime() const { return target_ ? target_->surplusTime() : 0; }

// --- Obstacles

void DVWorker::recycleBy(DVBuilding* obstacle) {
  recoverBy(obstacle);
  // The same callback as in recoverBy, but at 0.01 seconds instead of one, so that the bar of a
  // short removal runs smoothly.
  schedule(call(this, &DVWorker::recycle), 0.01f);
}

void DVWorker::recycle() {
  // An obstacle that has vanished also ends the removal, so the builder does not stay busy.
  if (!target_ || target_->jobClock(false).done()) return finishRecycle(false);
  target_->showJobProgress(target_->jobClock(false));
}

void DVWorker::finishRecycle(bool cancel) {
  // Keeps the obstacle alive while clearAway takes it out of the building system.
  const RefPtr<DVBuilding> obstacle = target_.get();
  const auto* question = onHud<SmallDialog>(hud::kCancelDialog);
  // The question whether to cancel has lost its sense once the removal is over. A dialog about
  // something else stays open.
  if (obstacle && question && question->asksToCancel(obstacle)) removeFromHud(hud::kCancelDialog);
  unschedule(call(this, &DVWorker::recycle));
  if (obstacle) endRemoval(obstacle, cancel);
  // Runs even without an obstacle, so that he becomes free in any case.
  leaveJob();
  removeFromHud(hud::kRemovalNotice);
}
