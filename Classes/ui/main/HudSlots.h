// Where things stand on the main HUD. Tags and z-orders are a contract between the screens, and stand only
// here:
//
//   openOnHud(BattleReportListUICtrl::create(), hud::kBattleLog);
//   openOnHud(SmallDialog::createUICtrlJumpOrderShop(), hud::kDialog);     // or hud::kDialog.at(12)
//   if (auto* log = onHud<BattleReportListUICtrl>(hud::kBattleLog)) …
//
// Without a HUD, as in a battle, nothing opens and nothing is found.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

namespace hud {

// The HUD's own children.
enum Tag {
  kRaBar = 113,
  kRbBar = 114,
  kRcBar = 146,
  kXpBar = 115,
  kNameBackdrop = 1009,
  kTopShade = 1019,
  kGoldBar = 116,
  kCreditBar = 117,
  kShieldBar = 118,
  kBuildersBar = 119,
  kWarPointBar = 120,
  kContributionBar = 174,
  kVipMenu = 142,
  kAchievementsMenu = 121,
  kAttackMenu = 122,
  kBattleLogMenu = 123,
  kShopMenu = 124,
  kSmithyMenu = 125,
  kSettingsMenu = 126,
  kMessagesMenu = 130,
  kFirstPurchaseMenu = 154,
  kFirstPurchaseGlow = 155,
  kHallOfFameMenu = 157,
  kStrategyMenu = 159,
  kChestMenu = 161,
  kSignInMenu = 164,
  kArenaMenu = 169,
  kInstanceMenu = 172,
  kWarMenu = 180,
  kHomeMenu = 10233,
  kRenameHint = 131,
  kLogBadge = 139,
  kNewLogBadge = 141,
  kWarLowerPanel = 190,
  kWarUpperBar = 194,
  kAddBuilderMenu = 127,  // in the builders' bar
  kRankingMenu = 128,     // in the war points' bar
};
inline constexpr int kEntryButton = 127, kAddBuilderButton = 1;  // in their menus
inline constexpr int kTutorialMark = 140;  // on the button of the achievements, until it is first pressed

// The place of a window. One without a tag is for windows that nobody looks for afterwards.
struct Slot {
  int z, tag = -1;
  constexpr Slot at(int otherZ) const { return {otherZ, tag}; }
};

inline constexpr Slot kPanel{10}, kOverPanel{100}, kWarning{101};
inline constexpr Slot kDialog{100, 92}, kCancelDialog{100, 900};
inline constexpr Slot kFreeBuilderDialog{INT_MAX, 921};
inline constexpr Slot kRemovalNotice{100, 500};  // goes when an obstacle's removal ends

inline constexpr Slot kAttackedPopup{5, 107};
inline constexpr Slot kTowerGems{7};
inline constexpr Slot kMessageCentre{9, 129};
inline constexpr Slot kSignIn{9, 166}, kArena = kSignIn;  // each replaces the other
inline constexpr Slot kSmithy{9, 91}, kSmithyHelp{1091};
inline constexpr Slot kInstance{9, 173}, kInstanceHelp{129};
inline constexpr Slot kUpgradePanel{10, 1102};
inline constexpr Slot kBattleLog{10, 132};
inline constexpr Slot kSettings{10, 911};
inline constexpr Slot kAlliance{10, 2002};
inline constexpr Slot kHeroHelp{11}, kFusionHelp{129};
inline constexpr Slot kCommander{12}, kCommanderPoints{1000};
inline constexpr Slot kApplication{INT_MAX, 1364};
inline constexpr Slot kDonation{888, 134};
inline constexpr Slot kResearchSpeedUp{100, 678};
inline constexpr Slot kWarReport{100, 191}, kWarHelp{100, 192}, kWarBaseDetails{1, kWarLowerPanel};
inline constexpr Slot kBuffs{13, 1001}, kBuffShop{410};
inline constexpr Slot kVip{100, 1139};
inline constexpr Slot kHelp{144, 144};
inline constexpr Slot kArenaRestBoard{100, 170};
inline constexpr Slot kContestRound{9999, 55};
inline constexpr Slot kRename{100, -12345};
inline constexpr Slot kAchievements{333, 1000};
inline constexpr Slot kNewHero{100, 1000};
inline constexpr Slot kHelpCentre{333, 136};
inline constexpr Slot kNotices{333, 140};

}  // namespace hud

Node* onHud(int tag);
inline Node* onHud(hud::Slot slot) { return onHud(slot.tag); }
template <class Window>
Window* onHud(auto place) {
  return dynamic_cast<Window*>(onHud(place));
}

void openOnHud(Node* window, hud::Slot slot);
void openOnHudOnce(Node* window, hud::Slot slot);  // unless one is open there
void replaceOnHud(Node* window, hud::Slot slot);
void removeFromHud(hud::Slot slot);
void showOnHud(int tag, bool visible);
