// Cancelled work, removed buildings and dismissed heroes, with what comes back for them.
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/hero/HeroItemNode.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/shop/ShopUICtrol.h"

namespace {

void giveUp(DVBuilding* building) {
  // Read first, because the building may be gone once it has been removed.
  const bool house = building->is(Category::House);
  // The refund is half the price of level 1, whatever level the building has reached.
  BuildingPrice::of(building->levelEntry(1)).refundHalf(shownAccount());
  shownBuildingSystem()->countKind(building, -1);
  shownBuildingSystem()->removeBuilding(building);
  // Shown after the removal, so that the tips reckon without this house.
  if (house) mapTips()->showSoldierTips();
}

// Reports the sale and adds the souls, but leaves the hero in the roster; taking him out is up to
// the caller.
void sell(const HeroModel* hero, int souls) {
  NetAPI::shareInstance()->sellHero(hero->getCategory(), json::toInt(hero->getKey()));
  // The sum is clamped, so a large stock of souls does not overflow.
  if (SoldierConfig* army = currentSoldierConfig(true))
    army->setSoulNum(addClamped(army->getSoulNum(), souls));
}

// False for a hero who must stay, and for one whom a late answer has used up meanwhile.
bool sellFromRoster(HeroModel* hero, int souls) {
  SoldierConfig* army = currentSoldierConfig(true);
  // The object itself is compared, not just its key: a different hero under the same key does not
  // pass. The refusal for a repair comes last, when the hero is known to be there.
  if (!army || army->getHeroModel(hero->getKey(), hero->getCategory()) != hero ||
      refused({{hero->getRepairTime() >= 1, "hero_is_repairing"}}))
    return false;
  // Comes before the deletion, since it still reads the hero's key and category.
  sell(hero, souls);
  army->deleteHero(hero);
  refreshOpenHeroList();
  return true;
}

}  // namespace

// --- Buildings

void SmallDialog::stop(Node* sender) {
  // The reference keeps the building alive to the end of this method, although giveUp removes it
  // on the way.
  const RefPtr<DVBuilding> building = cancelBuilding_.get();
  if (!building) return closeMenu(sender);
  building->setIsShowDefScope(false);
  switch (building->getStatus()) {
    case kStateConstruction:
      // The worker is released while the building is still there to be found by.
      shownWorkers()->stopWorkerByBuilding(building);
      giveUp(building);
      break;
    case kStateUpgrade:
      // An upgrade gives back half the price of the level it was leading to; the building itself
      // stays.
      BuildingPrice::ofNextLevel(building).refundHalf(shownAccount());
      shownBuildingSystem()->stopUpgradeBuilding(building);
      break;
    // The work was finished while the dialog stood open, so nothing is stopped or paid back.
    case kStateIdle:
      toast("levelUpAlready");
      break;
    default:
      // In any other state the dialog and the building's menu stay as they are.
      return;
  }
  BuildingOpUICtrl::closeBuildOperateMenu();
  closeMenu(sender);
}

void SmallDialog::cancelRemoveObstacle(Node* sender) {
  // The cast gives null for a missing building as well as for one that is no obstacle; both just
  // close the dialog.
  auto* obstacle = dynamic_cast<DVObstacle*>(cancelBuilding_.get());
  if (!obstacle) return closeMenu(sender);
  const Json::Value reply = NetAPI::shareInstance()->stopRecycleObstacleWithCatogory(
      obstacle->getCategory(), obstacle->getName(), obstacle->getBid());
  // The refund waits for the server's consent. Without it the worker goes on and the dialog stays
  // open.
  if (!replyOk(reply) || !json::boolAt(reply, "d")) return;
  // Each half is rounded down: a cost of 25 brings back 12.
  addStock(shownAccount(), Resource::ra, obstacle->getCostRa() / 2);
  addStock(shownAccount(), Resource::rb, obstacle->getCostRb() / 2);
  closeMenu(sender);
  obstacle->setDrawArea(false);
  shownWorkers()->stopWorkerByBuilding(obstacle);
  BuildingOpUICtrl::closeBuildOperateMenu();
}

void SmallDialog::removeBuilding(Node* sender) {
  closeMenu(sender);
  if (!removeBuilding_) return;
  BuildingOpUICtrl::closeBuildOperateMenu();
  if (DVBuilding* lit = DvGM::shared()->getLightBuilding()) lit->setDrawArea(false);
  // Cleared before the removal, so that the game does not keep the removed building as its last
  // one.
  DvGM::shared()->setlastBuilding(nullptr);
  giveUp(removeBuilding_);
}

// --- Heroes

void SmallDialog::stopHeroUpgrade(Node* sender) {
  HeroModel* hero = heroModel_;
  if (!hero) return;
  if (hero->getUpgradeSt() > 0) {
    // The price of the level being worked on: for a hero at level 4 the entry "5" is read. With
    // 300 rc there, 150 comes back.
    const int price = json::intAt(DvConfig::shared()->getHeroesConfig(), "levelup", hero->getCategory(),
                                  std::to_string(hero->getLevel() + 1), "resource", "rc");
    currentBuildingSystem(true)->stopHeroUpgrade(hero);
    addStock(shownAccount(), Resource::rc, price / 2);
  } else {
    toast("levelUpAlready");  // while the dialog stood open
  }
  closeOverHeroHall();
}

void SmallDialog::conversionSoul(Node* sender) {
  if (!sender) return;
  closeMenu(sender);
  // Held to the end, because the roster may let go of the hero when he is sold, and he is compared
  // with the page's hero afterwards.
  const RefPtr<HeroModel> hero = heroModel_.get();
  if (!hero) return;
  // The yield is the button's tag, set by createSureConversionSoul.
  const int souls = sender->tag();
  HeroItemNode* card = HeroItemNode::shared();
  HeroAttNode* page = HeroAttNode::shared();
  // A hero on this card is sold without a search in the roster, and both the shop and the card are
  // closed after it.
  if (card && card->getHero() == hero.get()) {  // who has not joined the roster yet
    sell(hero, souls);
    refreshOpenHeroList();
    if (ShopUICtrol* shop = ShopUICtrol::shared()) shop->closeMenu(nullptr);
    card->closeMenu(nullptr);
  } else if (sellFromRoster(hero, souls) && page && page->getHero() == hero.get()) {
    page->doGoBack(nullptr);
  }
}
