// The entry buttons with their badges, and the row of events.
#include "Classes/STL/DVMenuItemTitle.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/ChestEvent.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/main/HudBadges.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

using namespace hud;
using Hud = MainUICtrl;

constexpr int kAttention = 10, kGlow = 165, kShopBadge = 145;  // tags

// An x below 0 is measured from the right edge.
constexpr struct EntryButton {
  int menu;
  const char* picture;
  Point place;
  void (Hud::*action)();
  const char* caption = "";
} kEntryButtons[] = {
    {kAttackMenu, "mainui_btn_attack.png", {68, 66}, &Hud::battleFieldMenu, "action"},
    {kBattleLogMenu, "icon_log.png", {41, 169}, &Hud::showBattleReprot},
    {kShopMenu, "mainui_btn_shop.png", {-68, 67}, &Hud::buildMenu, "shop"},
    {kSmithyMenu, "mainui_btn_smith.png", {-41, 169}, &Hud::smithyMenu},
    {kSettingsMenu, "mainui_btn_setup.png", {-41, 244}, &Hud::settingMenu},
    {kStrategyMenu, "strategyIcon.png", {-41, 392}, &Hud::buffMenu},
    {kAchievementsMenu, "achievementIcon.png", {41, 244}, &Hud::achievementMenu},
    {kMessagesMenu, "mainui_btn_active.png", {-41, 315}, &Hud::msgCenterMenu},
    {kHomeMenu, "mainui_btn_back.png", {68, 63}, &Hud::backHome, "gohome"},
};

bool hallOfFameOpen() { return Hud::getIsSwitchOpen("rankingmatch"); }

// The round buttons of events that run. One with `fromRight` has its own place, that far from the right edge;
// the others stand in a row from the left.
constexpr struct EventButton {
  int menu, button;  // tags
  const char *plate, *sign;
  float scale = 1;
  void (Hud::*action)();
  // Asked anew at every use, so addEventRow and setEventOption can get different answers as events
  // begin and end.
  bool (*runs)();
  // 0 means a place in the row, so it cannot be used as a real distance.
  float fromRight = 0;
} kEventButtons[] = {
    {.menu = kHallOfFameMenu,
     .button = kEntryButton,
     .plate = "activity/first/activeBtn.png",
     .sign = "UI/individual/SingleIntegralIcon.png",
     .scale = 1.1f,
     .action = &Hud::hallOfFameMenu,
     .runs = hallOfFameOpen},
    {.menu = kChestMenu,
     .button = 162,
     .plate = "activity/first/activeBtn_amber.png",
     .sign = "buildings/box/box_colect_icon.png",
     .scale = 1.1f,
     .action = &Hud::chestMenu,
     .runs = [] { return getIsActiveOpen(kChestEvent); }},
    {.menu = kArenaMenu,
     .button = 168,
     .plate = "activity/first/activeBtn_red.png",
     .sign = "ArenaRankingIcon.png",
     .action = &Hud::doArenaInMenu,
     .runs = [] { return getIsActiveOpen("a229"); }},
    {.menu = kInstanceMenu,
     .button = 171,
     .plate = "activity/first/activeBtn_violet.png",
     .sign = "icon_Checkpoint.png",
     .action = &Hud::doAllianceInstanceMenu,
     .runs = [] { return getIsActiveOpen("a233"); }},
    {.menu = kWarMenu,
     .button = 179,
     .plate = "activity/first/activeBtn_teal.png",
     .sign = "alliancebattle.png",
     .action = &Hud::doAllianceBattleMenu,
     .runs = [] { return getIsActiveOpen("a245"); }},
    {.menu = kFirstPurchaseMenu,
     .button = 153,
     .plate = "activity/first/activeBtn_violet.png",
     .sign = "activity/first/TreasureChest3.png",
     .scale = 0.5f,
     .action = &Hud::doFirstDoubleMenu,
     .runs = firstPurchaseCountsDouble,
     .fromRight = 286},
    {.menu = kSignInMenu,
     .button = 163,
     .plate = "activity/first/activeBtn_green.png",
     .sign = "RegistrationIcon.png",
     .action = &Hud::doSignInMenu,
     .runs = [] { return true; },
     .fromRight = 186},
};

// In the node's own coordinates, which is what its children are placed by.
Point middleOf(const Node* node) { return {node->width() / 2, node->height() / 2}; }

void addGlow(Node* parent, Point place, int tag) {
  Pictures::shared().loadAtlas("UI/firstdoubleAni.plist");
  playForever(addIcon(parent, "effectCircle1.png", place, {.z = 2, .tag = tag}),
              frames("effectCircle%d.png", 1, 15, 0.075f));
}

void setGlow(Node* button, bool glows) {
  // Taking the old glow away first means a button has one at most, however often this is called.
  button->remove(kGlow);
  if (glows) addGlow(button, middleOf(button), kGlow);
}

}  // namespace

bool MainUICtrl::getIsSwitchOpen(const std::string& name) { return isSwitchedOn(name) && ownBaseIsShown(); }

// Takes the first child of the menu as its button, so the button has to be added before anything
// else. The menu must exist too, which holds once addEntryButtons and addEventRow have run.
DVMenuItem* MainUICtrl::buttonIn(int menu) const {
  return static_cast<DVMenuItem*>(child(menu)->children()[0].get());
}

