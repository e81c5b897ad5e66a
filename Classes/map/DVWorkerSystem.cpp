// The builders of a base, and who of them gets or has a job.
#include "Classes/map/DVWorkerSystem.h"

#include <algorithm>

#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/Ask.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorker.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "engine/base/Log.h"
#include "engine/draw/Pictures.h"

namespace {

constexpr int kMostWorkers = 43;  // their homes fill the edge of the grid

}  // namespace

DVWorkerSystem* DVWorkerSystem::create(Node* layer) {
  DVWorkerSystem* system = ReleasePool::add(new DVWorkerSystem);
  return system->initWithLayer(layer) ? system : nullptr;
}

DVWorkerSystem::DVWorkerSystem() = default;
DVWorkerSystem::~DVWorkerSystem() = default;

bool DVWorkerSystem::initWithLayer(Node* layer) {
  BelongPlayer_ = ownBaseIsShown();
  layer_ = layer;
  log("ISPLAYER%d", BelongPlayer_);
  // Needs the layer set above, without which no builder is added. An account that gives 0 still
  // yields a count of one.
  setWorkerCount(std::max(1, ask(currentAccount(BelongPlayer_), &NetAccount::getWorkers)));
  return true;
}

// An alliance's base counts as having one builder, whatever the list holds. setWorkerCount(1)
// therefore adds nobody there, and the list may be empty.
int DVWorkerSystem::workerCount() const {
  return DvGM::shared()->getIsAlliance() ? 1 : static_cast<int>(workers_.size());
}

int DVWorkerSystem::freeWorkerCount() const {
  return static_cast<int>(std::ranges::count(workers_, false, &DVWorker::getIsWorking));
}

// Nobody is sent away: a lower count changes nothing.
void DVWorkerSystem::setWorkerCount(int count) {
  Pictures::shared().loadAtlas("UI/soldierres/worker.plist");
  count = std::min(count, kMostWorkers);
  const int had = workerCount();
  if (count <= had || !layer_) return;
  // Going from 2 to 5 adds the ids 5, 4 and 3, so no home is given twice. The list keeps this
  // order, and firstWorker meets the higher new ids first.
  for (int id = count; id > had; --id)
    if (DVWorker* worker = DVWorker::creatWithNameAndId("worker", id, this)) {
      layer_->add(worker);
      workers_.emplace_back(worker);
    }
  // Comes after the loop, when the new builders are in the list and can be chosen.
  showWorkersTip();
  if (NetAccount* account = currentAccount(BelongPlayer_)) account->setWorkers(count);
  DvGM::shared()->setWorkerJobStatus();
}

// At most one idle builder shows the tip, and only in the player's own base. If one shows it
// already, it stays with him.
void DVWorkerSystem::showWorkersTip() {
  const auto showsTip = [](const DVWorker* worker) { return worker->getStatueTip()->visible(); };
  if (!BelongPlayer_ || std::ranges::any_of(workers_, showsTip)) return;
  if (DVWorker* worker = firstWorker(false)) worker->getStatueTip()->setVisible(true);
}

void DVWorkerSystem::sendWorkersToJobs() {
  for (DVWorker* worker : workers_) worker->walkToJob();
}

// The earliest in the list, which need not be the one with the lowest id. Null when nobody is in
// that state.
DVWorker* DVWorkerSystem::firstWorker(bool working) const {
  const auto found = std::ranges::find(workers_, working, &DVWorker::getIsWorking);
  return found == workers_.end() ? nullptr : found->get();
}

// --- Handing out

template <class Job>
bool DVWorkerSystem::handOut(void (DVWorker::*take)(Job*), Job* job) {
  // A null job and a lack of free builders both end in false, and nothing is changed.
  DVWorker* worker = job ? firstWorker(false) : nullptr;
  if (worker) (worker->*take)(job);
  // True means that a builder took the job, not that he is busy now: constructBy may have finished
  // it already.
  return worker;
}

bool DVWorkerSystem::entrustCreateBuilding(DVBuilding* building) {
  return handOut(&DVWorker::constructBy, building);
}

