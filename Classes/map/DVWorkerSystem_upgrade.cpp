// An upgrade from the panel's button to its start: a free builder, the headquarters, the price.
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorker.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

constexpr hud::Slot kOffer = hud::kDialog.at(20);

BuildingPrice nextPrice(const DVBuilding* building) {
  BuildingPrice price = BuildingPrice::of(building->levelEntry(building->getLevel() + 1))
                            .withShare(fullSpeedShare(UpgradeShare::Resources));
  price.resources.rc = 0;  // no upgrade is paid with uranium
  return price;
}

// The first resource of which the account has too little.
std::optional<Resource> firstLacking(const BuildingPrice& price) {
  for (Resource resource : kResources)
    if (price.resources[resource] > std::max(0, stockOf(shownAccount(), resource))) return resource;
  return std::nullopt;
}

int goldForLack(const BuildingPrice& price, Resource resource) {
  return goldForResource(price.resources[resource] - stockOf(shownAccount(), resource));
}

void pay(const BuildingPrice& price) {
  if (const auto resource = price.firstUsed())
    return addStock(shownAccount(), *resource, -price.resources[*resource]);
  NetAccount* alliance = currentAccount(false);
  if (price.csv <= 0 || !alliance) return;
  alliance->setAllianceCsv(alliance->getAllianceCsv() - price.csv);
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setAllianceCsv(alliance->getAllianceCsv());
}

// A panel may have stood open while the building got a job, or its last level.
bool canRise(const DVBuilding* building) {
  return building && !building->isBeingBuilt() && !building->levelEntry(building->getLevel() + 1).isNull();
}

int secondsLeft(const DVWorker* worker) {
  return worker->getBuildTarget() ? worker->residueTime() : worker->upgradeemainingTime();
}

}  // namespace

void DVWorkerSystem::upLevel(DVBuilding* building) {
  tellTutorial();
  if (!canRise(building)) return;
  if (freeWorkerCount() == 0)
    checkAndSpeedUpWorkerwith(building, nullptr);
  else if (!checkBasementLv(building))
    toast(DvGM::shared()->getIsAlliance() ? "AllianceSkillBasementNotEnough" : "basementLvNotEnough");
  else
    upgradeResIsGreaterThanOwnRes(building);
}

bool DVWorkerSystem::checkBasementLv(DVBuilding* building) const {
  const Json::Value& needs = json::get(building->levelEntry(building->getLevel() + 1), "_need");
  if (DvGM::shared()->getIsAlliance())
    return ask(shownBuildingSystem(), &DVBuildingSystem::getABasementLevel) >=
           json::intAt(needs, "abasement.abasement", 0);
  return ask(shownBuildingSystem(), &DVBuildingSystem::getBasementLevel) >=
         json::intAt(needs, "basement.basement", 0);
}

void DVWorkerSystem::upgradeResIsGreaterThanOwnRes(DVBuilding* building) {
  const BuildingPrice price = nextPrice(building);
  if (const auto lacking = firstLacking(price)) {
    if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl())
      hud->setisStorageOpen(capacityOf(shownAccount(), *lacking) < price.resources[*lacking]);
    return openOnHud(SmallDialog::creatWithLackMoneyAndType(goldForLack(price, *lacking), 0, building),
                     kOffer);
  }
  if (price.csv > ask(currentAccount(false), &NetAccount::getAllianceCsv))
    return toast("AllianceSkillCsvNotEnough");
  shownBuildingSystem()->startUpgradeWithBuilding(building, false, false);
  pay(price);
}

void DVWorkerSystem::startLevelUp(DVBuilding* building) {
  if (!canRise(building)) return;
  const BuildingPrice price = nextPrice(building);
  const auto lacking = firstLacking(price);
  if (!lacking) return upgradeResIsGreaterThanOwnRes(building);  // the resource has come in since the offer

  NetAccount* account = shownAccount();
  const int gold = goldForLack(price, *lacking);
  if (account->getGold() < gold) return openOnHud(SmallDialog::creatUICtrlJumpShop(), kOffer);
  account->setGold(account->getGold() - gold);
  setStock(account, *lacking, 0);
  shownBuildingSystem()->startUpgradeWithBuilding(building, true, false);
  BuildingOpUICtrl::closeBuildOperateMenu();
}

void DVWorkerSystem::closeUPGradeDialog(DVBuilding* building) {
  if (BuildingOpUICtrl* bar = BuildingOpUICtrl::shared()) bar->setIsTouchMenu(false);
  BuildingOpUICtrl::closeBuildOperateMenu();
  removeFromHud(hud::kUpgradePanel);
  BuildingOpUICtrl::openBuildOperateMenuWithBuilding(building, true);
}

// Among builders with the same time left the last one counts.
DVWorker* DVWorkerSystem::soonestFree() const {
  DVWorker* soonest = nullptr;
  for (DVWorker* worker : workers_)
    if (worker->getIsWorking() && (!soonest || secondsLeft(worker) <= secondsLeft(soonest))) soonest = worker;
  return soonest;
}

int DVWorkerSystem::checkAndSpeedUpWorkerwith(DVBuilding* building, HeroModel* hero) {
  const DVWorker* worker = soonestFree();
  if (!worker) return 0;
  if (!building && !hero) return 1;

  // Both markers are set: one that a declined offer has left over would get the gold.
  DvGM::shared()->setBuildingSpeedUp(worker->getBuildTarget());
  DvGM::shared()->setHeroSpeedUp(worker->getTargetHero());
  const int seconds = secondsLeft(worker);
  const int gold = worker->getBuildTarget()
                       ? truncated(goldForBuildSpeedUp(seconds) * fullSpeedShare(UpgradeShare::Gold))
                       : goldForTime(seconds);
  openOnHud(
      building ? SmallDialog::creatWithLackMoneyAndTypeAccelerate(gold, hud::kFreeBuilderDialog.tag, building)
               : SmallDialog::creatWithSpeedUpgradeHero(gold, hud::kFreeBuilderDialog.tag, hero),
      hud::kFreeBuilderDialog);
  return 1;
}
