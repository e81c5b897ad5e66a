// The arena: a ladder of the other players by their levels, in which the caller has a place of his own.
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

// What is bought comes on top of the free fights; ownRecord starts both counts anew with the day.
constexpr int64_t kFightsADay = 5, kBoughtADay = 5, kFightPrice = 20, kRestSeconds = 300, kOpponents = 4;
// The end of a rest costs the same however much is left of it: the game charges what it has told the player.
constexpr int64_t kRestPrice = 1;
// The order must ascend: details starts each box one rank after the last of the box before, and
// boxFor counts the bounds that a rank still meets.
constexpr int64_t kLastRanks[] = {1, 3, 6, 10, 500};  // of the five reward boxes
// kEnd is an action's name and also the mark that followMatch leaves in the match, by which
// matchRuns tells an arena match from another kind.
constexpr char kEnd[] = "fun.endJingjiBattle", kEvent[] = "a229";
// These numbers go to the game as they are. kNothing is 0, which is also how a missing field is
// read.
enum Claim { kNothing, kWaiting, kClaimed };

// The day's reward is earned with the first fight.
int dailyState(const Json::Value& own) {
  // A claimed reward gives kNothing as well, so callers need only compare with kWaiting.
  return toInt(at(own, "fights")) > 0 && !toBool(at(own, "daily")) ? kWaiting : kNothing;
}

// The first box holds 500 merit, the last one 100. At the end of a round there is as much gold beside it.
Json::Value boxFor(int64_t rank, bool final) {
  // One hundred for each bound that the rank does not exceed: rank 1 meets all five (500), rank 7
  // meets 10 and 500 (200). Past 500 none is met, and the maximum with 1 still leaves 100.
  const int64_t worth =
      100 *
      std::max<int64_t>(1, std::ranges::count_if(kLastRanks, [&](int64_t last) { return rank <= last; }));
  Json::Value box;
  box.append(reward("user.credit", worth));
  if (final) box.append(reward("user.gold", worth));
  return box;
}

// The record holds "rank" (0: not signed up), "best", "wins" and "log" of this round; "fights", "bought" and
// "daily" of today; and "final", the result of the last round in which the player fought.
Json::Value& ownRecord(Call& call) {
  constexpr char kTitle[] = "RankingPlaza";
  Json::Value& own = into(call.account, "arena");
  // Nothing rolls over while a match of this round is under way, so a fight begun before the day
  // changes still counts for that day and round. The change is made up at the first call after
  // finish has removed the match.
  if (matchRuns(call, kEnd, own["round"])) return own;
  const Season season(call.world, kEvent);
  const bool newRound = toInt(own["round"]) != season.round(), newDay = toInt(own["day"]) != call.now / kDay;
  const bool fought = !at(own, "log").empty();  // signing up earns nothing
  // Has to come before the clearing below, since it needs the old day's fights and the old rank.
  if ((newRound || newDay) && dailyState(own) == kWaiting)
    mailUnclaimed(call.info, kTitle, boxFor(toInt(own["rank"]), false));
  // The round kept in "final" shows that a result has been taken, so this happens once for a
  // round.
  if ((newRound || !season.runs()) && fought && toInt(at(own, "final", "round")) != toInt(own["round"])) {
    // An older result that was never claimed is mailed now, because the next lines overwrite it.
    if (toInt(at(own, "final", "f")) == kWaiting)
      mailUnclaimed(call.info, kTitle, boxFor(toInt(own["final"]["rank"]), true));
    own["final"]["round"] = own["round"];
    own["final"]["rank"] = own["rank"];
    own["final"]["f"] = kWaiting;
  }
  if (newRound) {
    // "final" is not in this list, so the last round's reward can still be claimed in the new one.
    for (const char* key : {"rank", "best", "wins", "log", "restUntil"}) own.removeMember(key);
    own["round"] = season.round();
  }
  if (newRound || newDay) {
    for (const char* key : {"fights", "bought", "daily"}) own.removeMember(key);
    own["day"] = call.now / kDay;
  }
  return own;
}

// Built anew at each call: the others by falling level, equals in the order of ranked, then the
// caller by his rank. Only his own rank is stored, so taking a place changes no other player's
// record.
std::vector<const Json::Value*> ladder(Call& call) {
  std::vector<const Json::Value*> players = ranked(call);
  std::erase(players, &call.account);
  std::ranges::stable_sort(players, std::greater(),
                           [](const Json::Value* one) { return toInt(at(*one, "info", "u", "level")); });
  // Rank 3 goes to index 2. A rank beyond the end is clamped: with 10 others, rank 25 puts him
  // eleventh. With rank 0 he is left out.
  if (const int64_t rank = toInt(ownRecord(call)["rank"]))
    players.insert(players.begin() + std::clamp<int64_t>(rank - 1, 0, std::ssize(players)), &call.account);
  return players;
}

