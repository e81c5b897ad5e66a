/*
 * Spreads the effects of a headquarters level to the rest of the game. setLevel is the centre: for
 * whichever base is shown it sets the limits of buildings and heroes and the account's level, and
 * then, in the own base only, the attack cost, the shop's badges, the notice bubble and the
 * prompts. It depends on order, because the building system still holds the previous level when it
 * begins. showBuildingTip works apart from this and refreshes the notice bubble and the alliance's
 * buff icon.
 */
#include "Classes/buildings/kinds/DVBasement.h"

#include <algorithm>

#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Ask.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/social/SettingViewController.h"
#include "engine/system/Settings.h"

namespace {

constexpr int kEquipmentGuideLevel = 3;
constexpr int kLevelsWithGuides[] = {3, 4, 5, 7};
constexpr int kFirstPromptLevel = 3, kLastPromptLevel = 6, kBindPromptZ = 12;

constexpr Point kNoticePlace{0, 130}, kNoticeOverBar{0, 190};
constexpr int kBuffBubbleTag = 1201, kBuffRankTag = 1202;

}  // namespace

int DVHeadquarters::getErrorCodeWithFullBuilding(const std::string& kind) const {
  DVBuildingSystem* buildings = shownBuildingSystem();
  // Without a building system nothing is allowed, so the count is 0.
  const int allowed = buildings ? buildings->getBuildingInfoWithCatogoryName(kind)->getM() : 0;
  return fullBuildingCode(getBuildConfig(), getLevel(), kind, allowed);
}

DVBasement::DVBasement() = default;
DVBasement::~DVBasement() = default;

void DVBasement::setLevel(int level) {
  DVBuildingSystem* buildings = shownBuildingSystem();
  // Must be worked out before limitBuildings writes the new level into the building system. If
  // that still holds 4 and the level is 5, the level was just reached; setting 5 a second time
  // finds 5 and gives false.
  const bool justReached =
      ownBaseIsShown() && ask(buildings, &DVBuildingSystem::getBasementLevel) == level - 1;
  // Comes before the limits, which read the level back through getLevel.
  DVHeadquarters::setLevel(level);
  if (buildings) limitBuildings(buildings);
  limitHeroes();
  if (getBelongPlayer()) AchievementInfo::shareInstance()->setAchievemen(kAchieveHeadquarters, level);
  BattleCost_ = json::intAt(levelEntry(level), "res", "ra");
  NetAccount* account = shownAccount();
  if (account) account->setBasementLevel(level);
  // What follows belongs to the player himself and must not change while another base is looked
  // at.
  if (!ownBaseIsShown()) return;

  if (account) account->setBattleCost(BattleCost_);
  // Tied to justReached, so setting the same level again does not switch the guide on once more.
  if (justReached && level == kEquipmentGuideLevel)
    updateMessageConfig([](Json::Value& config) { json::into(config, "guide", "f1") = true; });
  // Made once and kept, as setLevel can run many times on the same building.
  if (!noticeTip_) noticeTip_ = DVBuildingStatusTip::addTo(this);
  hiddenBuildingTip();
  tellHud(justReached);
  prompt();
}

void DVBasement::limitBuildings(DVBuildingSystem* buildings) const {
  buildings->setBasementLevel(getLevel());
  const Json::Value& unlocks = json::get(levelEntry(getLevel()), "unlock");
  // Only the kinds that this level's entry names are changed; the others keep the limits they
  // have.
  for (const std::string& kind : json::members(unlocks)) {
    DVBuildingInfo* count = buildings->getBuildingInfoWithCatogoryName(kind);
    count->setM(json::intAt(unlocks, kind));
    count->setE(vipExtraOf(kind));
  }
}

void DVBasement::limitHeroes() const {
  const Json::Value& entry = levelEntry(getLevel());
  DvGM::shared()->setHeroMaxLevel(json::intAt(entry, "heroLevel"));
  // The rosters are refreshed only if this level's entry has a hero level.
  if (SoldierConfig* army = shownSoldierConfig(); army && json::has(entry, "heroLevel"))
    for (const char* roster : kHeroRosters) army->refreshHeroesProperty(roster);
}

void DVBasement::tellHud(bool justReached) const {
  const Json::Value badges = shopBadges(getBuildConfig(), getLevel(), justReached,
                                        json::at(DvConfig::shared()->getMessageConfig(), "guide", "f3"));
  // Stored before the HUD is looked for, so the badges are kept even when there is no HUD yet.
  DvGM::shared()->setShopMsgJson(badges);
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (!hud) return;
  if (std::ranges::count(kLevelsWithGuides, getLevel())) hud->setMessageCenter();
  hud->setShopMsg(json::intAt(badges, "total"));
}

// Asks the player to rate the game, and a guest to bind his account: the latter once a level. A guide is not
// disturbed: the next log-in asks as well.
void DVBasement::prompt() const {
  const int level = getLevel();
  if (level < kFirstPromptLevel || level > kLastPromptLevel || DvGM::shared()->getInEquipTask()) return;
  Settings& settings = Settings::shared();
  // Has no limit per level: it comes back on each pass until the rating is recorded.
  if (isSwitchedOn("discuss") && !settings.getBool(setting::kRated))
    openOnHud(SmallDialog::createGoToAppStore(), hud::kDialog);
  // A stored value below 3 counts as 3. At level 3 the dialog opens and 4 is stored; another pass
  // at level 3 compares 4 with 3 and stays silent, and level 4 asks again.
  if (std::max(settings.getInt(setting::kBindPromptLevel), kFirstPromptLevel) == level &&
      Platform::sharePlantform()->needsAccountBinding()) {
    settings.setInt(setting::kBindPromptLevel, level + 1);
    settings.flush();
    openOnHud(SmallDialog::creatHarbekLoginCallBack(&SettingViewController::bindAcount, true),
              hud::kDialog.at(kBindPromptZ));
  }
}

void DVBasement::showBuildingTip() {
  if (!getBelongPlayer() || DvGM::shared()->getCurNewTask()) return;
  // Done before the check for the notice bubble, since the buff icon does not need one.
  showAllianceBuffIcon();
  if (!noticeTip_ || !ownBaseIsShown()) return;
  // During an upgrade the bubble stands 60 higher, to clear the progress bar.
  noticeTip_->setPosition(getStatus() == kStateUpgrade ? kNoticeOverBar : kNoticePlace);
  noticeTip_->say(DvGM::shared()->getNoticeCount() > 0 ? tr("building_tip_systemMsg") : "");
}

void DVBasement::hiddenBuildingTip() {
  // The bubble is made only by setLevel in the own base, so it can be missing here.
  if (noticeTip_) noticeTip_->setVisible(false);
}

void DVBasement::showAllianceBuffIcon() {
  // Both icons go first: repeated calls do not pile them up, and a buff that has ended leaves none
  // behind.
  remove(kBuffBubbleTag);
  remove(kBuffRankTag);
  const Json::Value buff = DvGM::shared()->getAllianceBuffInfo();
  if (json::intAt(buff, "et") <= serverTime()) return;
  addIcon(this, "mainui_tip_collect.png", {0, 45}, {.scale = 0.5f, .tag = kBuffBubbleTag});
  addIcon(this, formatText("UI/alliance/allianceIns_top%d.png", json::intAt(buff, "rank")), {0, 50},
          {.tag = kBuffRankTag});
}
