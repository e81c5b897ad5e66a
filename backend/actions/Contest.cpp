// The individual contest: a points race, then three duels with one opponent, and a reward in the next round.
// The others' points follow from their bases, and in the bracket the first of each pair wins.
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

// The two duel offsets are seconds counted from the start of the season's "duels" phase.
// kRoundLasts is the length of one bracket round.
constexpr int64_t kFirstScore = 1000, kDuels = 3, kDuelsBeginAfter = 60, kDuelsEndAfter = 900,
                  kRoundLasts = 300;
// The opponent's duels are fixed, one entry for each of kDuels. They add up to 4 stars, so the
// player needs at least 5 to win.
constexpr int64_t kRivalStars[kDuels] = {1, 2, 1}, kRivalSeconds = 150;
constexpr int kUndecided = -1;
// kEnd is both the name under which finish is registered and the key by which matchRuns and
// followMatch are asked about the battle.
constexpr char kEnd[] = "fun.endRankingBattle", kEvent[] = "contest";

// What a battle pays in metal and oil, and in merit. In the race this is paid for each point of the player's
// score, in a duel once.
struct Stakes {
  int64_t won, lost;
  double creditWon, creditLost;
};
constexpr Stakes kRaceStakes{.won = 2, .lost = 0, .creditWon = 1.0 / 64, .creditLost = 1.0 / 512};
constexpr Stakes kDuelStakes{.won = 8000, .lost = 1000, .creditWon = 50, .creditLost = 10};

// The game is sent the same figures that payStakes uses, so what it shows and what is paid stay in
// step.
Json::Value toJson(const Stakes& stakes) {
  Json::Value data;
  data["rs"] = stakes.won;
  data["rf"] = stakes.lost;
  data["cs"] = stakes.creditWon;
  data["cf"] = stakes.creditLost;
  return data;
}

// The caller is recognised by address, so a copy of the account would be scored like a stranger.
// Others get 970 plus 6 for each headquarters level: level 5 gives 1000.
int64_t scoreOf(const Call& call, const Json::Value& account) {
  if (&account == &call.account) return toInt(at(account, "contest", "score"));
  return kFirstScore - 30 + 6 * headquartersLevel(at(account, "info"));
}

// The players who have points, the best first.
std::vector<const Json::Value*> standing(const Call& call) {
  std::vector<const Json::Value*> players = ranked(call);
  // In practice this drops only the caller before the first race of a round, as the formula for
  // others starts at 970. The sort is stable, so equal scores keep the order of ranked().
  std::erase_if(players, [&](const Json::Value* one) { return scoreOf(call, *one) == 0; });
  std::ranges::stable_sort(players, std::greater(),
                           [&](const Json::Value* one) { return scoreOf(call, *one); });
  return players;
}

// Ranks count from 1. The result 0 means that the caller has no points, and ownRecord then stores
// no prize.
int64_t ownRank(const Call& call) {
  const auto players = standing(call);
  const auto own = std::ranges::find(players, &call.account);
  return own == players.end() ? 0 : own - players.begin() + 1;
}

// Rank 0 would also fall under "<= 8" and get 300 gold, so callers must sort it out first:
// ownRecord mails only ranks above 0, and claimPrize pays only at flag 0.
Json::Value prizeFor(int64_t rank) {
  const int64_t gold = rank == 1 ? 1000 : rank == 2 ? 600 : rank <= 8 ? 300 : 100;
  Json::Value goods;
  goods.append(reward("user.gold", gold));
  goods.append(reward("user.credit", 2 * gold));
  return goods;
}

// The record holds "score", "success", "fail", "log" and "duels" of this round. The last round's result waits
// in the account's "prize".
Json::Value& ownRecord(Call& call) {
  Json::Value& own = into(call.account, "contest");
  const int64_t round = Season(call.world, kEvent).round();
  // A record of an earlier round is also kept while matchRuns reports a battle for it, so that the
  // battle can still be booked there.
  if (toInt(own["round"]) == round || matchRuns(call, kEnd, own["round"])) return own;
  // The rank must be taken before the record is cleared below, because scoreOf reads the score
  // from it.
  if (const int64_t rank = ownRank(call)) {
    Json::Value& prize = into(call.account, "prize");
    // There is room for one result only, so an unclaimed older prize is mailed before it is
    // overwritten. Without a rank this time, the older prize simply stays.
    if (toInt(prize["rank"]) > 0 && !toBool(prize["claimed"]))
      mailUnclaimed(call.info, "hallOfFame", prizeFor(toInt(prize["rank"])));
    prize = Json::objectValue;
    prize["rank"] = rank;
  }
  own = Json::objectValue;
  own["round"] = round;
  return own;
}

