// Gold for missing resources, for time, and for places.
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Resource.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BuilderJob.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/scene/Touches.h"
#include "engine/system/Notifications.h"

// --- Missing resources

void SmallDialog::payGoldToUpgradeBuild(Node* sender) {
  // Pays in the same way as for a new building, then also closes the upgrade dialog that the
  // workers hold for this building.
  payGoldToBuildBuilding(sender);
  if (DVWorkerSystem* workers = shownWorkers(); workers && upgradeBuilding_)
    workers->closeUPGradeDialog(upgradeBuilding_);
}

void SmallDialog::payGoldToBuildBuilding(Node* sender) {
  removeFromParent();  // at once: another offer may follow
  Touches::shared().rest();
  // No gold is taken here. The amount shown in the dialog goes to BuilderJob as the rest to be
  // paid.
  BuilderJob(upgradeBuilding_).begin({.rest = value_});
}

void SmallDialog::allianceTechMenuCallback(Node* sender) {
  removeFromParent();
  // In this dialog value_ is the missing amount of the resource, not gold, so the price is worked
  // out from it again.
  const int gold = goldForResource(value_);
  // Without enough gold nothing is paid and nothing is added.
  if (!DvGM::shared()->checkGoldShowOnUICtrl(gold, nullptr)) return;
  DvGM::shared()->payGoldOnUICtrl(gold);
  // The tag was set by creatWithLackResInAllianceTech: 1 stands for ra and 2 for rb.
  if (sender->tag() == 1) addStock(ownAccount(), Resource::ra, value_);
  if (sender->tag() == 2) addStock(ownAccount(), Resource::rb, value_);
}

// --- A builder who is needed elsewhere

void SmallDialog::payGoldToBuildAccelerate(Node* sender) {
  // Serves buildings and heroes: the creator has set either upgradeBuilding_ or heroModel_. The
  // terms of the moment when the dialog opened are handed over with the job, value_ being the gold
  // for the builder.
  closeMenu(sender);
  BuilderJob(upgradeBuilding_, heroModel_)
      .begin({.rest = agreedRest_, .builder = value_, .price = agreedPrice_});
}

void SmallDialog::payGoldToSpeedHero(Node* sender) { payGoldToBuildAccelerate(sender); }

// --- Heroes

// False when the player lacks the gold, after the shop has been offered, or when it has become dearer, after
// the new price has.
bool SmallDialog::payForHero(int gold, SmallDialog* (*again)(HeroModel*)) {
  DvGM* game = DvGM::shared();
  // The present price is charged, not the shown one. If the dialog says 50 and 48 is due by now,
  // 48 is paid; if 55 is due, nothing is paid and a new dialog opens.
  if (gold <= value_ && game->checkGoldShowOnUICtrl(gold, nullptr)) return game->payGoldOnUICtrl(gold);
  closeMenu(nullptr);
  // The caller passes the creator of its own dialog, so the replacement asks the same question at
  // the new price.
  if (gold > value_)
    openOnHud(again(heroModel_), hud::kCancelDialog);
  else if (HeroAttNode* panel = HeroAttNode::shared())
    panel->closeNode();
  return false;
}

// The common ending of completing an upgrade or a repair and of stopping an upgrade.
void SmallDialog::closeOverHeroHall() {
  closeMenu(nullptr);
  reopenHallBar();
}

// Here and below: what has ended by itself while the dialog stood open costs nothing.
void SmallDialog::completeHeroUpgrade(Node* sender) {
  HeroModel* hero = heroModel_;
  if (!hero) return;
  if (hero->getUpgradeSt() > 0) {
    // The price is worked out anew from the time left. On false payForHero has already closed the
    // dialog, so there is nothing more to do.
    if (!payForHero(goldForTime(hero->getUpgradeLeftTime()), &creatCompleteHeroUpgrade)) return;
    currentBuildingSystem(true)->completeHeroUpgrade(hero);
  }
  cheer("completeheroUpgrade");
  closeOverHeroHall();
  // An open hero page would otherwise remain in the state it had during the upgrade.
  if (HeroAttNode* panel = HeroAttNode::shared()) panel->setCurType(HeroAttNode::kAtRest);
}

void SmallDialog::completeHeroRepair(Node* sender) {
  HeroModel* hero = heroModel_;
  if (!hero) return;
  // A hero needs repair while the time runs or while life is missing; either one is enough to be
  // charged.
  if (hero->getRepairTime() > 0 || !hero->checkBloodIsFull()) {
    if (!payForHero(goldForHeroSpeedUp(hero->getRepairLeftTime()), &creatCompleteHeroRepair)) return;
    NetAPI::shareInstance()->completeHeroRepair(hero->getCategory(), json::toInt(hero->getKey()));
    // Both halves of the condition above are cleared, so that a further call would not charge
    // again.
    hero->setRepairTime(0);
    hero->setHeroFullLife();
  }
  cheer("completeherorepair");
  closeOverHeroHall();
  if (HeroAttNode* panel = HeroAttNode::shared()) panel->setCurType(HeroAttNode::kAtRest);
}

void SmallDialog::onItemHeroVipAugment(Node* sender) {
  // The button's tag is the price, put there by createHeroVipAugment. If payment fails the dialog
  // stays open.
  if (!DvGM::shared()->payGoldOnUICtrl(sender->tag())) return toast("noGold");
  if (SoldierConfig* army = shownSoldierConfig()) {
    // The count of opened places and the maximum rise together, for near heroes with "h1" and for
    // far ones with "h2".
    if (heroSlotKey_ == "h1") {
      army->setOpenVipNearHeroNum(army->getOpenVipNearHeroNum() + 1);
      army->setMaxNearHeroNum(army->getMaxNearHeroNum() + 1);
    } else if (heroSlotKey_ == "h2") {
      army->setOpenVipFarHeroNum(army->getOpenVipFarHeroNum() + 1);
      army->setMaxFarHeroNum(army->getMaxFarHeroNum() + 1);
    }
  }
  // Posted after the counts have risen, so that a listener who reads them finds the new place.
  Notifications::shared().post(notice::kHeroRepaired);
  NetAPI::shareInstance()->requestHeroVIP(heroSlotKey_);
  removeFromParent();
}
