/*
 * Free functions that take the player from one screen to another, either by putting a new
 * controller on the HUD or by asking the main HUD to do it. They hold no state, and JumpUI ignores
 * names it does not know.
 */
#include "Classes/ui/main/ScreenJumps.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/SmithUIController.h"
#include "Classes/ui/battle/BattlefieldUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/events/AchievementLayer.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "Classes/ui/shop/ShopUICtrol.h"

void JumpUI(const std::string& name) {
  if (name == "BattlefieldUICtrl") openOnHud(BattlefieldUICtrl::create(), hud::kPanel);
  if (name == "AchievementLayer") openOnHud(AchievementLayer::create(), hud::kPanel);
}

void JumpShopUI(int block, const std::string& entry) {
  MainUICtrl* main = MainUICtrl::shareMainUICtrl();
  if (!main) return;
  main->afterMainUIButtonClick();
  // A block from 0 up needs an entry too; with an empty one this line does nothing.
  if (block >= 0 && !entry.empty()) main->jumpShopWithInfo(block, entry);
  if (block == kNoBlock) openOnHud(ShopUICtrol::create(), hud::kOverPanel);
}

void JumpSmithUI(int tab) {
  if (!smithyIsOpen()) return toast("basementLvNotEnough");
  SmithUIController* smithy = SmithUIController::create();
  // The tab is chosen before the window reaches the HUD. Other numbers leave the smithy as
  // create() made it.
  if (smithy && tab == 0) smithy->doItemEquip();
  if (smithy && tab == 1) smithy->doItemDiamond();
  openOnHud(smithy, hud::kOverPanel);
}

void JumpBuildingTip(const std::string& category, const std::string& name) {
  MainUICtrl* main = MainUICtrl::shareMainUICtrl();
  if (main && !category.empty() && !name.empty()) main->showArrowTipsToBuilding(category, name);
}

// The level kSmithyLevel itself already counts as open.
bool smithyIsOpen() { return ask(ownAccount(), &NetAccount::getBasementLevel) >= kSmithyLevel; }

void closeMessageCentre() {
  if (auto* centre = onHud<DVUIController>(hud::kMessageCentre)) centre->closeMenu(nullptr);
}
