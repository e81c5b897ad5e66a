// Jobs begin, are sped up, end and are cancelled. A request goes out before the builders hear of it: a
// builder who is done at once asks for the server's status, which must count the job. Whatever is paid for or
// given back happens, whoever works on it: a job that nobody has taken is handed out first.
#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/BuilderJob.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "engine/draw/Pictures.h"

namespace {

// Carries jobs on buildings, obstacles, heroes and mines from start to end. Each job is told to
// the server and then to the builders of the base shown, if there are any. To speed up, complete
// or cancel a job, the code first calls a recover method, and acts on the job only if that
// succeeds. An upgrade bought with gold is the exception: it needs no builder and ends within the
// same call.
constexpr struct {
  Category category;
  const char* task;
  // Null accepts any name of the category; only the barracks row is narrowed, to "b1".
  const char* onlyName = nullptr;
} kUpgradeTasks[] = {{Category::Producer, "a2"},
                     {Category::Barracks, "c3", "b1"},
                     {Category::Tower, "d3"},
                     {Category::Wall, "d4"}};

NetAPI* server() { return NetAPI::shareInstance(); }
int numberOf(const HeroModel* hero) { return json::toInt(hero->getKey()); }

// Reads the status of the running job, so it has to be called before the builder is told to hurry:
// finishing may change that status.
void playSpeedUpSound(const DVBuilding* building) {
  if (building->getStatus() == kStateConstruction && !building->category().has(BuildingCategory::kInRows))
    playSound("buildcomplete.mp3");
  if (building->getStatus() != kStateUpgrade) return;
  if (I18N::getInstance()->getCurLanguage() == "Arabic")
    playSound("buildLvUp_Arabic.mp3", 1);
  else
    playSound("buildLvUp.mp3");
}

// A hall that was only upgraded has its hero walking about already.
void sendOutHero(DVHeroHall* hall) {
  // A node means that the hero is already out. Without a parent the hall is not on the map, and
  // there is nothing to add the hero to.
  if (hall->getnode() || !hall->parent()) return;
  for (const char* sheet :
       {"UI/soldierres/soldier_h1.plist", "UI/soldierres/soldier_h2.plist", "UI/soldierres/heroflyer.plist"})
    Pictures::shared().loadAtlas(sheet);
  DVFarmer* hero = DVFarmer::create(hall->getName(), true);
  if (!hero) return;
  hall->parent()->add(hero);
  if (hall->getHeroSt() != 0) hero->beginToMove();
}

}  // namespace

// --- Buildings

void DVBuildingSystem::startUpgradeWithBuilding(DVBuilding* building, bool ifFillRes, bool useGold) {
  const std::string &category = building->getCategory(), &name = building->getName();
  if (DvGM::shared()->getIsAlliance())
    server()->upgradeAllianceBuilding(category, name, building->getBid(), ifFillRes, useGold);
  else
    server()->startUpgradeWithCatogory(category, name, building->getBid(), ifFillRes, useGold);

  building->startBuildByStatus(kStateUpgrade);
  // No builder will finish this upgrade, so the level, the idle state and the account's totals are
  // all brought up to date here.
  if (useGold) {
    building->setLevel(building->getLevel() + 1);
    building->setStatus(kStateIdle);
    calculateSpecialParamWithCatogory(category, name);
  } else if (DVWorkerSystem* workers = shownWorkers(); workers && !workers->entrustCreateBuilding(building)) {
    // Reached when entrustCreateBuilding turns the job down: the upgrade has already been
    // requested and must not be left without anyone on it.
    workers->recoverCreateBuilding(building);
  }
  // The daily task counts at the start of an upgrade, whether it was bought with gold or given to
  // a builder. A tower adds 1 to "d3", a barracks named "b2" nothing.
  for (const auto& row : kUpgradeTasks)
    if (building->is(row.category) && (!row.onlyName || name == row.onlyName))
      DailyTaskInfo::shareInstance()->setDailyTaskAdd(row.task, 1);
}

void DVBuildingSystem::speedUpBuildByBuilding(DVBuilding* building, int seconds, bool useGold,
                                              const std::string& speedCategory,
                                              const std::string& speedName) {
  // Both requests take the same arguments, so one member pointer serves the alliance's base and
  // the player's own.
  const auto request =
      DvGM::shared()->getIsAlliance() ? &NetAPI::speedupAllianceBuilding : &NetAPI::speedUpSpeedCategory;
  (server()->*request)(speedCategory, speedName, useGold, building->getCategory(), building->getName(),
                       building->getBid(), 0);
  playSpeedUpSound(building);
  if (DVWorkerSystem* workers = shownWorkers(); workers && workers->recoverCreateBuilding(building))
    workers->speedBuild(building, seconds);
}

