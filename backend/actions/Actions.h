// What the game server does for each action. A handler changes the account and returns the reply's "d"; the
// tables stand beside the handlers, a file a topic. The servers believe what the client has worked out
// (amounts collected, damage done) and never let a stock fall below 0.
#pragma once

#include <json/json.h>

#include <string>
#include <vector>

#include "backend/Base.h"
#include "backend/Json.h"
#include "backend/World.h"

namespace backend {

struct Call {
  Call(World& world, Json::Value& account, const Json::Value& params);

  World& world;
  const Json::Value& params;
  Json::Value& account;
  Json::Value& info;  // the account's log-in document
  Json::Value& user;  // "u" of it
  Json::Value reply;  // the whole reply; a handler may set "c" or add members
  const int64_t now;

  int64_t number(const char* key) const { return toInt(at(params, key)); }
  std::string text(const char* key) const { return toText(at(params, key)); }
  bool flag(const char* key) const { return toBool(at(params, key)); }
  int64_t alliance() const { return toInt(at(info, "alliance", "id")); }  // 0: none
  const Tables& tables() const { return world.tables; }
  // The building named by "catogory" (or "category"), "name" and "bid"; its record is null when there is
  // none.
  Building building() const;
  std::string category() const;
};

struct Action {
  const char* name;
  Json::Value (*run)(Call&);
};

extern const std::vector<Action> kLoginActions, kBuildingActions, kArmyActions, kHeroActions, kShopActions,
    kOpponentActions, kBattleActions, kStageActions, kHouseholdActions, kAllianceActions, kEventActions,
    kArenaActions, kContestActions, kSocialActions, kTutorialActions;

// The rows of all these tables.
const std::vector<Action>& allActions();

// Runs an action for an account, as if its game had sent it.
void actAs(World& world, Json::Value& account, const std::string& action, const Json::Value& params);

// The factors of the event "upgrades at full speed" as the player's last log-in named them; else 1.
enum Discount { kOnPrice, kOnTime, kOnGold };
int64_t discounted(const Call& call, Discount discount, int64_t amount);
Json::Value discountedPrice(const Call& call, const Json::Value& price);

// Prices in gold, as the game shows them.
int64_t goldForTime(int64_t seconds);
int64_t goldToFinish(const Call& call, int64_t left);  // a building's job: free in its last minutes, by VIP
int64_t goldForResource(const std::string& resource, int64_t amount);

// price: {"ra", "rb", "rc"}. What is missing is paid in gold when fill is set.
void pay(Json::Value& user, const Json::Value& price, bool fill = false);
// Gives back half of the first resource that the price names.
void refund(Json::Value& user, const Json::Value& price);
void payGold(Json::Value& user, int64_t gold);

// Take goods out of the stock, as many as there are; return how many, and of cards the row of what they hold.
// The cards' number and the second of their grant are the call's "num" and "gtime".
int64_t useProps(Call& call, const std::string& category, const std::string& name, int64_t count);
std::pair<const Json::Value&, int64_t> useCards(Call& call, const std::string& category,
                                                const std::string& name);

// Counts what an action means for daily tasks and achievements.
void countProgress(Call& call, const std::string& action, const Json::Value& answer);
void countLoot(Call& call, const std::string& resource, int64_t amount);
void countRaid(Call& call, const Json::Value& battle, Json::Value& defender);

// A gift of the first days can be claimed for a day from its time on.
void beginWelcomeGifts(Call& call);
int64_t welcomeGiftUnlocks(const Call& call, const std::string& day);
bool welcomeGiftWaits(const Call& call, const std::string& day);

// A boosted amount. The game counts these in single precision, and both must round alike.
inline int64_t times(int64_t amount, float factor) {
  return factor == 1 ? amount : static_cast<int64_t>(static_cast<float>(amount) * factor);
}

// What another player, or a replay, sees of a base.
Json::Value visible(const World& world, Json::Value& info);
// The stars and the merit that a battle earns, from the "dPert" and "bf" of its upload.
int64_t starsFor(const Json::Value& upload);
int64_t creditFor(const Json::Value& upload, int64_t most);
// A battle costs an order; the first one spent starts the clock that brings them back.
void spendOrder(Call& call);
// Books the attacker's losses, which every upload names.
void takeLosses(Call& call);
// Pays what an upload against another player adds to the battle's "loot", which the defender loses.
void payLoot(Call& call, Json::Value& battle);
// What the attacker earns at the battle's end. The game reckons it; when it was closed before, this does.
int64_t experienceOf(const Call& call, const Json::Value& battle);
// At a log-in: a battle whose end never arrived counts as far as it was reported.
void closeBattle(Call& call);
void closeStage(Call& call);
void closeMatch(Call& call);
// The arena's or contest's match that an upload, or its end, tells of. It counts for the round of `event` in
// which it began, and so keeps that round open until it has been booked and removed.
Json::Value& followMatch(Call& call, const char* end, const char* event);
bool matchRuns(const Call& call, const char* end, const Json::Value& round);
void trainCommanders(Call& call, int64_t experience);

// Writes the stakes of a battle in the points race into the reply that names the opponent.
void describeRace(Call& call, const Json::Value& opponent, Json::Value& data);

// Who wins a raid for his alliance while the championship runs finds its prize in his mail afterwards.
void enterChampionship(Call& call);
void closeChampionship(Call& call);

// At a log-in: what was won in a period that is over, and would be lost with the next one, comes by mail.
void closeArena(Call& call);
void closeContest(Call& call);
void closeDailyTasks(Call& call);
void closeChestHunt(Call& call);

// Asks an alliance to take the caller in, with the text "msg".
void leaveApplication(Call& call, Json::Value& alliance);
// An alliance as lists and windows show it, with its members.
Json::Value allianceFacts(World& world, int64_t id);

// All accounts, the one with most war points first.
std::vector<const Json::Value*> ranked(const Call& call);

inline Json::Value done() { return Json::objectValue; }
inline Json::Value nothing(Call&) { return done(); }
inline Json::Value flagged(bool value) {
  Json::Value data;
  data["flag"] = value;
  return data;
}

}  // namespace backend
