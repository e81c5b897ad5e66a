// Gold for missing resources, for time, and for places.
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/base/Random.h"
#include "engine/system/Notifications.h"

namespace {

bool hasGold(int price) { return ask(ownAccount(), &NetAccount::getGold) >= price; }
bool payGold(int price) { return DvGM::shared()->payGoldOnUICtrl(price); }
bool storagesAreTooSmall() { return ask(MainUICtrl::shareMainUICtrl(), &MainUICtrl::getisStorageOpen); }

// An arrow over one of these shows where more room is to be had; one at a time.
void pointAtStorage(const std::vector<DVBuilding*>& storages) {
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (storages.empty() || !hud || hud->getisLackStorage()) return;
  MainUICtrl::pointAt(storages[Random::between(0, static_cast<int>(storages.size()) - 1)]);
}

}  // namespace

void SmallDialog::offerShop(int z) {
  closeMenu(nullptr);
  openOnHud(creatUICtrlJumpShop(), hud::kDialog.at(z));
  DvGM::shared()->setBuildingSpeedUp(nullptr);
  DvGM::shared()->setHeroSpeedUp(nullptr);
}

// --- Missing resources

void SmallDialog::payGoldToUpgradeBuild(Node* sender) {
  closeMenu(sender);
  DVWorkerSystem* workers = shownWorkers();
  if (!workers || !upgradeBuilding_) return;
  const bool tooSmall = storagesAreTooSmall();
  if (!tooSmall) workers->startLevelUp(upgradeBuilding_);
  workers->closeUPGradeDialog(upgradeBuilding_);
  if (!tooSmall) return;
  toast("goldTurnLackResource");  // after the bar, which takes the arrow of its building away
  pointAtStorage(shownBuildingSystem()->getBuildArrayByCategory("storage", "s1"));
}

void SmallDialog::payGoldToBuildBuilding(Node* sender) {
  DVBuildingSystem* buildings = shownBuildingSystem();
  DVBuilding* building = ask(buildings, &DVBuildingSystem::buildingBeingPlaced);
  if (!building) return closeMenu(sender);
  if (storagesAreTooSmall()) {
    toast("goldTurnLackResource");
    pointAtStorage(
        buildings->getBuildArrayByCategory("storage", building->is(Category::HeroHall) ? "s2" : ""));
    buildings->abandonPlacement();
    return closeMenu(sender);
  }
  if (!payGold(value_)) return offerShop(2);

  if (const auto resource = BuildingPrice::of(building->levelEntry(1)).firstUsed())
    setStock(shownAccount(), *resource, 0);
  buildings->finishPlacement(building, true, false);
  building->setDrawArea(false);
  DvGM::shared()->setLightBuilding(nullptr);
  if (building->is(Category::House)) mapTips()->showSoldierTips();
  if (building->category().isReal()) {
    BuildingOpUICtrl::closeBuildOperateMenu();
    BuildingOpUICtrl::openBuildOperateMenuWithBuilding(building, true);
  }
  closeMenu(sender);
}

void SmallDialog::allianceTechMenuCallback(Node* sender) {
  if (!payGold(goldForResource(value_))) return offerShop();
  if (sender->tag() == 1) addStock(ownAccount(), Resource::ra, value_);
  if (sender->tag() == 2) addStock(ownAccount(), Resource::rb, value_);
  removeFromParent();
}

// --- A builder who is needed elsewhere

// Ends the job that the worker system has marked. True when what waited for him may start.
bool SmallDialog::freeMarkedBuilder() {
  DvGM* game = DvGM::shared();
  DVBuilding* building = game->getBuildingSpeedUp();
  HeroModel* hero = game->getHeroSpeedUp();
  game->setBuildingSpeedUp(nullptr);
  game->setHeroSpeedUp(nullptr);
  closeMenu(nullptr);
  if (building && building->getStatus() == kStateRepair) {
    toast("upgradeBuildingRepair");
    return false;
  }
  if (building && building->isBeingBuilt()) {
    shownBuildingSystem()->speedUpBuildByBuilding(building);
    BuildingOpUICtrl::closeBuildOperateMenu();
  } else if (hero && hero->getUpgradeSt() > 0) {
    shownBuildingSystem()->completeHeroUpgrade(hero);
  } else {  // it ended while the dialog stood open, and costs nothing
    return ask(shownWorkers(), &DVWorkerSystem::freeWorkerCount) > 0;
  }
  payGold(value_);
  cheer("speedUpWorkerSuccess");
  return true;
}

