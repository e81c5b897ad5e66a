/*
 * Runs one alliance's war from sign-up to prize, without a clock of its own: `settle` compares the
 * stored round and the season's phase with the present and catches up on what is due. Signing
 * leads to the draw, which fixes both teams, and the neighbours' turns and the players' uploads
 * then append to one list of attacks. Stars, score and result are worked out from that list
 * whenever they are needed, so its order matters. Everything lives in the alliance's own record,
 * so its members share one state.
 */
#include "backend/actions/War.h"

#include "backend/Records.h"
#include "backend/actions/Alliance.h"
#include "backend/actions/AllianceEvents.h"

namespace backend {

namespace {

// For 600 this gives 60000 each of "ra" and "rb" but 600 of "rc", which is paid at a hundredth of
// the others.
Json::Value amounts(int64_t hundreds) {
  Json::Value each;
  each["ra"] = each["rb"] = 100 * hundreds;
  each["rc"] = hundreds;
  return each;
}

}  // namespace

Json::Value War::prizeFor(Result result) {
  return amounts(result == kWon ? 600 : result == kTie ? 300 : 150);
}
// Grows with the level of the headquarters: level 5 gives 20 * 5 = 100 hundreds, so 10000 "ra",
// 10000 "rb" and 100 "rc".
Json::Value War::lootOf(const Json::Value& info) { return amounts(20 * headquartersLevel(info)); }

// `state_` is a reference, so changes go straight into the alliance's record. Without an alliance
// it is bound to `none_`, and whatever is written there ends with this object. `none_` has to stay
// declared before `state_`.
War::War(Call& call)
    : call_(call),
      season_(call.world, "a245"),
      state_(ownAlliance(call) ? into(*ownAlliance(call), "war") : none_) {}

void War::settle() {
  // The stored round is replaced first, as the steps below would otherwise go on with the teams
  // and attacks of an earlier war.
  if (toInt(state_["round"]) != season_.round()) begin();
  if (season_.in("signUp") || !call_.alliance()) return;
  // Once the sign-up is over and nobody has used it, a neighbour is entered as if at its
  // beginning. `sign` ignores a null member, and then there is no draw either.
  if (!isSigned()) sign(neighbourInCharge(call_.world, call_.alliance()), season_.begins("signUp"));
  if (isSigned() && !state_.isMember("enemy")) draw();
  if (season_.in("fighting")) letNeighboursAttack(call_.now);
  if (season_.in("ended")) finish();
}

// --- What the attacks add up to

std::vector<const Json::Value*> War::attacks(const char* role, int64_t id) const {
  // The pointers lead into the stored list and keep its order, which `bestOn` relies on.
  std::vector<const Json::Value*> found;
  for (const Json::Value& attack : at(state_, "attacks"))
    if (toInt(at(attack, role)) == id) found.push_back(&attack);
  return found;
}

// More stars win, then more destruction; of equal attacks the earlier one stays. `before` is
// compared by address, so it must be the stored attack itself: with a copy the loop would never
// stop early and would count later attacks too.
const Json::Value& War::bestOn(int64_t id, const Json::Value* before) const {
  const auto worth = [](const Json::Value* attack) {
    return std::pair(starsFor(*attack), toReal(at(*attack, "dPert")));
  };
  const Json::Value* best = &Json::Value::nullSingleton();
  for (const Json::Value* attack : attacks("on", id)) {
    if (attack == before) break;
    if (best->isNull() || worth(attack) > worth(best)) best = attack;
  }
  return *best;
}

// For each star: 0 when the attack has not won it, 1 for a new one, 2 for one that the base had lost before.
Json::Value War::starsOf(const Json::Value& attack) const {
  // If the base had lost one star and this attack wins two, the result is 2 for the first star, 1
  // for the second and 0 for the third.
  const int64_t old = starsFor(bestOn(toInt(at(attack, "on")), &attack));
  Json::Value stars;
  for (int star = 1; star <= kAllStars; ++star)
    stars[std::to_string(star)] = star > starsFor(attack) ? 0 : star > old ? 1 : 2;
  return stars;
}

War::Score War::score(Side side) const {
  Score sum;
  const Json::Value& targets = members(side == kOwn ? kEnemy : kOwn);
  for (const Json::Value& id : targets) {
    sum.stars += starsFor(bestOn(toInt(id)));
    // Dividing by the number of bases makes this an average, in which a base not yet attacked
    // counts as nothing. With 10 bases, one razed completely adds 0.1.
    sum.destroyed += toReal(at(bestOn(toInt(id)), "dPert")) / targets.size();
    for (const Json::Value* attack : attacks("on", toInt(id))) {
      ++sum.attacks;
      ++sum.byStars[starsFor(*attack)];
      sum.won += starsFor(*attack) > 0;
      sum.seconds += toInt(at(*attack, "seconds"));
    }
  }
  return sum;
}

War::Result War::result() const {
  const Score own = score(kOwn), enemy = score(kEnemy);
  // Pairs compare their first members first, so destruction decides only when the stars are equal.
  const auto order = std::pair(own.stars, own.destroyed) <=> std::pair(enemy.stars, enemy.destroyed);
  return order > 0 ? kWon : order < 0 ? kLost : kTie;
}

// --- From phase to phase

// In a world that was founded after the sign-up had ended, the alliances have signed up already.
void War::begin() {
  // The old war must be paid out before its record is emptied, in case nobody called while it
  // stood ended.
  finish();
  state_ = Json::objectValue;
  state_["round"] = season_.round();
  if (!call_.alliance() || toInt(at(call_.world.data, "founded")) < season_.begins("preparation")) return;
  const Json::Value facts = factsOf(kOwn);
  for (const Json::Value& member : at(facts, "mds"))
    if (toInt(at(member, "po")) > 0) sign(member, season_.begins("signUp"));
}

void War::sign(const Json::Value& member, int64_t time) {
  // There is a single entry, so a later signer replaces the former one.
  if (member.isNull() || toInt(factsOf(kOwn)["mn"]) < kFewestForEvents) return;
  Json::Value& entry = into(state_, "signed");
  entry["bm"] = 1;
  entry["name"] = at(member, "name");
  entry["po"] = at(member, "po");
  entry["stime"] = time;
}

Json::Value War::signUp() {
  const int64_t post = toInt(at(call_.info, "alliance", "po"));
  if (!season_.in("signUp") || post == 0) return done();
  Json::Value member;
  member["name"] = call_.user["name"];
  member["po"] = post;
  sign(member, call_.now);
  return done();
}

// The enemy is the largest other alliance. Both teams are of equal size: players first, then the strongest.
void War::draw() {
  // Starting one below the minimum lets an alliance of just that size qualify. The comparison is
  // strict, so of equally large ones the first in the list is taken.
  int64_t most = kFewestForEvents - 1;
  // Zero is stored even if no opponent turns up: the member's presence keeps `settle` from drawing
  // again, and together with the empty teams it makes the bye.
  state_["enemy"] = 0;
  for (const Json::Value& other : call_.world.data["alliances"]) {
    const int64_t id = toInt(at(other, "id")), size = toInt(allianceFacts(call_.world, id)["mn"]);
    if (id == call_.alliance() || size <= most) continue;
    most = size;
    state_["enemy"] = id;
  }
  if (!toInt(state_["enemy"])) return;
  const auto strength = [this](const Json::Value& id) { return -headquartersLevel(infoOf(id)); };
  const auto size = static_cast<size_t>(std::min(most, toInt(factsOf(kOwn)["mn"])));
  for (const Side side : {kOwn, kEnemy}) {
    const Json::Value facts = factsOf(side);
    std::vector<Json::Value> ids;
    for (const Json::Value& member : at(facts, "mds")) ids.push_back(at(member, "id"));
    // False sorts before true, so players come first and neighbours fill the remaining places. The
    // second sort, after the cut, ranks the chosen ones by strength alone, as the neighbours'
    // attacks go by rank.
    std::ranges::stable_sort(ids, {}, [&](const Json::Value& id) {
      return std::pair(isNeighbour(call_.world, toInt(id)), strength(id));
    });
    ids.resize(size);
    std::ranges::stable_sort(ids, {}, strength);
    for (const Json::Value& id : ids) into(state_, "sides")[std::to_string(side)].append(id);
  }
  // The enemies have seen to each other's defence; that of the own side is left to the players.
  for (const Json::Value& id : members(kEnemy)) into(state_, "troops", toText(id), "c1")["1"] = kEnemyGuards;
}

// The two sides take turns, evenly over the fighting; strength and the defenders' troops decide.
void War::letNeighboursAttack(int64_t until) {
  const int64_t size = members(kOwn).size(), turns = 2 * kAttacksEach * size;
  const int64_t start = season_.begins("fighting"), length = season_.begins("ended") - start;
  // The counter is saved after each turn, including those skipped for players, so a later call
  // resumes at the first turn not yet due. Without teams there are no turns, and the divisions by
  // `size` are never reached.
  for (int64_t turn = toInt(state_["turns"]); turn < turns; state_["turns"] = ++turn) {
    // With 10 members a side there are 40 turns, at 1/41 to 40/41 of the fighting, so none falls
    // on its very beginning or end.
    const int64_t time = start + length * (turn + 1) / (turns + 1), place = turn / 2;
    if (time > until) return;
    const Json::Value& by = members(turn % 2 ? kOwn : kEnemy)[static_cast<int>(place % size)];
    // The first time round each attacks the base of its own rank, the second time the next one:
    // with 10 members, place 3 meets base 3 and place 13 meets base (13 + 1) % 10 = 4.
    const Json::Value& on =
        members(turn % 2 ? kEnemy : kOwn)[static_cast<int>((place + place / size) % size)];
    if (!isNeighbour(call_.world, toInt(by))) continue;
    const int64_t ahead = headquartersLevel(infoOf(by)) - headquartersLevel(infoOf(on));
    // Computed instead of drawn at random. Turn 5 of round 3 gives (85 + 21) % 31 = 13; one level
    // ahead and against 4 housed troops that makes 50 + 12 + 13 - 4 = 71 percent.
    const int64_t luck = (turn * 17 + toInt(state_["round"]) * 7) % 31;
    const int64_t percent = std::clamp<int64_t>(50 + 12 * ahead + luck - housed(toInt(on)), 5, 100);
    Json::Value attack;
    attack["by"] = by;
    attack["on"] = on;
    attack["dPert"] = static_cast<double>(percent) / 100;
    attack["bf"] = percent >= 70;
    attack["time"] = time;
    attack["seconds"] = 180 - 3 * luck;
    state_["attacks"].append(attack);
  }
}

// The prize waits in each member's bastion.
void War::finish() {
  if (members(kOwn).empty() || toBool(state_["paid"])) return;
  // Plays all turns still open, since the result must not depend on when somebody last called.
  letNeighboursAttack(INT64_MAX);
  state_["paid"] = true;
  const Json::Value prize = prizeFor(result());
  for (const Json::Value& id : members(kOwn)) {
    Json::Value* account = call_.world.accountById(toInt(id));
    if (!account) continue;
    const std::vector<Building> all = buildings((*account)["info"]);
    const auto bastion = std::ranges::find(all, "bastion", &Building::category);
    for (const char* resource : kResources)
      bastion == all.end() ? addResource((*account)["info"]["u"], resource, toInt(prize[resource]))
                           : addNumber((*bastion->record)[resource], toInt(prize[resource]));
  }
}

Json::Value War::takeByeReward() {
  Json::Value data;
  data["good"] = Json::arrayValue;
  // Kept for each member, so everybody can take the reward once. A refusal answers with an empty
  // list of goods.
  Json::Value& taken = into(state_, "byeTaken")[std::to_string(self())];
  if (!hasBye() || toBool(taken)) return data;
  taken = true;
  for (const std::string resource : kResources)
    data["good"].append(reward("resource." + resource, toInt(prizeFor(kTie)[resource])));
  giveAll(call_.world, call_.info, data["good"]);
  return data;
}

// --- Troops and battles

int64_t War::housed(int64_t id) const { return housingOfAll(call_.tables(), troopsAt(id)); }

// One unit a request: "bds" is {kind: {level: 1}}.
Json::Value War::contribute() {
  const int64_t target = call_.number("targetuser");
  const std::vector<std::string> kinds = keysOf(at(call_.params, "bds"));
  const std::string kind = kinds.empty() ? "" : kinds.front(), key = std::to_string(target),
                    giver = std::to_string(self());
  const Json::Value& troop = at(call_.info, "s", "soilders." + kind);
  // Checked by the room the unit needs: with 28 of 30 taken, one that needs 5 is refused.
  const bool fits = housed(target) + housingOf(call_.tables(), kind) <= kRoomForTroops;
  const bool given = fits && season_.in("preparation") && isOn(kOwn, self()) && isOn(kOwn, target) &&
                     target != self() && toInt(at(troop, "_c")) > 0 &&
                     toInt(at(state_, "gifts", key, giver)) < kMostGifts;
  Json::Value data = flagged(given);
  if (given) {
    // The level comes from the giver's own troops, not from the request.
    const std::string level = toText(at(troop, "level"));
    addNumber(call_.info["s"]["soilders." + kind]["_c"], -1);
    addNumber(into(state_, "troops", key, kind)[level], 1);
    addNumber(into(state_, "gifts", key)[giver], 1);
    data["bds"][kind][level] = 1;
  }
  data["tid"] = target;
  data["bfull"] = !fits;
  data["used"] = housed(target);
  data["max"] = kRoomForTroops;
  return data;
}

// An attack counts from its first upload, as far as it has been reported. The defender loses nothing.
void War::book(int64_t target) {
  const auto isThis = [&](const Json::Value& attack) {
    return toInt(at(attack, "by")) == self() && toInt(at(attack, "battleId")) == call_.number("battleId");
  };
  Json::Value* attack = nullptr;
  for (Json::Value& each : state_["attacks"])
    if (isThis(each)) attack = &each;
  if (!attack) {
    // These conditions hold for a new attack only; one already booked goes on being updated, even
    // after the fighting has ended.
    if (!season_.in("fighting") || !isOn(kOwn, self()) || !isOn(kEnemy, target) ||
        std::ssize(attacks("by", self())) >= kAttacksEach)
      return;
    attack = &state_["attacks"].append(Json::objectValue);
    (*attack)["by"] = self();
    (*attack)["on"] = target;
    (*attack)["battleId"] = call_.number("battleId");
    (*attack)["time"] = call_.now;
    (*attack)["lootLeft"] = lootOf(infoOf(target));
    (*attack)["runs"] = true;
  }
  (*attack)["dPert"] = std::clamp(toReal(at(call_.params, "dPert")), 0.0, 1.0);
  (*attack)["bf"] = call_.flag("bf");
  (*attack)["seconds"] = call_.now - toInt((*attack)["time"]);
  for (const char* resource : kResources) {
    Json::Value& left = (*attack)["lootLeft"][resource];
    // Each upload takes from what is left, so the sum cannot exceed the loot set at the start.
    // With 10000 there, reports of 7000 and 5000 yield 7000 and 3000.
    const int64_t taken = std::clamp<int64_t>(toInt(at(call_.params, "res", resource)), 0, toInt(left));
    addNumber(left, -taken);
    addNumber(into(*attack, "loot")[resource], taken);
  }
  payLoot(call_, *attack);
}

void War::endAttack() {
  for (Json::Value& attack : state_["attacks"]) {
    // "runs" is set only by `book`, so the attacks of neighbours are passed over here.
    if (toInt(at(attack, "by")) != self() || !toBool(at(attack, "runs"))) continue;
    attack["runs"] = false;
    addExperience(call_.tables(), call_.user, experienceOf(call_, attack));
    countAchievement(call_.tables(), call_.info, "a13", starsFor(attack) > 0);
  }
}

}  // namespace backend