void writeDivision(Json::Value& area, int division) {
  area.append(division == 1 ? 4 : 8);
  area.append(division == 1 ? 7 : kTopHeadquarters);
}

// The border at level 8 has to agree with the ranges in writeDivision, 4 to 7 and 8 upwards.
int ownDivision(const Call& call) { return headquartersLevel(call.info) < 8 ? 1 : 2; }

Json::Value race(Call& call) {
  // This comes first because it may start a new round, and the ranking below reads the score that
  // it resets.
  Json::Value& own = ownRecord(call);
  const Season season(call.world, kEvent);
  Json::Value data;
  data["st"] = season.begins("race");
  data["et"] = season.begins("settlement");
  data["vsst"] = season.begins("duels");
  writeDivision(data["area"], ownDivision(call));
  data["m"]["rank"] = ownRank(call);
  for (const char* key : {"score", "success", "fail"}) data["m"][key] = toInt(own[key]);
  data["battlelog"] = into(own, "log");
  for (const Json::Value* player : standing(call)) {
    const Json::Value& user = at(*player, "info", "u");
    Json::Value& row = data["o"][std::to_string(data["o"].size() + 1)];
    row["id"] = at(*player, "id");
    row["v"] = scoreOf(call, *player);
    row["l"] = at(user, "level");
    row["n"] = at(user, "name");
    row["viplv"] = at(user, "vip", "level");
  }
  return data;
}

// --- Duels

const Json::Value& rival(const Call& call) {
  // The opponent is not stored but worked out anew on each call: the last in the standing, or the
  // first if the caller is last.
  const auto players = standing(call);
  return *(players.back() == &call.account ? players.front() : players.back());
}

Json::Value side(const Json::Value& account, const Json::Value& duels) {
  Json::Value row;
  row["id"] = at(account, "id");
  row["name"] = at(account, "info", "u", "name");
  row["level"] = at(account, "info", "u", "level");
  row["blevel"] = headquartersLevel(at(account, "info"));
  row["info"] = duels;
  row["total"]["num"] = duels.size();
  for (const char* key : {"star", "t"})
    for (const Json::Value& duel : duels) addNumber(row["total"][key], toInt(at(duel, key)));
  return row;
}

Json::Value duels(Call& call) {
  const Json::Value& own = into(ownRecord(call), "duels");
  const Season season(call.world, kEvent);
  const int64_t begin = season.begins("duels") + kDuelsBeginAfter,
                end = season.begins("duels") + kDuelsEndAfter;
  // Three duels fought or the time run out settles the matter, whichever comes first.
  const bool decided = own.size() >= kDuels || call.now > end;
  Json::Value theirs = Json::objectValue, data;
  // Until then the opponent shows only as many duels as the player has fought. Afterwards all
  // three count, even if the player fought fewer.
  for (int64_t i = 0; i < (decided ? kDuels : own.size()); ++i) {
    theirs[std::to_string(i + 1)]["star"] = kRivalStars[i];
    theirs[std::to_string(i + 1)]["t"] = kRivalSeconds;
  }
  data["vsst"] = season.begins("duels");
  data["vset"] = season.begins("off");
  data["nextst"] = begin;
  data["nextet"] = end;
  data["vsphase"] = "32 > 16";
  data["vsds"]["m"] = side(call.account, own);
  data["vsds"]["f"] = side(rival(call), theirs);
  // A tie in stars is no win, and the times do not break it.
  const bool leads = toInt(data["vsds"]["m"]["total"]["star"]) > toInt(data["vsds"]["f"]["total"]["star"]);
  data["flag"] = decided ? 2 : call.now >= begin ? 1 : 0;
  // Both branches become int, so the game receives 1, 0 or -1.
  data["win"] = decided ? leads : kUndecided;
  data["rc"] = toJson(kDuelStakes);
  return data;
}

