/*
 * Keeps the values of one base's account and passes changes on to the HUD, the buildings and the
 * platform. A server reply is spread over the setters in a fixed order, and later changes in play
 * use the same setters. They store the value first and touch the screen only if a suitable HUD is
 * there, so an account can be filled without one. Buildings are reached through posted notices,
 * not direct calls. Some setters lean on values stored before them: a resource is cut to its cap,
 * and the level bar is worked out from the experience.
 */
#include "Classes/core/NetAccount.h"

#include <algorithm>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVQueueBuilding.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Platform.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/ui/main/AccountSigns.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/system/Notifications.h"

namespace {

constexpr int kTopLevelByXp = 59;  // the last level comes from the server only

// The HUD while it shows the own base's values, else null.
MainUICtrl* ownHud() { return ownBaseIsShown() ? MainUICtrl::shareMainUICtrl() : nullptr; }

// The VIP standing, and the maps that come with it; without one there is the first map only.
void readVip(NetAccount& account, const Json::Value& vip) {
  // Without VIP data only the maps are reset; the VIP level, the sum of bought gold and the reward
  // tag keep their values.
  if (json::size(vip) == 0) {
    account.setUsingMapId(1);
    return account.setOwnMapIdsArray({1});
  }
  account.setVipLevel(json::intAt(vip, "level"));
  account.setBuyGoldCoins(json::intAt(vip, "tradeSum"));
  account.setUsingMapId(json::intAt(vip, "map", "use"));
  std::vector<int> maps;
  // An absent "own" is null, over which the loop makes no turn, so the list ends up empty.
  for (const Json::Value& id : json::at(vip, "map", "own")) maps.push_back(json::toInt(id));
  account.setOwnMapIdsArray(std::move(maps));
  DvGM::shared()->setVipRewardTag(json::intAt(vip, "f"));
}

void post(const char* name) { Notifications::shared().post(name); }

// What does not fit into the storages is lost, and how much that is depends on what was spent before. So the
// server is first told of the training orders that still wait to be sent.
void sendWaitingOrders(const NetAccount* account) {
  // Only the own account has orders to send; for another player's account no building is looked
  // up.
  const DVBuildingSystem* buildings = account == ownAccount() ? currentBuildingSystem(true) : nullptr;
  if (!buildings) return;
  for (DVQueueBuilding* line : buildings->allOf<DVQueueBuilding>()) line->sendPostWhenCloseWindow();
}

}  // namespace

// One resource: its cap, its bar on the HUD, and the storages that show how full they are.
#define RESOURCE(Res)                                                                        \
  void NetAccount::set##Res##UI(int value, bool refresh) {                                   \
    if (value >= Max##Res##_) sendWaitingOrders(this);                                       \
    Res##_ = std::min(value, Max##Res##_);                                                   \
    if (!refresh || !ownBaseIsShown()) return;                                               \
    if (MainUICtrl* shown = ownHud()) shown->set##Res(Res##_, percent(Res##_, Max##Res##_)); \
    post(notice::kStockChanged);                                                             \
  }                                                                                          \
  void NetAccount::set##Res(int value) { set##Res##UI(value, true); }                        \
  void NetAccount::setMax##Res(int value) {                                                  \
    Max##Res##_ = value;                                                                     \
    if (!ownBaseIsShown()) return;                                                           \
    if (MainUICtrl* shown = ownHud()) shown->setMax##Res(value);                             \
    post(notice::kStockChanged);                                                             \
  }
// With a cap of 1000, setRa(1200) first sends the waiting orders and then stores 1000. While the
// cap is still 0, a positive amount is cut to 0, so the cap has to be set first. Lowering the cap
// leaves the stored amount alone until the next setRa(). With refresh false, setRaUI() stores the
// amount without touching HUD or storages.
RESOURCE(Ra)
RESOURCE(Rb)
RESOURCE(Rc)
#undef RESOURCE

// A value that the HUD shows as it is.
#define SHOWN(Name, setter)                                 \
  void NetAccount::set##Name(int value) {                   \
    Name##_ = value;                                        \
    if (MainUICtrl* shown = ownHud()) shown->setter(value); \
  }
