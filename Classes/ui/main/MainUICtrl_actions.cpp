// What the HUD's buttons open.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Scramble.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/army/smithy/SmithUIController.h"
#include "Classes/ui/battle/BattleReportListUICtrl.h"
#include "Classes/ui/battle/BattleReportUICtrl.h"
#include "Classes/ui/battle/BattlefieldUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/events/AchievementLayer.h"
#include "Classes/ui/events/DVChestUIController.h"
#include "Classes/ui/events/SignInUICtrol.h"
#include "Classes/ui/events/arena/ArenaRankingUICtrol.h"
#include "Classes/ui/events/contest/HallOfFameUIController.h"
#include "Classes/ui/main/HudBadges.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/DVBuffUICrol.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "Classes/ui/shop/VipUICtrl.h"
#include "Classes/ui/social/MessageUICtrol.h"
#include "Classes/ui/social/RankingUIController.h"
#include "Classes/ui/social/RenamedPanel.h"
#include "Classes/ui/social/SettingViewController.h"
#include "engine/base/Random.h"
#include "engine/script/Script.h"
#include "engine/system/Files.h"

namespace {

constexpr int kFirstPurchaseTab = 201;  // of the message centre: a script adds it

// False also stops the caller: the condition and the key of its text go to refused, so the callers
// need no message of their own.
bool inAlliance() {
  const int id = json::intAt(ask(shownAccount(), &NetAccount::getAllianceInfo), "id");
  return !refused({{id <= 0, "AllianceIns_noAlliance"}});
}

// The block and the item are chosen before the shop goes on the HUD. A shop that could not be
// created skips that step.
void openShop(int block, const std::string& name, hud::Slot slot = hud::kPanel) {
  ShopUICtrol* shop = ShopUICtrol::create();
  if (shop) shop->openBlock(block, name);
  openOnHud(shop, slot);
}

// An event's script adds its tab to the open message centre. The names are the server's; the files came with
// an update package that passed its check.
enum class Order { ByName, OneDigitFirst };
void runActivityScripts(Order order) {
  std::vector<std::string> events = json::members(DvConfig::shared()->getActiveConfig());
  // A name becomes part of a file path below, so one with a slash, a dot or any other sign is
  // dropped. Empty names must go too, because substr(1) further down throws on an empty string.
  std::erase_if(events, [](const std::string& event) {
    return event.empty() || !std::ranges::all_of(event, [](unsigned char c) { return std::isalnum(c); });
  });
  // The first character is skipped and the rest read as a number, so a10, a2, a9 becomes a2, a9,
  // a10. The partition is stable: within both groups the order of the configuration stays.
  if (order == Order::OneDigitFirst)
    std::stable_partition(events.begin(), events.end(),
                          [](const std::string& event) { return json::toInt(event.substr(1)) <= 9; });
  for (const std::string& event : events) {
    const std::string path = Files::shared().writableDirectory() + "luaScript/" + event + ".aul";
    const ServerSettings& words = ServerSettings::shared();
    // An event whose script cannot be read is passed over, and the others still run. The text is
    // stored scrambled and is restored with the two words from the server settings.
    if (const auto code = Files::shared().read(path))
      Script::shared().runText(unscramble(*code, words.scrambleEven, words.scrambleOdd), event);
  }
}

}  // namespace

// --- Before a button opens something

void MainUICtrl::resetBatchMove() {
  // Without an own base there is no edit mode to end.
  if (PlayerBody* home = DvGM::shared()->getPlayer()) home->setEditMode(false);
}

void MainUICtrl::afterMainUIButtonClick() {
  if (DVBuildingSystem* buildings = currentBuildingSystem(true)) buildings->abandonPlacement();
  resetBatchMove();
}

// --- Battles

void MainUICtrl::battleFieldMenu() {
  tellTutorial();
  afterMainUIButtonClick();
  // With no troops at all the battlefield stays shut, and the player is shown a barracks instead.
  if (ask(shownAccount(), &NetAccount::getPopulation) != 0)
    return openOnHud(BattlefieldUICtrl::create(), hud::kPanel);
  toast("lacksoldiers");
  // With the arrow flag already at 1, the toast is enough and no second arrow is set.
  if (getisLackSoiders() == 1 || !shownBuildingSystem()) return;
  const auto barracks = shownBuildingSystem()->getBuildArrayByCategory("barracks");
  if (barracks.empty()) return;
  // Both ends of the range can be drawn: three barracks give an index from 0 to 2. An empty list
  // would give the range 0 to -1, hence the return above.
  pointAt(barracks[Random::between(0, std::ssize(barracks) - 1)]);
}

void MainUICtrl::showBattleReprot() {
  afterMainUIButtonClick();
  openOnHud(BattleReportListUICtrl::create(), hud::kBattleLog);
}

// Unlike most button handlers this leaves a building that is being placed alone. The log is filled
// in before the popup is shown.
void MainUICtrl::showBeAttacked(const Json::Value& log) {
  BattleReportUICtrl* popup = BattleReportUICtrl::create();
  if (popup) popup->showthemessagewithdic(log);
  openOnHud(popup, hud::kAttackedPopup);
}

// --- Panels

void MainUICtrl::smithyMenu() {
  tellEquipmentGuide();
  afterMainUIButtonClick();
  // The order matters: a player below the required level is refused first and never reaches the
  // guide. If the guide still waits, the message centre has been opened in place of the smithy.
  if (!refusedBelowHeadquarters(kSmithyLevel) && !sendToEquipmentGuide())
    openOnHud(SmithUIController::create(), hud::kSmithy);
}