// The best meets the worst, the second the last but one. Where players are lacking, a place stays empty.
Json::Value bracket(Call& call) {
  // Before the duels this is 0, and it stays at 4 once the last round is reached. 700 seconds in,
  // it is 2, and "lun" is 3.
  const int64_t day =
      std::clamp<int64_t>((call.now - Season(call.world, kEvent).begins("duels")) / kRoundLasts, 0, 4);
  const auto players = standing(call);
  Json::Value data;
  data["lun"] = day + 1;
  // Five rounds are listed, with 32, 16, 8, 4 and 2 places. Those still to come are sent as empty
  // arrays.
  for (int64_t round = 0, places = 32; places > 1; ++round, places /= 2) {
    Json::Value& entries = data["top"].append(Json::arrayValue);
    if (round > day) continue;
    for (int64_t place = 0; place < places; ++place) {
      // Even places count from the top and odd ones from the bottom: with 32 places the ranks run
      // 0, 31, 1, 30 and so on, counted from 0.
      const int64_t rank = place % 2 == 0 ? place / 2 : places - 1 - place / 2;
      Json::Value& entry = entries.append(Json::objectValue);
      if (rank >= std::ssize(players)) continue;
      entry["id"] = at(*players[rank], "id");
      entry["name"] = at(*players[rank], "info", "u", "name");
      // In a finished round the upper half wins, which is exactly the set of ranks that the next
      // round lists.
      entry["win"] = round == day ? kUndecided : rank < places / 2;
    }
  }
  return data;
}

// --- The end of a battle

int64_t startingScore(Call& call) {
  // A score of 0 means that no race has been fought this round. bookRace never stores less than 1,
  // so a heavy loser does not start again at 1000.
  return toInt(ownRecord(call)["score"]) ? toInt(ownRecord(call)["score"]) : kFirstScore;
}

// The points that the game shows: who leads by 1000 wins nothing, who trails by as much wins threefold.
int64_t pointsFor(const Json::Value& match, int64_t lead) {
  const float margin =
      static_cast<float>(toReal(at(match, "dPert"))) + (toBool(at(match, "bf")) ? 0.5f : 0) - 0.5f;
  // On a loss the sign turns, so a leader who loses is treated like an underdog who wins. The two
  // bands make the factor run smoothly from 3 at -1000 through 1 at 0 to 0 at 1000.
  const auto gap = static_cast<float>(margin >= 0 ? lead : -lead), band = gap < 0 ? 2000.0f : 1000.0f;
  const float factor = gap >= 1000 ? 0 : gap <= -1000 ? 3 : (band - gap) / (band + gap);
  // With a margin of 1, a lead of 600 gives 15 * 0.25 = 3 points, and trailing by 400 gives 15 *
  // 1.5 = 22. With a margin of -0.5, the same lead of 600 costs 18.
  const float points = margin * (margin >= 0 ? 15 : 20) * factor;
  // The cast cuts towards zero, so small results are first widened to a full point. Only an exact
  // 0 stays 0.
  return static_cast<int64_t>(points > 0 ? std::max(1.0f, points) : points < 0 ? std::min(-1.0f, points) : 0);
}

// The merit rates can be fractions, so the cast has to follow the multiplication: 2000 / 64 pays
// 31.
void payStakes(Call& call, const Stakes& stakes, bool won, int64_t times) {
  for (const char* resource : {"ra", "rb"})
    addResource(call.user, resource, (won ? stakes.won : stakes.lost) * times);
  addNumber(call.user["credit"],
            static_cast<int64_t>((won ? stakes.creditWon : stakes.creditLost) * static_cast<double>(times)));
}

void bookRace(Call& call, const Json::Value& match, const Json::Value& opponent) {
  const int64_t before = startingScore(call), points = pointsFor(match, before - scoreOf(call, opponent));
  // Stars decide success and stakes, while the sign of the points comes from the margin in
  // pointsFor.
  const bool won = starsFor(match) > 0;
  Json::Value& own = ownRecord(call);
  own["score"] = std::max<int64_t>(1, before + points);
  addNumber(own[won ? "success" : "fail"], 1);
  Json::Value& entry = into(own, "log", std::to_string(call.now));
  entry["name"] = at(opponent, "info", "u", "name");
  entry["score"] = points;
  entry["t"] = call.now;
  entry["type"] = 1;
  // The score before the battle counts, within bounds: a beginner's 1000 is paid as 2000, which
  // gives 4000 of each resource for a win.
  payStakes(call, kRaceStakes, won, std::clamp<int64_t>(before, 2000, 15000));
}