SHOWN(Credit, setCredit)
SHOWN(Protect, setProtect)
SHOWN(Warpoint, setWarPoint)
SHOWN(VipLevel, setVipLevel)
#undef SHOWN

// A value that buildings of the own base wait for.
#define ANNOUNCED(Name, notification)          \
  void NetAccount::set##Name(int value) {      \
    Name##_ = value;                           \
    if (getBelongPlayer()) post(notification); \
  }
ANNOUNCED(Population, notice::kHousingChanged)
ANNOUNCED(MaxPopulation, notice::kHousingChanged)
ANNOUNCED(MissileNumber, notice::kMissileRoomChanged)
ANNOUNCED(MaxMissileNumber, notice::kMissileRoomChanged)
#undef ANNOUNCED

void NetAccount::setGameId(int id) {
  GameId_ = id;
  // The platform knows the own base's id only. BelongPlayer must therefore be set before the id,
  // or the platform is not told.
  if (getBelongPlayer()) Platform::setOwnGameId(id);
}

PlayerNetAccount::~PlayerNetAccount() {
  // If another own account exists by now, the platform's id belongs to that one and has to survive
  // the end of this one.
  if (BelongPlayer_ && !ownAccount()) Platform::setOwnGameId(0);
}

void NetAccount::setGold(int value) {
  Gold_ = value;
  MainUICtrl* shown = MainUICtrl::shareMainUICtrl();
  // Gold also reaches the HUD while getIsAlliance() holds, even if the own base is not shown.
  if (shown && (ownBaseIsShown() || DvGM::shared()->getIsAlliance())) shown->setUserGold(value);
}

// Writes the field directly and not through setGold(), so the HUD follows only while it shows the
// own base.
void NetAccount::addGold(int amount) {
  Gold_ = addClamped(Gold_, amount);
  if (MainUICtrl* shown = ownHud()) shown->setUserGold(Gold_);
}

void NetAccount::setName(std::string name) {
  Name_ = std::move(name);
  MainUICtrl* shown = ownHud();
  if (!shown) return;
  shown->setUserName(Name_);
  const NetAccount* own = ownAccount();
  // The name counts as not yet chosen if the own account's is empty or if the new one contains
  // "player" anywhere, so "player123" brings up the hint.
  const bool stillAsGiven = (own && own->getName().empty()) || Name_.find("player") != std::string::npos;
  if (stillAsGiven) showRenameHint(shown);
}

void NetAccount::setLevelIconType(std::string type) {
  // Types are compared as text, so "b" ranks above "a". An equal or empty one changes nothing.
  if (type <= LevelIconType_) return;  // a higher badge is never taken back
  LevelIconType_ = std::move(type);
  if (MainUICtrl* shown = ownHud()) shown->setLevelIconType(LevelIconType_);
}

// Starts at the current level, so experience alone never lowers it, and stops at the first level
// whose successor needs more than xp. If level 2 needs 100 and level 3 needs 250, 120 xp at level
// 1 passes 100 but not 250: the level becomes 2 and MaxXp 250. Experience equal to a threshold
// reaches it. When the loop runs out, level and MaxXp stay as they are.
void NetAccount::setXp(int xp) {
  Xp_ = xp;
  for (int level = std::max(getLevel(), 0); level <= kTopLevelByXp; ++level) {
    const int next = DvConfig::shared()->userXpByLevel(level + 1);
    if (next <= xp) continue;
    // Has to come before setLevel(), which measures the bar against MaxXp.
    setMaxXp(next);
    setLevel(level);
    return;
  }
}

