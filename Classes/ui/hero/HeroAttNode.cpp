/*
 * Runs the attributes page of one hero: which page is shown, what its buttons do and how the
 * countdowns advance. init() builds the lasting parts, such as the bars and skill tips, and
 * setCurType() replaces everything under content_ whenever the page changes. Actions change the
 * hero or the army and then call setCurType() to show the outcome. The upgrading and repairing
 * pages refresh themselves each second and switch to kAtRest when the hero's time is reset to 0.
 * opener_ stays fixed and decides where the back button leads.
 */
#include "Classes/ui/hero/HeroAttNode.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Notices.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/CommandAttUICtrl.h"
#include "Classes/ui/hero/DVHeroIcon.h"
#include "Classes/ui/hero/DVMyHero.h"
#include "Classes/ui/hero/HeroSkill.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/VipUICtrl.h"
#include "engine/system/Notifications.h"

namespace {

constexpr Point kIconCorner{396, 390};
constexpr float kBar = 248;

}  // namespace

// Defined here because the header merely forward-declares SoldierConfig and other types held by
// its smart pointers, and releasing a RefPtr generally needs the complete type.
HeroAttNode::HeroAttNode() = default;
HeroAttNode::~HeroAttNode() = default;
HeroAttNode* HeroAttNode::shared() { return OpenWindow<HeroAttNode>::shared(); }
HeroAttNode* HeroAttNode::create(HeroModel* hero, int opener) { return make<HeroAttNode>(hero, opener); }

bool HeroAttNode::init(HeroModel* hero, int opener) {
  army_ = currentSoldierConfig(true);
  if (!hero || !army_ || !Layer::init()) return false;
  OpenWindow<HeroAttNode>::set(this);
  hero_ = hero;
  opener_ = opener;
  // Starting from the present level keeps the level-up ray from playing when the page is first
  // built.
  celebratedLevel_ = hero->getLevel();
  Notifications::shared().listen(notice::kHeroRepaired, call(this, &HeroAttNode::repairCompleteNotic));
  setContentSize(kDesignArea);
  setTouchPriority(priority::kPanel, true);
  setTouchEnabled(true);

  addBackdrop(this, {30, 188, 900, 376});
  addIcon(this,
          hero->getCategory() == "h2" ? "UI/hero/commander_far_bg.png" : "UI/hero/commander_melee_bg.png",
          {476, 248}, {.anchor = kBottomMiddle, .z = 0});
  addLabel(this, heroName(hero), {476, 358}, {.size = 26, .fit = 170});
  addFrame(this, Style::Field, {900, 140}, {480, 40}, {.anchor = kBottomMiddle, .z = 0});
  bars_ = {addBar(this, kBar, {670, 481}, kPXLife), addBar(this, kBar, {670, 417}, kPXAttack),
           addBar(this, kBar, {670, 353}, kPXHealing)};
  tips_ = addSkillTips(this, hero, {170, 150});
  // The hero's state outranks the opener, in this order: an upgrade, a running repair, lost life.
  // A damaged hero opened from the hall begins at kDamaged; a healthy, idle one begins at
  // kFromHall. This call comes last since it uses bars_ and tips_.
  setCurType(hero->getUpgradeSt() > 0    ? kUpgrading
             : hero->getRepairTime() > 0 ? kRepairing
             : !hero->checkBloodIsFull() ? kDamaged
                                         : opener);
  return true;
}

void HeroAttNode::setCurType(int page) {
  page_ = page;
  // The countdown of the former page must stop before its labels are removed, or the next tick
  // would write to time_ and price_ of a page that is gone.
  unscheduleAll();
  tips_->setVisible(false);
  if (content_) content_->removeFromParent();
  content_ = addPage(this);
  addHeroIcon(content_, hero_, kHeroLvFighter, kIconCorner);
  addLabel(content_, formatText("Lv%d/%d", hero_->getLevel(), DvGM::shared()->getHeroMaxLevel()), {476, 328},
           {.size = 20, .color = kPaleYellow});
  showAttributes();
  upgradeSkillNode();
  // exchange() returns the level last seen and stores the present one. After a rise from 7 to 8 it
  // compares 7 < 8 and plays the ray; the next rebuild compares 8 < 8 and does not.
  if (std::exchange(celebratedLevel_, hero_->getLevel()) < hero_->getLevel())
    playLevelUpRay(this, kIconCorner + DVHeroIcon::kMiddle);

  // Opened for information, the page ends with a description: no title, back button, offers or
  // countdown, whatever state the hero is in.
  if (opener_ == kFromInfo) {
    addText(content_, tr("herohall." + hero_->getCategory() + ".desc"), {45, 160},
            {.size = 24, .color = kPaleBlue, .anchor = kTopLeft, .box = {860, 0}, .align = Align::Left});
    return;
  }
  addTitleAndBack();
  switch (page) {
    case kByUranium:
      return addUraniumOffer();
    case kBySouls:
      return addSoulOffer();
    case kUpgrading:
      return addUpgrading();
    case kRepairing:
      return addRepairing();
    // Takes in kAtRest and kDamaged as well as the opener values kFromHall and kFromCommander.
    default:
      return addChoices();
  }
}