bool MainUICtrl::sendToEquipmentGuide() {
  if (!equipmentGuideWaits()) return false;
  msgCenterMenuWithId(MessageUICtrol::kGuide);
  toast("smithBeforeCompleteGuide");
  return true;
}

void MainUICtrl::settingMenu() {
  afterMainUIButtonClick();
  openOnHud(SettingViewController::create(), hud::kSettings);
}

void MainUICtrl::buffMenu() {
  afterMainUIButtonClick();
  openOnHud(DVBuffUICrol::create(), hud::kBuffs);
}

void MainUICtrl::achievementMenu() {
  tellTutorial();
  afterMainUIButtonClick();
  openOnHud(AchievementLayer::create(), hud::kAchievements);
}

void MainUICtrl::doRankingMenu() {
  // Refused before afterMainUIButtonClick, so a refused click leaves a building being placed where
  // it is; smithyMenu drops it first.
  if (refusedBelowHeadquarters(kRankingsLevel)) return;
  afterMainUIButtonClick();
  openOnHud(RankingUIController::create(), hud::kOverPanel);
}

void MainUICtrl::showWriteNamePanel() {
  if (DvGM::shared()->getCurNewTask()) return;
  // The panel starts with the own account's name, even while another account's base is shown.
  replaceOnHud(RenamedPanel::create(ask(ownAccount(), &NetAccount::getName)), hud::kRename);
}

void MainUICtrl::jumpVipPrivilege() { openOnHud(VipUICtrl::create(), hud::kOverPanel); }

void MainUICtrl::backHome() { DvGM::shared()->backHome(); }

// --- Events

void MainUICtrl::hallOfFameMenu() {
  afterMainUIButtonClick();
  openOnHud(HallOfFameUIController::create(), hud::kOverPanel);
}

void MainUICtrl::chestMenu() {
  afterMainUIButtonClick();
  openOnHud(DVChestUIController::create(), hud::kOverPanel);
}

void MainUICtrl::doSignInMenu() { replaceOnHud(SignInUICtrol::create(), hud::kSignIn); }
void MainUICtrl::doArenaInMenu() { replaceOnHud(ArenaRankingUICtrol::create(), hud::kArena); }

void MainUICtrl::doAllianceInstanceMenu() {
  if (inAlliance()) openOnHud(AllianceInstanceUICtrl::create(), hud::kInstance);
}

void MainUICtrl::doAllianceBattleMenu() {
  if (!inAlliance()) return;
  // Set before the move, because hideForPlace and addWarBars read this flag when a HUD is built.
  DvGM::shared()->setIsAllianceBattle(true);
  DvGM::shared()->gotoGhostHouseByFid(0, false, 0, 0, 0);
}

// --- The message centre

void MainUICtrl::msgCenterMenu() {
  afterMainUIButtonClick();
  MessageUICtrol* centre = MessageUICtrol::create();
  if (!centre) return;
  // The centre has to be on the HUD before the scripts run, as they add their tabs to the open
  // one. Only then can a default tab be looked for; if there is none, the text below fills the
  // space.
  replaceOnHud(centre, hud::kMessageCentre);
  runActivityScripts(Order::OneDigitFirst);
  if (!centre->doButtonActionDefault())
    addLabel(centre, tr("NoHaveActivity"), {480, 320}, {.fit = 860, .z = 10});
}

void MainUICtrl::msgCenterMenuWithId(int tab) {
  MessageUICtrol* centre = MessageUICtrol::create();
  if (!centre) return;
  // Chosen before the scripts run, so this suits tabs that the centre has without them;
  // doFirstDoubleMenu does it the other way round.
  centre->setSelectedTab(tab);
  replaceOnHud(centre, hud::kMessageCentre);
  runActivityScripts(Order::OneDigitFirst);
}

void MainUICtrl::doFirstDoubleMenu() {
  MessageUICtrol* centre = MessageUICtrol::create();
  if (!centre) return;
  replaceOnHud(centre, hud::kMessageCentre);
  runActivityScripts(Order::ByName);
  // Only now, after the scripts, can the tab exist: choosing it earlier would name a tab that no
  // script has added yet.
  centre->setSelectedTab(kFirstPurchaseTab);
}

// --- The shop

void MainUICtrl::buildMenu() {
  tellTutorial();
  tellEquipmentGuide();
  // The tutorial and the guide have been told of the click by now, even when the shop stays shut
  // because the base shown is not the player's.
  if (!DvGM::shared()->getCurIsPlayer()) return;
  afterMainUIButtonClick();
  openOnHud(ShopUICtrol::create(), hud::kPanel);
}

void MainUICtrl::jumpBuyResourceRa() { openShop(kTreasureBlock, "ra"); }
void MainUICtrl::jumpBuyResourceRb() { openShop(kTreasureBlock, "rb"); }
void MainUICtrl::jumpBuyResourceRc() { openShop(kTreasureBlock, "rc"); }

void MainUICtrl::jumpShop(Node* sender) {
  // The add buttons of the gold and shield bars carry their block as tag, so one handler serves
  // both. A call without a sender means the treasure block, opened at "gold".
  const int block = sender ? sender->tag() : kTreasureBlock;
  if (!DvGM::shared()->getIsAlliance())
    openShop(block, block == kTreasureBlock ? "gold" : block == kItemBlock ? "protect" : "");
}

void MainUICtrl::jumpShopWithWorker() {
  if (!DvGM::shared()->getIsAlliance()) openShop(kResourceBlock, "exWorker");
}

void MainUICtrl::jumpShopWithInfo(int block, const std::string& name) {
  // Takes the slot over the panels, so the shop can open from a panel that is still up; the other
  // jumps use the default slot.
  openShop(block, name, hud::kOverPanel);
}