int64_t restLeft(Call& call) { return std::max<int64_t>(0, toInt(ownRecord(call)["restUntil"]) - call.now); }

int64_t fightsLeft(Call& call) {
  Json::Value& own = ownRecord(call);
  return std::max<int64_t>(0, kFightsADay + toInt(own["bought"]) - toInt(own["fights"]));
}

// The players right above the caller in the ladder; when he stands at its top, those below.
Json::Value opponents(Call& call, int64_t rank) {
  const auto players = ladder(call);
  Json::Value team = Json::arrayValue;
  // Rank 10 gives places 6 to 9. Rank 3 gives 1, 2, 4 and 5, as his own place is passed over and
  // the loop goes on until there are four.
  for (int64_t place = std::max<int64_t>(1, rank - kOpponents);
       place <= std::ssize(players) && team.size() < kOpponents; ++place) {
    if (place == rank) continue;
    const Json::Value& user = at(*players[place - 1], "info", "u");
    Json::Value& row = team.append(Json::objectValue);
    row["id"] = at(*players[place - 1], "id");
    // "no" is the name under which followMatch keeps the place from an upload and placeOf reads
    // it.
    row["no"] = row["pm"] = place;
    row["degree"] = at(user, "level");
    row["vip"] = at(user, "vip", "level");
    row["name"] = at(user, "name");
  }
  return team;
}

Json::Value basic(Call& call) {
  Json::Value& own = ownRecord(call);
  Json::Value data;
  data["myRank"] = toInt(own["rank"]);
  data["myVictory"] = toInt(own["wins"]);
  data["myLaseNum"] = fightsLeft(call);
  data["cooltime"] = restLeft(call);
  // Ten seconds make 0.033, rounded up to 1, and the full 300 make 1: kRestPrice in both cases.
  data["coolgold"] = 1.0 / kRestSeconds;  // a second; the game rounds up
  data["vipinfo"]["vip"] = toInt(at(call.user, "vip", "level"));
  data["vipinfo"]["num"] = kBoughtADay;
  data["vipinfo"]["aready"] = toInt(own["bought"]);
  data["vipinfo"]["needgold"] = kFightPrice;
  data["team"] = opponents(call, toInt(own["rank"]));
  return data;
}

Json::Value chart(Call& call) {
  Json::Value rows = Json::arrayValue;
  for (const Json::Value* player : ladder(call)) {
    const Json::Value& user = at(*player, "info", "u");
    Json::Value& row = rows.append(Json::objectValue);
    // The row is already appended, so the size is its place, counted from 1.
    row["pm"] = rows.size();
    row["pic"] = at(*player, "info", "alliance", "pic");
    row["army"] = at(*player, "info", "alliance", "name");
    row["vip"] = at(user, "vip", "level");
    row["level"] = at(user, "level");
    row["fignt"] = 100 * toInt(at(user, "level"));
    row["name"] = at(user, "name");
  }
  return rows;
}

Json::Value details(Call& call) {
  Json::Value& own = ownRecord(call);
  const Season season(call.world, kEvent);
  Json::Value data;
  season.writeDates(data);
  // 2: no round runs; 1: signed up; 0: not signed up yet.
  data["f"] = !season.runs() ? 2 : toInt(own["rank"]) ? 1 : 0;
  data["basic"] = basic(call);
  data["charts"] = chart(call);
  data["report"] = own["log"].isArray() ? own["log"] : Json::arrayValue;
  data["reward"]["h1"]["f"] = dailyState(own);
  data["reward"]["h1"]["rank"] = toInt(own["rank"]);
  for (const char* key : {"f", "rank"}) data["reward"]["h2"][key] = toInt(at(own, "final", key));
  // The loop gives "1", "2-3", "4-6", "7-10" and "11-500".
  int64_t first = 1;
  for (const int64_t last : kLastRanks) {
    const std::string ranks =
        first == last ? std::to_string(last) : std::to_string(first) + "-" + std::to_string(last);
    data["encourage"]["r"].append(Json::objectValue)["lpm"] = ranks;
    first = last + 1;
  }
  return data;
}

bool roundRuns(const Call& call) { return Season(call.world, kEvent).runs(); }

Json::Value signUp(Call& call) {
  Json::Value& own = ownRecord(call);
  Json::Value data;
  data["flag"] = !roundRuns(call) ? 2 : headquartersLevel(call.info) >= 4 ? 1 : 0;
  if (data["flag"] == 1 && !toInt(own["rank"])) {
    // With rank 0 the ladder holds only the others, so 9 of them make him tenth. Signing up again
    // does not get here and keeps the rank.
    const int64_t last = std::ssize(ladder(call)) + 1;
    own["best"] = own["rank"] = last;
  }
  data["basic"] = basic(call);
  return data;
}