void NetAccount::setLevel(int level) {
  const int old = std::exchange(Level_, level);
  // An old level of 0 means that the account had none yet, so its first level is not celebrated
  // and leaves the magic alone.
  if (level != old && old != 0) {
    if (NetAccount* own = ownAccount()) own->setMagic(getMaxMagic());  // a new level fills the magic up
    if (!ownBaseIsShown()) return;
    AchievementInfo::shareInstance()->setAchievemen(kAchieveLevel, level);
    if (MainUICtrl* shown = ownHud()) showLevelUp(shown, level, call(this, &NetAccount::removeLevel));
    if (level > 1) playSound("userLvUp.mp3");
  }
  if (MainUICtrl* shown = ownHud()) {
    // The bar covers the current level only: with a start of 100, MaxXp 250 and 120 xp, it is 20
    // out of 150. Subtracting as doubles keeps large values from overflowing.
    const int start = DvConfig::shared()->userXpByLevel(level);
    shown->setLevelPercentAndXp(
        level, percent(static_cast<double>(Xp_) - start, static_cast<double>(getMaxXp()) - start, 100), Xp_);
  }
}

void NetAccount::removeLevel() {
  // Asks for the HUD itself and not for ownHud(), so the presentation is also taken down once the
  // own base is no longer shown.
  if (MainUICtrl* shown = MainUICtrl::shareMainUICtrl()) removeLevelUp(shown);
}

void NetAccount::addMapToOwerMap(int id) {
  if (std::find(OwnMapIdsArray_.begin(), OwnMapIdsArray_.end(), id) == OwnMapIdsArray_.end())
    OwnMapIdsArray_.push_back(id);
}

void NetAccount::setValueWithJson(const Json::Value& user, const Json::Value& extra) {
  // Every value goes through its setter, in this order: the caps before the resources, the experience before
  // the level.
  struct Number {
    const char* key;
    void (NetAccount::*set)(int);
  };
  // Applies the pairs in the order listed. A missing member is not skipped but set to 0, so user
  // has to be a complete reply.
  const auto apply = [&](std::initializer_list<Number> numbers) {
    for (const Number& number : numbers) (this->*number.set)(json::intAt(user, number.key));
  };
  apply({{"id", &NetAccount::setGameId}});
  setAkb(json::get(user, "akb"));
  setPId(json::textAt(user, "pId"));
  setName(json::textAt(user, "name"));
  setPic(json::textAt(user, "pic"));
  // setXp() may already work out a level and MaxXp from the game's table; the reply's own values
  // then replace them. "magic" comes after "level" because a level change fills the magic up, and
  // the reply's amount has to win.
  apply({{"xp", &NetAccount::setXp},
         {"maxXp", &NetAccount::setMaxXp},
         {"level", &NetAccount::setLevel},
         {"credit", &NetAccount::setCredit},
         {"gold", &NetAccount::setGold},
         {"maxRa", &NetAccount::setMaxRa},
         {"maxRb", &NetAccount::setMaxRb},
         {"maxRc", &NetAccount::setMaxRc},
         {"ra", &NetAccount::setRa},
         {"rb", &NetAccount::setRb},
         {"rc", &NetAccount::setRc},
         {"protect", &NetAccount::setProtect},
         {"magic", &NetAccount::setMagic},
         {"maxMagic", &NetAccount::setMaxMagic}});
  // Through the setter, listeners would be called while the new population still stands beside the
  // old cap.
  Population_ = json::intAt(user, "population");  // the barracks hear of it with the cap, below
  apply({{"regDate", &NetAccount::setRegDate},
         {"workers", &NetAccount::setWorkers},
         {"lastUsemagic", &NetAccount::setLastUsemagic},
         {"order", &NetAccount::setOrder},
         {"lastUseorder", &NetAccount::setLastUseorder},
         {"loginDay", &NetAccount::setLoginDay},
         {"loginCount", &NetAccount::setLoginCount},
         {"maxOrder", &NetAccount::setMaxOrder},
         {"warpoint", &NetAccount::setWarpoint}});

  readVip(*this, json::get(user, "vip"));
  // Guarded by has(), so a reply without the badge doesn't reach the setter at all.
  if (json::has(user, "lvSymbol")) setLevelIconType(json::textAt(user, "lvSymbol"));
  apply({{"maxPopulation", &NetAccount::setMaxPopulation}});
  DvGM* game = DvGM::shared();
  game->setRepeatCheck(json::boolAt(user, "bRepeatCheck"));
  // A missing "moveflag" reads as false and so switches automatic moving on, except on the stage.
  game->setAutoMove(game->getCurPlace() != kPlaceStage && !json::boolAt(user, "moveflag"));
}
