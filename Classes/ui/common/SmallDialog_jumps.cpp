// Battles, reloads, and the way to other windows and to the app's store.
#include "Classes/core/DvGM.h"
#include "Classes/core/Platform.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/battle/BattlefieldUICtrl.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"

namespace {

// The limit itself still belongs to the computer players: revengeBut goes on from 10001.
constexpr int kLastComputerPlayer = 10000;  // by id

// Without a main HUD nothing opens, yet the callers below close their dialog all the same.
void openShop(int tab, const char* item) {
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->jumpShopWithInfo(tab, item);
}

}  // namespace

void SmallDialog::revengeBut(Node* sender) {
  closeMenu(sender);
  if (!sender) return;
  // The target travels as the button's tag, set by createUICtrlRevengeWarning.
  const int target = sender->tag();
  // An alliance target ends in this branch even if mayAttack refuses, so it does not fall through
  // to the revenge on a player.
  if (allianceTarget_) {
    if (mayAttack({Need::Order, Need::BattleCost}))
      NetAPI::shareInstance()->addAllianceDefence(target, AllianceUICtrl::shared());
    return;
  }
  // The id is compared first, so prepareRevenge is not called for a computer player.
  if (target > kLastComputerPlayer && prepareRevenge(target, revengeId_))
    DvGM::shared()->gotoGhostHouseByFid(target, false, 0, 0, 0);
}

void SmallDialog::atkBut(Node* sender) {
  closeMenu(sender);
  if (mayAttack({Need::Order, Need::BattleCost}))
    NetAPI::shareInstance()->addaDefense(BattlefieldUICtrl::shared());
}

void SmallDialog::ShowBattleReport(Node* sender) {
  DvGM::shared()->setisMyHome(true);
  // Hidden, not closed: the dialog is left in place while the battle hands out its reward.
  setVisible(false);
  if (CommandUI* battle = CommandUI::shareInstance()) battle->toGetReward();
}

void SmallDialog::reload(Node* sender) { reloadGame(); }
void SmallDialog::goHome(Node* sender) { DvGM::shared()->backHome(); }

// Counts down before it shows, so countdown_ must start one above the first number wanted. From 3
// it shows 2, then 1, then the text that the attack is over.
void SmallDialog::atkTime() {
  --countdown_;
  smallLabel_->setText(countdown_ > 0 ? tr("SurplusTime", formatClock(countdown_)) : tr("BeingAttackOver"));
  // Must name the same object and method that creatAttackWarningTime scheduled, or the ticking
  // would go on below zero.
  if (countdown_ <= 0) unschedule(call(this, &SmallDialog::atkTime));
}

void SmallDialog::jumpShop(Node* sender) {
  openShop(kTreasureBlock, "");
  closeMenu(sender);
  // Unlike the other ways to the shop, this one also takes the alliance panel off the HUD.
  removeFromHud(hud::kAlliance);
}

void SmallDialog::jumpRaShop(Node* sender) {
  openShop(kTreasureBlock, "ra");
  closeMenu(sender);
}

void SmallDialog::jumpOrderShop(Node* sender) {
  openShop(kItemBlock, "order");
  closeMenu(sender);
}

void SmallDialog::junpMagicShop(Node* sender) {
  openShop(kItemBlock, "magic");
  closeMenu(sender);
}

void SmallDialog::jumpAlliance(Node* sender) {
  // The alliance window is opened before this dialog closes.
  openOnHud(AllianceUICtrl::create(), hud::kOverPanel);
  closeMenu(sender);
}

void SmallDialog::jumpUpdate(Node* sender) { Java::run(kMainActivity, "openAPP"); }

// Opens the store, then finishes like the other answer, by noting the choice and closing.
void SmallDialog::clicGoTo(Node* sender) {
  jumpUpdate(sender);
  delayToGoTo(sender);
}

void SmallDialog::delayToGoTo(Node* sender) {
  // Both answers of createGoToAppStore pass through here, so kRated is set whichever one the
  // player picks.
  Settings::shared().setBool(setting::kRated, true);
  closeMenu(sender);
}

void SmallDialog::postFacebookFeed(Node* sender) {}