bool HeroAttNode::touchBegan(Touch*) {
  noteScreenAction();
  tips_->setVisible(false);
  return true;
}

// --- Leaving

void HeroAttNode::doGoBack(Node* sender) {
  // An offer is one step deeper than the opener's page, so going back from it stays in this node.
  // Otherwise the hall is brought up to date before this node removes itself, or the commander's
  // window handles the step.
  if (page_ == kByUranium || page_ == kBySouls) return setCurType(opener_);
  if (HeroUICtrl* hall = HeroUICtrl::shared(); hall && opener_ == kFromHall) {
    hall->doMyHeroItem();
    hall->getMyHero()->setLightIconLevel();
    removeFromParent();
  } else if (CommandAttUICtrl* window = CommandAttUICtrl::shared(); window && opener_ == kFromCommander) {
    window->doGoBack(sender);
  }
}

void HeroAttNode::closeNode() {
  // Inside a modal window the whole window closes; under another parent just this node goes.
  if (auto* window = dynamic_cast<ModalWindow*>(parent())) return window->closeMenu(nullptr);
  removeFromParent();
}

void HeroAttNode::jumpVipUICtrl() {
  closeNode();
  openOnHud(VipUICtrl::create(), hud::kPanel);
}

void HeroAttNode::changeSoulItem() { openOnHud(askToSell(hero_), hud::kOverPanel); }

// --- Upgrading

void HeroAttNode::doCalledResourceItem() {
  if (mayTrainForUranium(hero_)) setCurType(kByUranium);
}

void HeroAttNode::doCalledSoulItem() {
  if (mayTrainForSouls(hero_)) setCurType(kBySouls);
}

void HeroAttNode::upgradeWithResource() {
  if (DVBuildingSystem* buildings = currentBuildingSystem(true))
    buildings->startHeroUpgrade(hero_, false, true);
}

void HeroAttNode::upgradeWithSoul() {
  if (!mayTrainForSouls(hero_)) return;
  // The price must be taken before upgradeHeroLevel(), since it belongs to the step from the
  // present level. With 500 souls and a price of 120, 380 remain; with 100 souls the toast ends
  // the method before anything is sent or changed.
  const int price = soulsForNextLevel(hero_);
  if (army_->getSoulNum() < price) return toast("lackofsoul");
  army_->setSoulNum(army_->getSoulNum() - price);
  NetAPI::shareInstance()->heroUpgradeWithCatogory(hero_->getCategory(), json::toInt(hero_->getKey()), true,
                                                   false);
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("c5", 1);
  hero_->upgradeHeroLevel();
  // Rebuilding the page shows the new level and, through celebratedLevel_, plays the ray.
  setCurType(opener_);
  if (HeroUICtrl* hall = HeroUICtrl::shared()) hall->getMyHero()->refreshSoulNumLabel();
}

void HeroAttNode::completeHeroUpgrade() {
  openOnHudOnce(SmallDialog::creatCompleteHeroUpgrade(hero_), hud::kCancelDialog);
}
void HeroAttNode::stopHeroUpgrade() {
  openOnHudOnce(SmallDialog::creatStopHeroUpgrade(hero_), hud::kCancelDialog);
}

void HeroAttNode::updateUpgradeTime() {
  // Leaving by return matters: setCurType() has already removed the labels written below.
  if (hero_->getUpgradeSt() == 0) return setCurType(kAtRest);
  const int left = std::max(hero_->getUpgradeLeftTime(), 0);
  time_->setText(durationText(left));
  price_->setText(amountText(goldForTime(left)));
}

// --- Repairing

void HeroAttNode::repairHero() {
  NetAPI::shareInstance()->repairHero(hero_->getCategory(), hero_->getKey());
  // The repair has to be entered in the army before the page changes, because the repairing page
  // reads getRepairTime() at once and turns to kAtRest if it finds 0.
  army_->repairHero(hero_, hero_->getCategory());
  setCurType(kRepairing);
  reopenHallBar();
}

void HeroAttNode::completeHeroRepair() {
  openOnHudOnce(SmallDialog::creatCompleteHeroRepair(hero_), hud::kCancelDialog);
}

void HeroAttNode::updateRepairTime() {
  if (hero_->getRepairTime() == 0) {
    setCurType(kAtRest);
    return reopenHallBar();
  }
  const int left = hero_->getRepairLeftTime();
  time_->setText(durationText(left));
  price_->setText(amountText(goldForHeroSpeedUp(left)));
  // The label exists only if addVipOffer() found a discount. When goldForTime() gives 30, it shows
  // 60.
  if (usualPrice_) usualPrice_->setText(amountText(2 * goldForTime(left)));
  // Life is read afresh on each tick, so the bar follows the repair.
  showAttributes();
}

// The roster goes on to its next damaged hero, who may be this one.
void HeroAttNode::repairCompleteNotic() {
  // A page already at kRepairing is left alone, since its own tick moves it on.
  if (page_ != kRepairing && army_->getRepairingHeroModel(hero_->getCategory()) == hero_.get())
    setCurType(kRepairing);
}
