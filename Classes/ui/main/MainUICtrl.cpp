/*
 * Builds the HUD and fits it to the place being shown. init registers the layer, loads the picture
 * atlases and adds the bars, buttons and war panels group by group; what these show is filled in
 * by the setters in the other sources. hideForPlace must run last, because it switches off by tag
 * what the earlier steps have added and shown. Entering the scene then starts the music and asks
 * the server for the attack logs.
 */
#include "Classes/ui/main/MainUICtrl.h"

#include <span>

#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Platform.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/war/AllianceBattleDownInfoUI.h"
#include "Classes/ui/alliance/war/AllianceBattleUpInfoUI.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudCounter.h"
#include "engine/draw/Pictures.h"

namespace {

using namespace hud;

// Hidden in the tutorial as well as away from home; the lists below each serve one case.
constexpr int kOnlyAtHome[] = {
    kWarPointBar, kCreditBar, kShieldBar,    kAchievementsMenu, kBattleLogMenu,  kAttackMenu,   kSettingsMenu,
    kSmithyMenu,  kShopMenu,  kMessagesMenu, kStrategyMenu,     kHallOfFameMenu, kInstanceMenu, kWarMenu};
constexpr int kNotInTutorial[] = {kBuildersBar};
constexpr int kNotAway[] = {kXpBar,
                            kNameBackdrop,
                            kRaBar,
                            kRbBar,
                            kRcBar,
                            kSignInMenu,
                            kChestMenu,
                            kArenaMenu,
                            kFirstPurchaseMenu,
                            kFirstPurchaseGlow};
constexpr int kNotOnWarMap[] = {kBuildersBar, kGoldBar, kTopShade};

}  // namespace

MainUICtrl::MainUICtrl() = default;
MainUICtrl::~MainUICtrl() = default;
MainUICtrl* MainUICtrl::shareMainUICtrl() { return OpenWindow<MainUICtrl>::shared(); }

bool MainUICtrl::init() {
  if (!Layer::init()) return false;
  // Registered before anything is built, since showOnHud is handed a tag and no layer.
  OpenWindow<MainUICtrl>::set(this);
  Pictures::shared().loadAtlas("pvr/Main_UI.plist");
  Pictures::shared().loadAtlas("pvr/ArenaRanking.plist");
  buildingOpCtrl_ = BuildingOpUICtrl::create();
  add(buildingOpCtrl_, 0);
  addTopShade();
  addResourceBars();
  addExperienceBar();
  addShortBars();
  addEntryButtons();
  addEventRow();
  addWarBars();
  hideForPlace();
  return true;
}

void MainUICtrl::addWarBars() {
  DvGM* game = DvGM::shared();
  auto* upper = AllianceBattleUpInfoUI::create();
  add(upper, 2, kWarUpperBar);
  add(AllianceBattleDownInfoUI::create(), 2, kWarLowerPanel);
  showOnHud(kWarLowerPanel, false);
  showOnHud(kWarUpperBar, game->getIsAllianceBattle());
  // The upper bar stays without data unless a war is on, its body exists and the information holds
  // a non-empty "buluoinfo".
  if (!game->getIsAllianceBattle() || !game->getAllianceBattle()) return;
  const Json::Value war = json::get(game->getAllianceBattle()->getInfoJson(), "d");
  if (!json::isEmpty(json::at(war, "info", "buluoinfo"))) upper->initWithJson(war);
}

void MainUICtrl::hideForPlace() {
  const auto hide = [](std::span<const int> tags) {
    for (int tag : tags) showOnHud(tag, false);
  };
  const DvGM* game = DvGM::shared();
  const bool tutorial = game->getCurNewTask();
  // The tutorial wins over the place: while it runs, nothing counts as away, so the home button
  // stays hidden and kNotAway is not applied.
  const bool away = !tutorial && (game->getIsAlliance() || game->getIsAllianceBattle());
  showOnHud(kHomeMenu, away);  // it stands where the attack button does
  if (tutorial || away) hide(kOnlyAtHome);
  if (tutorial) hide(kNotInTutorial);
  if (away) hide(kNotAway);
  // Away but not in the alliance base leaves the war map. If both flags are set, the alliance base
  // wins and these bars stay.
  if (away && !game->getIsAlliance()) hide(kNotOnWarMap);
}

void MainUICtrl::onEnter() {
  DvGM* game = DvGM::shared();
  game->setisMyHome(true);
  Layer::onEnter();
  DVAudioGM* audio = DVAudioGM::sharedEngine();
  // Music that is already playing goes on instead of starting over.
  if (!audio->isPlayBackgroundMd()) audio->playBackgroundMd("main.mp3", 2);
  if (!game->getIsAlliance()) NetAPI::shareInstance()->getAttackLogs();
  Platform::sharePlantform()->showFloatButton(game->getCurIsPlayer());
}