void SmallDialog::payGoldToBuildAccelerate(Node* sender) {
  const bool inAlliance = DvGM::shared()->getIsAlliance();
  const NetAccount* alliance = inAlliance ? currentAccount(false) : nullptr;
  if (alliance && alliance->getAllianceCtv() < alliance->getAllianceCtvLimit())
    return toast("AllianceSkillNeedMoreCtv", alliance->getAllianceCtvLimit());
  if (!hasGold(value_)) return inAlliance ? toast("buyGoldInShop") : offerShop();
  if (!freeMarkedBuilder()) return;

  if (!inAlliance && shownBuildingSystem()->buildingBeingPlaced()) return shownBuildingSystem()->ok();
  if (!upgradeBuilding_) return;
  if (!upgradeBuilding_->is(Category::Obstacle)) return shownWorkers()->upLevel(upgradeBuilding_);
  if (BuildingOpUICtrl* bar = BuildingOpUICtrl::shared()) bar->removeObstacle(nullptr);
}

void SmallDialog::payGoldToSpeedHero(Node* sender) {
  if (!hasGold(value_)) return offerShop();
  if (freeMarkedBuilder()) shownBuildingSystem()->startHeroUpgrade(heroModel_, false, true);
}

// --- Heroes

// False when the player lacks the gold, after the shop has been offered.
bool SmallDialog::payForHero(int gold) {
  if (payGold(gold)) return true;
  if (HeroAttNode* panel = HeroAttNode::shared()) panel->closeNode();
  offerShop();
  return false;
}

void SmallDialog::closeOverHeroHall() {
  closeMenu(nullptr);
  reopenHallBar();
}

// Here and below: what has ended by itself while the dialog stood open costs nothing.
void SmallDialog::completeHeroUpgrade(Node* sender) {
  HeroModel* hero = heroModel_;
  if (!hero) return;
  if (hero->getUpgradeSt() > 0) {
    if (!payForHero(goldForTime(hero->getUpgradeLeftTime()))) return;
    currentBuildingSystem(true)->completeHeroUpgrade(hero);
  }
  cheer("completeheroUpgrade");
  closeOverHeroHall();
  if (HeroAttNode* panel = HeroAttNode::shared()) panel->setCurType(HeroAttNode::kAtRest);
}

void SmallDialog::completeHeroRepair(Node* sender) {
  HeroModel* hero = heroModel_;
  if (!hero) return;
  if (hero->getRepairTime() > 0 || !hero->checkBloodIsFull()) {
    if (!payForHero(goldForHeroSpeedUp(hero->getRepairLeftTime()))) return;
    NetAPI::shareInstance()->completeHeroRepair(hero->getCategory(), json::toInt(hero->getKey()));
    hero->setRepairTime(0);
    hero->setHeroFullLife();
  }
  cheer("completeherorepair");
  closeOverHeroHall();
  if (HeroAttNode* panel = HeroAttNode::shared()) panel->setCurType(HeroAttNode::kAtRest);
}

void SmallDialog::onItemHeroVipAugment(Node* sender) {
  if (!payGold(sender->tag())) return toast("noGold");
  if (SoldierConfig* army = shownSoldierConfig()) {
    if (heroSlotKey_ == "h1") {
      army->setOpenVipNearHeroNum(army->getOpenVipNearHeroNum() + 1);
      army->setMaxNearHeroNum(army->getMaxNearHeroNum() + 1);
    } else if (heroSlotKey_ == "h2") {
      army->setOpenVipFarHeroNum(army->getOpenVipFarHeroNum() + 1);
      army->setMaxFarHeroNum(army->getMaxFarHeroNum() + 1);
    }
  }
  Notifications::shared().post(notice::kHeroRepaired);
  NetAPI::shareInstance()->requestHeroVIP(heroSlotKey_);
  removeFromParent();
}