void bookDuel(Call& call, const Json::Value& match) {
  Json::Value& fought = into(ownRecord(call), "duels");
  // A fourth duel is neither recorded nor paid.
  if (fought.size() >= kDuels) return;
  Json::Value& duel = fought[std::to_string(fought.size() + 1)];
  duel["star"] = starsFor(match);
  // "battleId" serves as the starting time of the battle here.
  duel["t"] = std::clamp<int64_t>(call.now - toInt(at(match, "battleId")), 1, 180);
  payStakes(call, kDuelStakes, starsFor(match) > 0, 1);
}

Json::Value finish(Call& call) {
  const Json::Value match = followMatch(call, kEnd, kEvent);
  // If the target account is not found, nothing is booked, but the match is still removed below.
  if (const Json::Value* opponent = call.world.accountById(toInt(at(match, "target")))) {
    countAchievement(call.tables(), call.info, "a13", starsFor(match) > 0);
    call.flag("vs") ? bookDuel(call, match) : bookRace(call, match, *opponent);
    spendOrder(call);
  }
  call.account.removeMember("match");
  return done();
}

// --- Rewards

Json::Value prize(Call& call) {
  // Called for its effect: it closes a past round, so that the result read below is the latest.
  ownRecord(call);
  const Json::Value& last = at(call.account, "prize");
  const int64_t rank = toInt(at(last, "rank"));
  Json::Value data;
  data["reward"] =
      "Place 1: 1000 gold and 2000 merit\nPlace 2: 600 gold and 1200 merit\nPlaces 3 to 8: 300 gold and 600 "
      "merit\n"
      "All others who fought: 100 gold and 200 merit\n\nRewards can be claimed once the next contest has "
      "begun.";
  // 3 means no result, 1 already claimed, 0 ready to be claimed.
  data["flag"] = rank == 0 ? 3 : toBool(at(last, "claimed")) ? 1 : 0;
  data["rank"] = rank;
  data["area"] = ownDivision(call);
  data["r"] = prizeFor(rank);
  return data;
}

Json::Value claimPrize(Call& call) {
  Json::Value data = prize(call);
  if (data["flag"] != 0) return flagged(false);
  // Flag 0 implies a rank, so "prize" exists by now. The flag in the answer stays 0, as data was
  // filled before the claim.
  call.account["prize"]["claimed"] = true;
  giveAll(call.world, call.info, data["r"]);
  return data;
}

Json::Value hallOfFame(Call& call) {
  Json::Value data;
  const Season season(call.world, kEvent);
  data["st"] = season.runs() ? season.begins("race") : season.nextRound();
  const std::vector<const Json::Value*> players = ranked(call);
  for (const int division : {1, 2}) {
    const std::string key = std::to_string(division);
    writeDivision(data["area"][key], division);
    for (const int place : {0, 1}) {
      // Division 1 shows the sixth and seventh of ranked(), division 2 the first two. The
      // remainder wraps round for short lists: with three players, 5 and 6 become 2 and 0.
      const Json::Value& user =
          at(*players[((division == 1 ? 5 : 0) + place) % std::ssize(players)], "info", "u");
      Json::Value& winner = data["winner"][key].append(Json::objectValue);
      winner["level"] = at(user, "level");
      winner["name"] = at(user, "name");
    }
  }
  return data;
}

}  // namespace

void describeRace(Call& call, const Json::Value& opponent, Json::Value& data) {
  data["rc"] = toJson(kRaceStakes);
  data["mscore"] = startingScore(call);
  data["fscore"] = scoreOf(call, opponent);
}

// ownRecord is run only for its effect, so a past round is closed even if the player does not open
// the contest.
void closeContest(Call& call) { ownRecord(call); }

const std::vector<Action> kContestActions = {
    {"fun.getRankerInfo", hallOfFame},
    {"fun.getRankingfaceInfo", race},
    {"fun.getRankingVsInfo", duels},
    {"fun.getRankingResultInfo", bracket},
    {kEnd, finish},
    {"fun.getRankingRewardDetails", prize},
    {"fun.getRankingReward", claimPrize},
};

}  // namespace backend