bool DVWorkerSystem::recoverCreateBuilding(DVBuilding* building) {
  // Besides a building without a running job, an empty list is refused, since the fallback below
  // takes its first builder.
  if (!building->isBeingBuilt() || workers_.empty()) return false;
  // Makes a repeated call harmless: a job that somebody has, even as a side job, is not handed out
  // twice.
  if (std::ranges::any_of(workers_, [=](DVWorker* worker) { return worker->hasJobOn(building); }))
    return true;
  if (handOut(&DVWorker::recoverBy, building)) return true;
  // All builders have other work: they may have got it while the building was being repaired. The server ends
  // the job on time all the same.
  workers_.front()->takeSideJob(building);
  return true;
}

bool DVWorkerSystem::upgradeHero(HeroModel* hero) { return handOut(&DVWorker::upgradeHero, hero); }

bool DVWorkerSystem::recoverUpgradeHero(HeroModel* hero) {
  // An upgrade time of 0 means that the hero has no level under way.
  if (!hero || hero->getUpgradeSt() == 0 || workers_.empty()) return false;
  if (std::ranges::any_of(workers_, [=](DVWorker* worker) { return worker->hasJobOn(hero); })) return true;
  // With everybody busy, the first builder keeps the hero's time as a side job.
  if (!handOut(&DVWorker::recoveryUpgradeHero, hero)) workers_.front()->takeSideHero(hero);
  return true;
}

bool DVWorkerSystem::recycleObstacleWithBuilding(DVObstacle* obstacle) {
  // The times are set before the job is handed out, because the builder reads the clock as soon as
  // he takes it.
  obstacle->setStart(serverTime());
  obstacle->setSt(addClamped(obstacle->getStart(), obstacle->getTime()));
  // The cast gives both arguments the same job type, without which the template could not be
  // deduced.
  const bool taken = handOut(&DVWorker::recycleBy, static_cast<DVBuilding*>(obstacle));
  // With nobody free, the removal may still run as a side job, yet the result stays false.
  if (!taken) recoverCreateBuilding(obstacle);
  BuildingOpUICtrl::closeBuildOperateMenu();
  // Opened again after the times and the job are set, so that the menu is built from the new
  // state.
  BuildingOpUICtrl::openBuildOperateMenuWithBuilding(obstacle, true);
  return taken;
}

// --- Running jobs

bool DVWorkerSystem::stopWorkerByBuilding(DVBuilding* building) {
  // The search does the work itself: builders without this job answer false and change nothing,
  // and it ends at the one who stops it.
  return std::ranges::any_of(workers_, [=](DVWorker* worker) { return worker->stopByBuilding(building); });
}

// As above, the first builder who has the job speeds it up and ends the search.
bool DVWorkerSystem::speedBuild(DVBuilding* building, int seconds) {
  return std::ranges::any_of(workers_,
                             [=](DVWorker* worker) { return worker->speedBuild(building, seconds); });
}

bool DVWorkerSystem::completeUpgradeHero(HeroModel* hero) {
  return std::ranges::any_of(workers_, [=](DVWorker* worker) { return worker->completeUpgradeHero(hero); });
}

bool DVWorkerSystem::stopUpgradeHero(HeroModel* hero) {
  return std::ranges::any_of(workers_, [=](DVWorker* worker) { return worker->stopUpgradeHero(hero); });
}

// Looks at the first busy builder only. If he is upgrading a hero he has no building, and the
// price is 0.
int DVWorkerSystem::costGoldWithFinishBuilding() const {
  const DVWorker* worker = firstWorker(true);
  return worker && worker->getBuildTarget() ? goldForBuildSpeedUp(worker->residueTime()) : 0;
}

int DVWorkerSystem::workerFinishByownGold(int gold) {
  // Worked out before the job is finished, since the builder has no time left to price afterwards.
  const int price = costGoldWithFinishBuilding();
  // Too little gold leaves the job running, but the price is returned all the same. The caller has
  // to compare it with the gold; nothing is paid here.
  if (DVWorker* worker = firstWorker(true); worker && gold >= price) worker->directlyFinish();
  return price;
}