void MainUICtrl::addEntryButtons() {
  for (const EntryButton& row : kEntryButtons) {
    auto* button = DVMenuItemTitle::createWithFrame(row.picture, "", call(this, row.action));
    // In a window 960 wide, the shop's -68 becomes 892.
    const Point place{row.place.x < 0 ? width() + row.place.x : row.place.x, row.place.y};
    addButton(addMenu(this, 0, 2, row.menu), button, place, {.tag = kEntryButton});
    if (*row.caption) addLabel(button, tr(row.caption), {button->width() / 2, 37}, {.size = 20, .fit = 104});
  }
  // Both signs share one place at the corner of the battle log button and start hidden.
  for (int badge : {kLogBadge, kNewLogBadge})
    addIcon(this, "attention_icon.png", {85, 212}, {.anchor = {1, 1}, .z = 2, .tag = badge})
        ->setVisible(false);
  showOnHud(kBattleLogMenu, false);  // until its reports have come
  showOnHud(kStrategyMenu, isSwitchedOn("buff"));
}

void MainUICtrl::addEventRow() {
  int activityCount = 0;
  for (const EventButton& row : kEventButtons) {
    const bool inRow = row.fromRight == 0, runs = row.runs();
    // Only running events move the row on: the first stands at 198, the next at 298. One that does
    // not run gets the place of the next running event, but its menu is hidden. A button with its
    // own place is counted from the right, so 286 gives 674 in a window 960 wide.
    const Point place{inRow ? 198.0f + 100 * activityCount : width() - row.fromRight, 67};
    Menu* menu = addMenu(this, 0, 2, row.menu);
    DVMenuItem* button = addButton(menu, {row.plate}, "", place, call(this, row.action), {.tag = row.button});
    addIcon(button, row.sign, middleOf(button), {.scale = row.scale});
    button->setScale(0.82f);  // so that seven stand side by side in the narrowest window
    menu->setVisible(runs);
    if (!inRow || !runs) continue;
    ++activityCount;
    // Adds the glow to a running event; the hall of fame goes without.
    if (row.menu != kHallOfFameMenu) showEventButton(row.menu, true);
  }
  // This glow is a child of the HUD and not of the button, so it does not follow it. Position and
  // scale are copied here, and every change of visibility has to be made for both.
  addGlow(this, buttonIn(kFirstPurchaseMenu)->position(), kFirstPurchaseGlow);
  child(kFirstPurchaseGlow)->setScale(buttonIn(kFirstPurchaseMenu)->scale());
  showOnHud(kFirstPurchaseMenu, false);
  showOnHud(kFirstPurchaseGlow, false);
  DVMenuItem* signIn = buttonIn(kSignInMenu);
  // 1.6 times the middle lies towards the upper right corner: a middle of (50, 50) gives (80, 80).
  addIcon(signIn, "attention_icon.png", middleOf(signIn) * 1.6f, {.z = 3, .tag = kAttention});
  setSignInItemVisible();
}

void MainUICtrl::showEventButton(int menu, bool visible) {
  // Works on the button, while showOnHud works on the menu around it. Both must be visible, so an
  // event whose menu hideForPlace has hidden does not come back through this.
  buttonIn(menu)->setVisible(visible);
  setGlow(buttonIn(menu), visible);
}

void MainUICtrl::setEventOption(bool visible) {
  const DvGM* game = DvGM::shared();
  const bool away = game->getIsAlliance() || game->getIsAllianceBattle();
  // Away from home all menus of events are hidden, whatever `visible` says. At home, those that do
  // not run are left as they are.
  for (const EventButton& row : kEventButtons)
    if (away || row.runs()) showOnHud(row.menu, visible && !away);
  // The loop does not touch the glow, so it is matched to its menu afterwards.
  showOnHud(kFirstPurchaseGlow, child(kFirstPurchaseMenu)->visible());
}

void MainUICtrl::setFirstDoubleItemVisible(bool visible) {
  showOnHud(kFirstPurchaseMenu, visible);
  if (visible)
    showOnHud(kFirstPurchaseGlow, true);
  else
    remove(kFirstPurchaseGlow);
}

void MainUICtrl::setSignInItemVisible() {
  const SignInBadge badge = signInBadge(json::get(DvConfig::shared()->getMessageConfig(), "sign"));
  // The sign and the glow are decided separately, so either can show without the other.
  buttonIn(kSignInMenu)->child(kAttention)->setVisible(badge.attention);
  setGlow(buttonIn(kSignInMenu), badge.glow);
}

void MainUICtrl::setMessageCenter() {
  DvGM* game = DvGM::shared();
  const Json::Value& messages = DvConfig::shared()->getMessageConfig();
  game->setMsgCount(dailyAwardWaits(messages));
  // Unread notices are only stored in the game; the number on the button is made of the daily
  // award and the guide's news.
  game->setNoticeCount(unreadNotices(messages, game->getNotice()));
  // The cast holds because addEntryButtons creates its buttons as DVMenuItemTitle; the event
  // buttons have no such number.
  static_cast<DVMenuItemTitle*>(buttonIn(kMessagesMenu))
      ->setTitleNum(game->getMsgCount() + guideHasNews(messages));
}

void MainUICtrl::setAchievementTitleNumber() {
  // One number for both kinds: 2 daily tasks and 3 achievements with a reward to collect show 5.
  static_cast<DVMenuItemTitle*>(buttonIn(kAchievementsMenu))
      ->setTitleNum(DailyTaskInfo::shareInstance()->getCanGetRewardNum() +
                    AchievementInfo::shareInstance()->getCanGetNum());
}

void MainUICtrl::setShopMsg(int count) {
  DVMenuItem* shop = buttonIn(kShopMenu);
  // The old badge goes before the count is tested, so a count of 0 clears it and a new count does
  // not cover an old one.
  shop->remove(kShopBadge);
  if (count < 1) return;
  Sprite* badge =
      addIcon(shop, "numberBackground.png", {110, 120}, {.scale = 1.2f, .z = 10, .tag = kShopBadge});
  // Held 6 units narrower than the badge, so that long numbers stay inside it.
  addText(badge, count, middleOf(badge), {.size = 16.8f, .fit = badge->width() - 6});
}
