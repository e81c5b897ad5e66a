/*
 * Expands the property list of the header into resets and accessors, and holds the bodies of the
 * bases being shown. The list's groups decide what survives: `init` clears more than `endTrip`,
 * which touches only the trip's own flags. A property added to the list gets its field, accessors
 * and resets without a change here.
 */
#include "Classes/core/DvGM.h"

#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Json.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/AllianceBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "Classes/ui/social/DVFriendsNode.h"
#include "engine/base/Singleton.h"

DvGM* DvGM::shared() { return Singleton<DvGM>::get(); }
DvGM::DvGM() = default;
DvGM::~DvGM() = default;

bool DvGM::init() {
// Passed for both the RESET and the TRIP group below, so starting over also ends any trip.
#define RESET(Type, Name, first) Name##_ = first;
#define KEPT(Type, Name, first)
#define LIST(Type, Name) Name##_ = {};
  DVGM_PROPERTIES(RESET, KEPT, RESET, LIST)
#undef RESET
#undef KEPT
#undef LIST
  player_ = nullptr;
  ghost_ = nullptr;
  allianceBattle_ = nullptr;
  lightBuilding_ = nullptr;
  // `adopt` takes over the reference that `new` brings, so no extra one is left to release.
  tipsSystem_ = RefPtr<DVTipsSystem>::adopt(new DVTipsSystem);
  toasts_.clear();
  allianceMessages_ = 0;
  return true;
}

void DvGM::endTrip() {
#define TRIP(Type, Name, first) Name##_ = first;
// Variadic because lists come with two arguments and the other groups with three.
#define OTHER(...)
  DVGM_PROPERTIES(OTHER, OTHER, TRIP, OTHER)
#undef TRIP
#undef OTHER
}

#define ACCESS(Type, Name, first)                  \
  Type DvGM::get##Name() const { return Name##_; } \
  void DvGM::set##Name(Type value) { Name##_ = std::move(value); }
// Only the setter: the header already defines the list getters inline, returning a reference that
// callers can change in place.
#define LIST(Type, Name) \
  void DvGM::set##Name(Type value) { Name##_ = std::move(value); }
DVGM_PROPERTIES(ACCESS, ACCESS, ACCESS, LIST)
#undef ACCESS
#undef LIST

PlayerBody* DvGM::getPlayer() const { return player_; }
void DvGM::setPlayer(PlayerBody* body) { player_ = body; }
GhostBody* DvGM::getGhost() const { return ghost_; }
void DvGM::setGhost(GhostBody* body) { ghost_ = body; }
AllianceBody* DvGM::getAlliance() const { return alliance_; }
void DvGM::setAlliance(AllianceBody* body) { alliance_ = body; }
AllianceBattleBody* DvGM::getAllianceBattle() const { return allianceBattle_; }
void DvGM::setAllianceBattle(AllianceBattleBody* body) { allianceBattle_ = body; }

// Drops all three bodies: on the way home the flags that tell which one was shown are gone already.
void DvGM::dropOtherBody() {
  setAlliance(nullptr);
  setAllianceBattle(nullptr);
  setGhost(nullptr);
}

DVTipsSystem* DvGM::gettipsSystem() const { return tipsSystem_; }

void DvGM::setFriendsInfo(const Json::Value& friends) {
  friendsInfo_ = friends;
  // Comes before the page check so that the achievement follows the friend count even while no
  // friends page exists.
  AchievementInfo::shareInstance()->setAchievemen(kAchieveFriends, json::size(friends));
  DVFriendsNode* page = DVFriendsNode::shared();
  if (!page) return;
  if (json::size(friends) > 0)
    page->createFriendsIcon();
  else
    page->setNoFriend();
}