Json::Value buyFights(Call& call) {
  Json::Value& own = ownRecord(call);
  const int64_t count = call.number("num");
  // Tested before anything is booked. With 3 bought today, 2 is the most that passes.
  if (!roundRuns(call) || count < 1 || count > kBoughtADay - toInt(own["bought"])) return flagged(false);
  addNumber(own["bought"], count);
  payGold(call.user, kFightPrice * count);
  Json::Value data = flagged(true);
  data["myLaseNum"] = fightsLeft(call);
  data["aready"] = own["bought"];
  return data;
}

Json::Value buyRest(Call& call) {
  if (!roundRuns(call)) return flagged(false);
  // The reference stays valid through restLeft: this call of ownRecord has done any rollover, so
  // the next one removes nothing.
  Json::Value& end = ownRecord(call)["restUntil"];
  // A rest that is over by now costs nothing, and the request still succeeds.
  if (restLeft(call) > 0) payGold(call.user, kRestPrice);
  end = 0;
  Json::Value data = flagged(true);
  data["cooltime"] = 0;
  return data;
}

Json::Value claim(Call& call) {
  Json::Value& own = ownRecord(call);
  const bool final = call.number("tid") == 2;
  // A reward already claimed is no longer kWaiting, so a second request gets nothing.
  if ((final ? toInt(at(own, "final", "f")) : dailyState(own)) != kWaiting) return flagged(false);
  (final ? own["final"]["f"] : own["daily"]) = kClaimed;
  Json::Value data = flagged(true);
  data["tid"] = call.number("tid");
  // The daily box goes by the rank at the time of the claim, the final one by the rank kept from
  // the end of its round.
  data["r"] = boxFor(toInt(final ? own["final"]["rank"] : own["rank"]), final);
  giveAll(call.world, call.info, data["r"]);
  return data;
}

void logFight(Call& call, const Json::Value& match, bool won, int64_t rise) {
  Json::Value& own = ownRecord(call);
  Json::Value entry;
  entry["note"] = 1;
  entry["success"] = won ? 1 : 0;
  entry["pm"] = entry["rank"] = own["rank"];
  entry["rise"] = rise;
  entry["time"] = call.now;
  if (const Json::Value* other = call.world.accountById(toInt(at(match, "target"))))
    entry["name"] = at(*other, "info", "u", "name");
  if (!own["log"].isArray()) own["log"] = Json::arrayValue;
  // The newest fight stands first. A log with an entry is also how ownRecord knows that he fought.
  own["log"].insert(0, entry);
}

// An upload names it; when all were lost, the ladder does.
int64_t placeOf(Call& call, const Json::Value& match) {
  if (match.isMember("no")) return toInt(match["no"]);
  const auto players = ladder(call);
  // An opponent who is not in the ladder gives 0, which finish takes as no place to win.
  const auto other = std::ranges::find(players, call.world.accountById(toInt(at(match, "target"))));
  return other == players.end() ? 0 : other - players.begin() + 1;
}

// The winner takes his opponent's place.
Json::Value finish(Call& call) {
  // A copy, because the match is removed below. This must come before ownRecord, which does not
  // roll over while the match is there.
  const Json::Value match = followMatch(call, kEnd, kEvent);
  Json::Value& own = ownRecord(call);
  const bool won = starsFor(match) == 3;
  const int64_t before = toInt(own["rank"]), challenged = placeOf(call, match);
  // From place 5, beating 3 gives 3, while beating 7 leaves 5.
  const int64_t rank = won && challenged >= 1 ? std::min(before, challenged) : before;
  own["rank"] = rank;
  own["best"] = std::min(rank, toInt(own["best"]));
  own["restUntil"] = call.now + kRestSeconds;
  addNumber(own["fights"], 1);
  addNumber(own["wins"], won);
  logFight(call, match, won, before - rank);
  Json::Value data;
  data["res"]["rb"] = won ? 2000 : 200;
  data["res"]["rc"] = won ? 20 : 0;
  data["credit"] = won ? 30 : 5;
  data["rank"] = rank;
  data["hrank"] = own["best"];
  for (const char* resource : {"rb", "rc"}) addResource(call.user, resource, toInt(data["res"][resource]));
  addNumber(call.user["credit"], toInt(data["credit"]));
  // From here closeMatch finds nothing to book again, and ownRecord may roll over.
  call.account.removeMember("match");
  return data;
}

}  // namespace

// Called for the side effects: a change of day or round mails unclaimed rewards and keeps the
// final result.
void closeArena(Call& call) { ownRecord(call); }

// closeMatch also reaches the entry under kEnd, by the name stored in the match.
const std::vector<Action> kArenaActions = {
    {"active.getA229Details", details}, {"active.sportSignUp", signUp},  {"active.getSportsNum", buyFights},
    {"active.getSpeed", buyRest},       {"active.getA229Reward", claim}, {kEnd, finish},
};

}  // namespace backend
