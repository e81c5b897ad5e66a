// Battles between players. The attacker's game reports piece by piece; losses and loot are booked at once,
// the rest at the end. The account's "battle" holds what is needed for that.
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/Layouts.h"
#include "backend/Records.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"
#include "backend/actions/Alliance.h"

namespace backend {

namespace {

// The replays of the whole world share one limit, while each list of reports in an account has its
// own.
constexpr size_t kReplays = 20, kReports = 20;  // the last ones are kept
constexpr size_t kMostTombs = 40, kAttackersShown = 3;
constexpr int64_t kMostChests = 6;

// JsonCpp keeps members sorted by key as text, so the front is the smallest battle id. That is the
// oldest as long as ids grow and have equally many digits.
void keepLast(Json::Value& byId, size_t count) {
  while (byId.size() > count) byId.removeMember(byId.getMemberNames().front());
}

// Uploads bring only what is new: lists grow, single values are replaced.
void merge(Json::Value& whole, const Json::Value& news) {
  // A part that was not sent leaves the old value alone; otherwise the assignment at the end would
  // wipe it.
  if (news.isNull()) return;
  if (news.isObject()) {
    // A text or a number cannot take members, so it gives way to an object.
    if (!whole.isObject()) whole = Json::objectValue;
    for (const std::string& key : news.getMemberNames()) merge(whole[key], news[key]);
  } else if (news.isArray() && whole.isArray()) {
    // [1, 2] and the news [3] make [1, 2, 3], while 0.4 followed by 0.7 is 0.7. The first list to
    // arrive is taken as it is.
    for (const Json::Value& entry : news) whole.append(entry);
  } else {
    whole = news;
  }
}

// A record begins with the base as the attacker found it.
void record(Call& call, Json::Value& defender) {
  const Json::Value& news = at(call.params, "replay");
  if (!news.isObject()) return;
  Json::Value& replays = into(call.world.data, "replays");
  Json::Value& replay = into(replays, call.text("battleId"));
  // Taken only when the replay is new. For this reason upload calls record before rob and wearDown
  // change the base.
  if (replay.empty()) replay = visible(call.world, defender);
  merge(replay["replay"], news);
  keepLast(replays, kReplays);
}

// The heroes that fought keep the share of their life that they have left, and heal from now on. The game
// reports it with boosts and commanders.
void woundHeroes(const Call& call, Json::Value& info, const Json::Value& heroes) {
  for (const char* roster : kRosters) {
    const Json::Value& report = at(heroes, roster);
    const std::string id = toText(at(info, "hero", "d", roster, "at", "id"));
    if (!report.isObject() || !at(info, "hero", "d", roster, "data", id).isObject()) continue;
    // Clears the time for the whole roster, so that only the hero reported here has one
    // afterwards.
    for (Json::Value& other : into(info, "hero", "d", roster, "data")) other["life"]["t"] = 0;
    Json::Value& life = into(info, "hero", "d", roster, "data", id, "life");
    // Only the share comes from the report, and it is applied to the life that heroLife gives:
    // 2000 with half left is stored as 1000.
    const int64_t whole = heroLife(call.tables(), roster, info["hero"]["d"][roster]["data"][id]);
    life["v"] = static_cast<double>(whole) * std::clamp(lifeLeft(report), 0.0, 1.0);
    life["t"] = call.now;
  }
}

// The beginning costs an order and the shield, and uses a revenge up.
void open(Call& call, int64_t target) {
  // A battle whose end never arrived is booked now, before the new one takes its place in the
  // account.
  closeBattle(call);
  call.account["battle"]["battleId"] = call.number("battleId");
  spendOrder(call);
  call.user["protect"] = 0;
  call.account["battle"]["target"] = target;
  // "fcId" names the report of the attack that is avenged; without it this is an ordinary attack.
  // Setting "fc" to 0 takes back the 1 that closeBattle wrote there.
  if (call.number("fcId")) addNumber(into(call.account, "revenges")[std::to_string(target)], 1);
  if (at(call.account, "reports", "df", call.text("fcId")).isObject())
    call.account["reports"]["df"][call.text("fcId")]["fc"] = 0;
}

// The game names in its log what the whole battle has brought, with the attacker's boost: that is more than
// the uploads add up to, also when one of them was lost.
int64_t total(int64_t added, const Json::Value& named) { return std::max(added, toInt(named)); }

// The factor of the event, for a battle whose upload has its mark.
float eventFactor(const Call& call, const char* factor, const Json::Value& mark) {
  // A missing factor, or one below 1, counts as 1, so the event never makes a result smaller.
  return toInt(mark) ? std::max(1.0f, static_cast<float>(toReal(at(call.info, "pvpActive", factor, "fix"))))
                     : 1;
}

void gain(Call& call, const std::string& resource, int64_t amount) {
  amount = std::max<int64_t>(0, amount);
  addNumber(into(call.account, "battle", "loot")[resource], amount);
  countLoot(call, resource, amount);
}

void rob(Call& call, Json::Value& defender) {
  for (const char* resource : kResources) {
    const int64_t stored = toInt(at(call.params, "res", resource));
    // These amounts belong to this upload alone, so they are subtracted here and added up in the
    // battle's "loot".
    lower(defender["u"][resource], stored);
    gain(call, resource, stored);
    gain(call, resource, toInt(at(call.params, "resa", resource)));
  }
  for (const Building& building : buildings(defender)) {
    if (building.category == "bastion")
      for (const char* resource : kResources)
        lower((*building.record)[resource], toInt(at(call.params, "resa", resource)));
    const int64_t taken = toInt(at(call.params, "resp", building.battleKey()));
    if (taken < 1 || building.category != "producer") continue;
    // The output depends on the time, so it is read for this moment, reduced, and set again for
    // the same moment.
    setOutput(call.tables(), building, output(call.tables(), building, call.now) - taken, call.now);
    gain(call, building.name, taken);
  }
  // Pays what this upload has added; the sums kept in the battle prevent paying the earlier part
  // twice.
  payLoot(call, call.account["battle"]);
}

// Books spent ammunition, fallen defenders and tombstones.
void wearDown(const Call& call, Json::Value& defender) {
  for (const Building& building : buildings(defender)) {
    // The upload names what is left, not what was spent, so it replaces the value. A building that
    // is not named keeps its ammunition.
    const Json::Value& left = at(call.params, "ammof", building.battleKey(), "num");
    if (!left.isNull() && at(*building.record, "d2").isObject())
      (*building.record)["d2"]["am"] = std::max<int64_t>(0, toInt(left));
  }
  woundHeroes(call, defender, at(call.params, "herof"));
  // The keys are gathered beforehand, because the loop removes members.
  for (const std::string& kind : keysOf(at(defender, "alliance", "s"))) {
    Json::Value& levels = defender["alliance"]["s"][kind];
    for (const std::string& level : keysOf(levels)) {
      lower(levels[level], toInt(at(call.params, "fbastion", kind, level)));
      if (!toInt(levels[level])) levels.removeMember(level);
    }
    if (levels.empty()) defender["alliance"]["s"].removeMember(kind);
  }
  for (const Json::Value& tomb : at(call.params, "tomb")) {  // every other entry is empty
    if (tomb.isObject() && defender["tomb"].size() < kMostTombs) defender["tomb"].append(tomb);
  }
}

Json::Value& running(Call& call, int64_t target) {
  Json::Value& battle = call.account["battle"];
  if (battle.isNull() || toInt(battle["battleId"]) != call.number("battleId")) open(call, target);
  // Looked up again, since open removes the old battle and the reference above does not outlive
  // it.
  return call.account["battle"];
}

// Each upload tells how the battle stands, and the end once more.
void follow(const Call& call, Json::Value& battle) {
  // A field that is not sent keeps its last value, and closeBattle works with these when no upload
  // is at hand any more.
  for (const char* key : {"dPert", "bf", "rank", "ranklost", "fcId", "pvpSt"})
    if (call.params.isMember(key)) battle[key] = call.params[key];
  merge(battle["log"], at(call.params, "log"));
}

Json::Value upload(Call& call) {
  // Stands before the test of the target, so the attacker's losses are booked even when the
  // opponent has no account here.
  takeLosses(call);
  Json::Value* target = call.world.accountById(call.number("target"));
  if (!target || target == &call.account) return done();
  Json::Value& battle = running(call, call.number("target"));
  follow(call, battle);
  // Only gathered here; damageBase and takeChests apply it when the battle is closed.
  merge(battle["build"], at(call.params, "build"));
  addNumber(battle["commanderXp"], call.number("addXP"));

  Json::Value& defender = (*target)["info"];
  record(call, defender);
  rob(call, defender);
  wearDown(call, defender);
  return done();
}

void payCredit(Call& call, const Json::Value& battle, const Json::Value& defender) {
  const int64_t ahead = toInt(at(defender, "u", "level")) - toInt(call.user["level"]);
  // Equal levels give 60 at most, a defender 4 levels higher 80, one 6 levels lower 30; greater
  // distances change nothing more.
  const int64_t credit = creditFor(battle, std::clamp<int64_t>(60 + 5 * ahead, 30, 80));
  // A battle that earns no credit brings none of the bonuses below either.
  if (credit <= 0) return;
  addNumber(call.user["credit"],
            credit + toInt(at(vipRow(call.tables(), call.user), "expirecredit")) +
                static_cast<int64_t>(technology(call.tables(), call.info, kBattleCredit)));
}

// Returns the change, which stops at 0 points.
int64_t addWarPoints(Json::Value& user, int64_t points) {
  // With 20 points, a loss of 30 becomes -20, and this is the figure that the defender's notice
  // and report show.
  const int64_t change = std::max(points, -toInt(user["warpoint"]));
  addNumber(user["warpoint"], change);
  return change;
}

int64_t pointsWon(const Call& call, const Json::Value& battle) {
  const int64_t points = toInt(at(battle, "rank"));
  // A loss is passed on as it is, without the log's figure or the event's factor.
  if (points < 1) return points;
  // 10 points in the uploads, 12 in the log and a factor of 1.5 make 18.
  return times(total(points, at(battle, "log", "params", "ranklost")),
               eventFactor(call, "p2", at(battle, "pvpSt")));
}

void rewardCommanders(Call& call, const Json::Value& battle) {
  Json::Value& limit = into(call.info, "pvpActive", "expLimit");
  // A battle without experience does not use up the limit. Without a limit in the record, 0 >= 0
  // ends it here as well.
  if (toInt(at(battle, "commanderXp")) < 1 || toInt(limit["c"]) >= toInt(limit["m"])) return;
  addNumber(limit["c"], 1);
  trainCommanders(call, toInt(at(battle, "commanderXp")));
}

void damageBase(Call& call, const Json::Value& battle, Json::Value& defender) {
  for (const Building& building : buildings(defender)) {
    const Json::Value& hit = at(battle, "build", building.battleKey());
    if (hit.isObject()) damage(call.world, defender, building, lifeLeft(hit));
  }
}

// First those that the uploads name as broken; others when one of them was lost.
void takeChests(Call& call, const Json::Value& battle, Json::Value& defender) {
  int64_t chests = std::min(toInt(at(battle, "log", "params", "boxnum")), kMostChests);
  // If the log says 3 and the uploads show 2 boxes without life, the first pass takes those two
  // and the second one other.
  for (const bool named : {true, false}) {
    for (const Building& building : buildings(defender)) {
      const Json::Value& hit = at(battle, "build", building.battleKey());
      if (building.category != "box" || chests < 1 || (hit.isObject() && lifeLeft(hit) <= 0) != named)
        continue;
      --chests;
      removeBuilding(defender, building);
      // The box has left the defender's base in any case, but it counts as gathered only when the
      // attacker's base could take it.
      if (placeChest(call.tables(), call.info)) addNumber(into(call.account, "chests")["gathered"], 1);
    }
  }
}

Json::Value& report(const Call& call, const Json::Value& battle, Json::Value& account, const char* list,
                    const Json::Value& opponent, const Json::Value& loot) {
  Json::Value& reports = into(account, "reports", list);
  // One less than the limit makes room for the entry added next.
  keepLast(reports, kReports - 1);
  Json::Value& entry = into(reports, toText(at(battle, "battleId")));
  entry["target"] = at(opponent, "id");
  entry["m"] = at(opponent, "info", "u", "name");
  entry["t"] = call.now;
  for (const char* resource : kResources) entry["l"][resource] = toInt(at(loot, resource));
  entry["d"] = at(battle, "log");
  entry["fc"] = 0;
  return entry;
}

// Leaves what the defender is shown at his next log-in.
void leaveNotice(const Call& call, const Json::Value& battle, Json::Value& defender, int64_t points) {
  Json::Value& attacks = into(defender, "m", "attackLog");
  keepLast(into(attacks, "d"), kAttackersShown - 1);
  Json::Value& attack = into(attacks, "d", toText(at(battle, "battleId")));
  attack["m"] = call.user["name"];
  attack["lv"] = call.user["level"];
  attack["t"] = call.now;
  // This sum keeps counting attacks that have been dropped from "d".
  addNumber(attacks["r"], points);
}

// The last upload may have been lost, or the only one.
Json::Value finish(Call& call) {
  const int64_t target = call.number("fid");
  // A report under this id means that the battle is closed already, for instance by the start of
  // another. Opening it again would cost a second order.
  const bool booked = at(call.account, "reports", "dm", call.text("battleId")).isObject();
  if (call.world.accountById(target) && target != toInt(call.account["id"]) && !booked) running(call, target);
  if (!at(call.account, "battle").isObject()) return done();
  follow(call, call.account["battle"]);
  // The final log may name more than the uploads brought. The difference must be paid before
  // closeBattle, which puts the loot into the reports.
  if (call.params.isMember("log")) payLoot(call, call.account["battle"]);
  closeBattle(call);
  return done();
}

// Arena and contest leave the defender's base as it is. `end` is the action that books the match.
Json::Value uploadMatch(Call& call, const char* end, const char* event) {
  followMatch(call, end, event);
  takeLosses(call);
  for (const char* resource : kResources)
    addResource(call.user, resource, std::max<int64_t>(0, toInt(at(call.params, "res", resource))));
  // The opponent is needed for the replay only; without an account for him the match is booked all
  // the same.
  if (Json::Value* target = call.world.accountById(call.number("target"))) record(call, (*target)["info"]);
  return done();
}

}  // namespace

int64_t starsFor(const Json::Value& upload) {
  const double destroyed = toReal(at(upload, "dPert"));
  // Each condition is worth one star: 0.6 destroyed gives one, 0.6 with "bf" two, and 1 with "bf"
  // three.
  return (destroyed >= 0.5) + (destroyed >= 1) + toBool(at(upload, "bf"));
}

// Fallen headquarters count as half a base more.
int64_t creditFor(const Json::Value& upload, int64_t most) {
  const double success =
      std::clamp(toReal(at(upload, "dPert")), 0.0, 1.0) + (toBool(at(upload, "bf")) ? 0.5 : 0);
  // With 60 as the most, a success of 0.5 gives 12, 1.0 gives 36 and 1.5 the full 60.
  return success < 0.5 ? 0 : static_cast<int64_t>(static_cast<double>(most) * ((success - 0.5) * 0.8 + 0.2));
}

void spendOrder(Call& call) {
  // Tested before the order is taken, so the time is set when the stock is full and further orders
  // leave it alone.
  if (toInt(call.user["order"]) >= toInt(call.user["maxOrder"])) call.user["lastUseorder"] = call.now;
  lower(call.user["order"], 1);
}

// All troops and missiles that were dropped are gone.
void takeLosses(Call& call) {
  for (const std::string& key : keysOf(call.info["s"]))
    lower(into(call.info, "s", key)["_c"], toInt(at(call.params, "soilder", key, "num")));
  for (const std::string& key : keysOf(at(call.info, "missile", "d")))
    lower(into(call.info, "missile", "d", key)["n"], toInt(at(call.params, "missile", key, "num")));
  woundHeroes(call, call.info, at(call.params, "hero"));
  // The alliance's troops go as a whole, not by number.
  if (call.flag("bastion")) call.info["alliance"]["s"] = Json::objectValue;
}

void payLoot(Call& call, Json::Value& battle) {
  for (const std::string resource : kResources) {
    const float event = resource == "rc" ? 1 : eventFactor(call, "p1", at(call.params, "firstPvp"));
    const int64_t won = total(toInt(at(battle, "loot", resource)), at(call.params, "log", "res", resource));
    const int64_t whole = times(won, event);
    const int64_t before = toInt(call.user[resource]);
    // Works with totals, so it can run after every upload and at the end: if 100 are paid and the
    // total is now 160, 60 are added.
    addResource(call.user, resource, whole - toInt(at(battle, "paid", resource)));
    into(battle, "paid")[resource] = whole;
    Json::Value& kept = into(battle, "kept")[resource];
    // Measured on the player's stock, because it may grow by less than the amount paid.
    addNumber(kept, toInt(call.user[resource]) - before);
    // The log has the event's factor beside the loot.
    into(battle, "named")[resource] = toInt(kept) == whole ? won : times(toInt(kept), 1 / event);
  }
}

int64_t experienceOf(const Call& call, const Json::Value& battle) {
  constexpr double kForEach = 0.005;
  // A figure sent by the game is preferred, cut at 0; the estimate below serves when there is
  // none.
  if (!at(call.params, "xp").isNull()) return std::max<int64_t>(0, call.number("xp"));
  // The smaller of both figures leaves out the event's bonus and what was not kept: a loot of
  // 10000 with 8000 kept gives 40.
  int64_t stored = 0;
  for (const char* resource : {"ra", "rb"})
    stored += std::min(toInt(at(battle, "loot", resource)), toInt(at(battle, "kept", resource)));
  return static_cast<int64_t>(kForEach * static_cast<double>(stored));
}

void closeBattle(Call& call) {
  Json::Value battle;
  // Taken out of the account first, so that the same battle cannot be booked twice.
  if (!call.account.removeMember("battle", &battle)) return;
  Json::Value* target = call.world.accountById(toInt(at(battle, "target")));
  if (!target) return;
  Json::Value& defender = (*target)["info"];
  payCredit(call, battle, defender);
  rewardCommanders(call, battle);
  countRaid(call, battle, defender);
  if (starsFor(battle) > 0) enterChampionship(call);
  addWarPoints(call.user, pointsWon(call, battle));
  // The defender's change comes from "ranklost", the attacker's from "rank".
  const int64_t change = addWarPoints(defender["u"], toInt(at(battle, "ranklost")));
  leaveNotice(call, battle, defender, change);
  damageBase(call, battle, defender);
  takeChests(call, battle, defender);
  // A single star makes it the attacker's victory; without one the defence has won.
  addNumber(starsFor(battle) > 0 ? call.account["attacksWon"] : (*target)["defencesWon"], 1);
  report(call, battle, call.account, "dm", *target, at(battle, "named"));
  Json::Value& defence = report(call, battle, *target, "df", call.account, at(battle, "loot"));
  // 1 leaves the defender a revenge, but an attack that was itself a revenge gives no further one.
  defence["fc"] = toInt(at(battle, "fcId")) ? 0 : 1;
  // The entry has its own copy of the log, so the attacker's report keeps its figures.
  defence["d"]["rank"] = change;
  defence["d"]["pvpActive"]["p2"] = 1;  // the event is the attacker's
  // Last, because the merit goes by the level at which he fought.
  addExperience(call.tables(), call.user, experienceOf(call, battle));
}

Json::Value& followMatch(Call& call, const char* end, const char* event) {
  Json::Value& match = into(call.account, "match");
  const int64_t id = call.number("battleId");
  // An upload without an id belongs to the match at hand.
  if (match.empty() || (id && id != toInt(match["battleId"]))) {
    const Season season(call.world, event);
    match = Json::objectValue;
    // Fixed at the start, so that a match ending after its round can still be booked in it. With
    // 0, matchRuns is false.
    match["round"] = season.runs() ? season.round() : 0;
  }
  match["end"] = end;
  // Where both are sent, "target" replaces "fid" in the loop below.
  if (call.params.isMember("fid")) match["target"] = call.params["fid"];
  // The match uses the names of the uploads, so closeMatch can hand it over as the parameters of
  // the end action.
  for (const char* key : {"target", "battleId", "no", "dPert", "bf", "vs"})
    if (call.params.isMember(key)) match[key] = call.params[key];
  return match;
}

bool matchRuns(const Call& call, const char* end, const Json::Value& round) {
  const Json::Value& match = at(call.account, "match");
  return toText(at(match, "end")) == end && toInt(at(match, "round")) > 0 &&
         toInt(match["round"]) == toInt(round);
}

void closeMatch(Call& call) {
  // A copy, because the action that ends the match may remove it from the account, as the arena's
  // does.
  const Json::Value match = at(call.account, "match");
  if (at(match, "end").isString()) actAs(call.world, call.account, toText(match["end"]), match);
}

// The names given for the arena must equal kEnd and kEvent in Arena.cpp: matchRuns compares the
// first, and the round is taken from the second.
const std::vector<Action> kBattleActions = {
    {"user.addBattle", upload},
    {"user.endBattle", finish},
    {"fun.addJingjiBattle", [](Call& call) { return uploadMatch(call, "fun.endJingjiBattle", "a229"); }},
    {"fun.addRankingBattle", [](Call& call) { return uploadMatch(call, "fun.endRankingBattle", "contest"); }},
};

}  // namespace backend
