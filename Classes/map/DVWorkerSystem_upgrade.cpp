// What an upgrade needs, and the offer to end a job for gold when all builders are busy.
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/map/BuilderJob.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorker.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

// Goes by the build target: a worker without one is taken to be at a hero, and with no hero either
// the time left is 0.
int secondsLeft(const DVWorker* worker) {
  return worker->getBuildTarget() ? worker->residueTime() : worker->upgradeemainingTime();
}

// Building jobs cost the build price scaled by the gold share and cut to a whole number; hero jobs
// cost the plain price of their time, without that share.
int goldToEndJob(const DVWorker* worker) {
  const int seconds = secondsLeft(worker);
  return worker->getBuildTarget()
             ? truncated(goldForBuildSpeedUp(seconds) * fullSpeedShare(UpgradeShare::Gold))
             : goldForTime(seconds);
}

// One int for the price follower: kOver covers both no builders on show and no price, as when
// somebody has become free.
int goldForABuilderNow() {
  const DVWorkerSystem* workers = shownWorkers();
  return workers ? workers->goldForABuilder().value_or(kOver) : kOver;
}

SmallDialog* offerABuilder(const WeakPtr<DVBuilding>& building, const WeakPtr<HeroModel>& hero, int rest) {
  const int gold = goldForABuilderNow(), tag = hud::kFreeBuilderDialog.tag;
  SmallDialog* offer = building ? SmallDialog::creatWithLackMoneyAndTypeAccelerate(gold, tag, building, rest)
                                : SmallDialog::creatWithSpeedUpgradeHero(gold, tag, hero, rest);
  // The lambda copies the weak pointers, so a waiting offer keeps neither building nor hero alive.
  // Opened again, it reads the price afresh, while `rest` stays as agreed.
  followPrice(offer, gold, goldForABuilderNow, [=] { return offerABuilder(building, hero, rest); });
  return offer;
}

}  // namespace

// --- Upgrades

void DVWorkerSystem::upLevel(DVBuilding* building) {
  tellTutorial();
  upgradeResIsGreaterThanOwnRes(building);
}

void DVWorkerSystem::upgradeResIsGreaterThanOwnRes(DVBuilding* building) { BuilderJob(building).begin(); }
void DVWorkerSystem::startLevelUp(DVBuilding* building) { BuilderJob(building).begin({.rest = INT_MAX}); }

// All the conditions are worked out before `refused` sees them, so checkBasementLv runs even at
// the top level, where the next entry is null. The storages are asked last, and only if nothing
// else was in the way.
bool DVWorkerSystem::mayRise(const DVBuilding* building) const {
  const bool inAlliance = DvGM::shared()->getIsAlliance();
  const BuildingPrice price = BuildingPrice::ofNextLevel(building);
  const bool atTop = building->levelEntry(building->getLevel() + 1).isNull();
  return !refused({{building->isBeingBuilt() || atTop, ""},  // its panel shows it, and closes
                   {building->getStatus() == kStateRepair, "upgradeBuildingRepair"},
                   {!checkBasementLv(building),
                    inAlliance ? "AllianceSkillBasementNotEnough" : "basementLvNotEnough"},
                   {price.csv > ask(currentAccount(false), &NetAccount::getAllianceCsv),
                    "AllianceSkillCsvNotEnough"}}) &&
         !refusedByStorages(price.cost(), "goldTurnLackResource");
}

// Reads the needs of the next level, not the present one: a building at level 4 looks at entry 5,
// and if that asks for 6, a base at 5 gets false. An entry that names no basement level counts as
// 0.
bool DVWorkerSystem::checkBasementLv(const DVBuilding* building) const {
  const Json::Value& needs = json::get(building->levelEntry(building->getLevel() + 1), "_need");
  if (DvGM::shared()->getIsAlliance())
    return ask(shownBuildingSystem(), &DVBuildingSystem::getABasementLevel) >=
           json::intAt(needs, "abasement.abasement", 0);
  return ask(shownBuildingSystem(), &DVBuildingSystem::getBasementLevel) >=
         json::intAt(needs, "basement.basement", 0);
}

void DVWorkerSystem::raise(DVBuilding* building, bool ifFillRes) {
  shownBuildingSystem()->startUpgradeWithBuilding(building, ifFillRes, false);
  // Only the lit building has its menu closed and opened again, after the start, so that the menu
  // is built from the new state.
  if (DvGM::shared()->getLightBuilding() != building) return;
  BuildingOpUICtrl::closeBuildOperateMenu();
  BuildingOpUICtrl::openBuildOperateMenuWithBuilding(building, true);
}