// Ignored unless the player's own base is on screen, so visiting another one brings no experience
// and sends no request.
void DVBuildingSystem::succeedBuildForBuilding(DVBuilding* building) {
  if (!ownBaseIsShown()) return;
  if (auto* hall = dynamic_cast<DVHeroHall*>(building)) sendOutHero(hall);
  if (NetAccount* account = ownAccount())
    account->setXp(addClamped(account->getXp(), building->getBuildXp()));
  server()->updatestatusBySp(true, 0);
  BuildingOpUICtrl::closeBuildOperateMenu();
}

void DVBuildingSystem::stopUpgradeBuilding(DVBuilding* building) {
  server()->stopUpgradeWithCatogory(building->getCategory(), building->getName(), building->getBid());
  if (DVWorkerSystem* workers = shownWorkers(); workers && workers->recoverCreateBuilding(building))
    workers->stopWorkerByBuilding(building);
}

bool DVBuildingSystem::mayRemove(const DVObstacle* obstacle) const {
  const std::optional<Resource> resource = obstacle->paidWith();
  return !refused(
      {{obstacle->getStatus() != kStateIdle || !resource, ""},
       {stockOf(ownAccount(), resource.value_or(Resource::ra)) < obstacle->cost(), "resourceLack"}});
}

void DVBuildingSystem::recycleObstacle(DVObstacle* obstacle) {
  server()->recycleObstacleWithCatogory(obstacle->getCategory(), obstacle->getName(), obstacle->getBid());
  // For an obstacle the upgrade state means removal; it is set before the workers are told.
  obstacle->setStatus(kStateUpgrade);
  if (DVWorkerSystem* workers = shownWorkers()) workers->recycleObstacleWithBuilding(obstacle);
}

// --- Heroes

void DVBuildingSystem::startHeroUpgrade(HeroModel* hero, bool useSoul, bool ifFillRes) {
  BuilderJob(nullptr, hero).begin();
}

void DVBuildingSystem::trainHero(HeroModel* hero) {
  // From 1 upwards this time marks the hero as being upgraded, which is how initHeros finds the
  // job again after loading.
  hero->setUpgradeSt(server()->getTimeStamp());
  server()->heroUpgradeWithCatogory(hero->getCategory(), numberOf(hero), false, true);
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("c5", 1);
  if (DVWorkerSystem* workers = shownWorkers(); !workers->upgradeHero(hero))
    workers->recoverUpgradeHero(hero);
  if (HeroAttNode* panel = HeroAttNode::shared()) panel->setCurType(HeroAttNode::kUpgrading);
}

void DVBuildingSystem::completeHeroUpgrade(HeroModel* hero) {
  if (!hero) return;
  server()->completeHeroUpgrade(hero->getCategory(), numberOf(hero));
  if (DVWorkerSystem* workers = shownWorkers(); workers && workers->recoverUpgradeHero(hero))
    workers->completeUpgradeHero(hero);
}

void DVBuildingSystem::stopHeroUpgrade(HeroModel* hero) {
  if (!hero) return;
  server()->stopHeroUpgrade(hero->getCategory(), numberOf(hero));
  if (DVWorkerSystem* workers = shownWorkers(); workers && workers->recoverUpgradeHero(hero))
    workers->stopUpgradeHero(hero);
}

// Hands the running upgrades of near and far heroes back to the builders, so the base must already
// be shown with its workers; otherwise it returns without doing anything.
void DVBuildingSystem::initHeros() {
  const SoldierConfig* army = currentSoldierConfig(true);
  DVWorkerSystem* workers = shownWorkers();
  if (!army || !workers) return;
  for (DVHeroesInfo* roster : {army->getNearHeroes(), army->getFarHeroes()})
    if (roster)
      for (const auto& [id, hero] : roster->getMyHeroes())
        if (hero->getUpgradeSt() >= 1) workers->recoverUpgradeHero(hero);
}

// --- Mines

void DVBuildingSystem::rebuildAllLandmine() {
  // A mine already in the upgrade state is left alone, so calling this again does not restart it.
  for (DVLandMine* mine : allOf<DVLandMine>())
    if (mine->getStatus() != kStateUpgrade) mine->rebuildLandmine();
}

// Skips the same mines as rebuildAllLandmine. The two tests must stay alike, or the price would
// cover other mines than those rebuilt.
int DVBuildingSystem::getRebuildAllLandmineNeedRes() const {
  int price = 0;
  for (const DVLandMine* mine : allOf<DVLandMine>())
    if (mine->getStatus() != kStateUpgrade) price = addClamped(price, mine->getRebuildNeedRes());
  return price;
}