void DVWorkerSystem::closeUPGradeDialog(DVBuilding* building) {
  if (BuildingOpUICtrl* bar = BuildingOpUICtrl::shared()) bar->setIsTouchMenu(false);
  BuildingOpUICtrl::closeBuildOperateMenu();
  removeFromHud(hud::kUpgradePanel);
  BuildingOpUICtrl::openBuildOperateMenuWithBuilding(building, true);
}

// --- A builder for gold

// Among builders with the same time left the last one counts.
DVWorker* DVWorkerSystem::soonestFree() const {
  // Stays null when nobody works; the callers below take that as no price, no deal and no offer.
  DVWorker* soonest = nullptr;
  for (DVWorker* worker : workers_)
    if (worker->getIsWorking() && (!soonest || secondsLeft(worker) <= secondsLeft(soonest))) soonest = worker;
  return soonest;
}

// Outside the alliance base the pointer stays null and the answer is yes. Reaching the limit is
// enough: with a limit of 100, 100 passes and 99 brings the toast.
bool DVWorkerSystem::mayFinishJobs() const {
  const NetAccount* alliance = DvGM::shared()->getIsAlliance() ? currentAccount(false) : nullptr;
  if (!alliance || alliance->getAllianceCtv() >= alliance->getAllianceCtvLimit()) return true;
  toast("AllianceSkillNeedMoreCtv", alliance->getAllianceCtvLimit());
  return false;
}

// In the alliance's base another officer may have ended the job and begun the next one, at a price that
// nobody has shown. Then the building is put right.
bool DVWorkerSystem::runsAsShown(DVBuilding* building) {
  // A null building means a hero's job, which freeABuilder passes in this way; it and the own base
  // need no request.
  if (!building || !DvGM::shared()->getIsAlliance()) return true;
  const Json::Value reply = NetAPI::shareInstance()->askForAllianceBase();
  if (!replyOk(reply)) return false;
  const Json::Value& record = json::at(reply, "d", "b", building->getCategory(), building->getName(), "_ab",
                                       std::to_string(building->getBid()));
  const int level = json::intAt(record, "level"), end = json::intAt(record, "st");
  const bool runs = json::intAt(record, "status") == kStateUpgrade;
  // Running alone is not enough. If the player sees the rise from level 4 and the record is
  // already rising from 5, the levels differ and the old price no longer holds.
  if (runs && level == building->getLevel() && endsAsShown(end, building->getSt())) return true;
  toast("AllianceSkillErrorTip1");
  // Level 0 gives nothing to put the building right with, so it is left as it is.
  if (level == 0) return false;
  // The builder is let go only if the job is over; if another one runs, he stays and just the
  // level and times change. The answer is false either way, since the player agreed to a different
  // job.
  if (!runs) stopWorkerByBuilding(building);
  building->setLevel(level);
  building->setStart(json::intAt(record, "start"));
  building->setSt(end);
  return false;
}

// Empty in two cases: somebody is free, or nobody is at work whose job could be ended.
std::optional<int> DVWorkerSystem::goldForABuilder() const {
  const DVWorker* worker = freeWorkerCount() == 0 ? soonestFree() : nullptr;
  return worker ? std::optional(goldToEndJob(worker)) : std::nullopt;
}

// Does not count free builders itself, so callers must ask only when one is needed. The check
// against the server comes before the payment, so a job that has changed costs no gold.
bool DVWorkerSystem::freeABuilder() {
  const DVWorker* worker = soonestFree();
  DVBuildingSystem* buildings = shownBuildingSystem();
  if (!worker || !buildings || !runsAsShown(worker->getBuildTarget())) return false;
  // The price has to be worked out while the job still runs, as it depends on the target and the
  // time left.
  DvGM::shared()->payGoldOnUICtrl(goldToEndJob(worker));
  if (DVBuilding* building = worker->getBuildTarget())
    buildings->speedUpBuildByBuilding(building);
  else
    buildings->completeHeroUpgrade(worker->getTargetHero());
  cheer("speedUpWorkerSuccess");
  return true;
}

// Returns 1 whenever some builder is at work, even with neither building nor hero, where no dialog
// opens.
int DVWorkerSystem::checkAndSpeedUpWorkerwith(DVBuilding* building, HeroModel* hero, int rest) {
  if (!soonestFree()) return 0;
  if (building || hero) openOnHud(offerABuilder(building, hero, rest), hud::kFreeBuilderDialog);
  return 1;
}
