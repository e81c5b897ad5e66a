// The alliance instance ("a233"). The record holds "round", "signed", "log", the damage of the "stages" (1 to
// 13, in the order of the map) and the points, tickets and purchases of the "members".
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/Records.h"
#include "backend/actions/Alliance.h"
#include "backend/actions/AllianceEvents.h"

namespace backend {

namespace {

// The map numbers the stages straight through from 1; kStageIds is added only in what the game is
// sent.
constexpr int64_t kAreas = 4, kStagesInArea = 3, kStages = 13, kStageIds = 200000;
constexpr int64_t kFreeTickets = 5, kOrdersPerTicket = 5, kRestSeconds = 180, kAreaEvery = 300;
// A battle earns 10 points plus up to 90 for the share it destroys, so at most 100. A member's
// total for the round stops at 1500.
constexpr int64_t kForTakingPart = 10, kForAWholeStage = 90, kMostPoints = 1500;
constexpr int64_t kNeighboursSignAfter = 300, kPrizeLasts = 3600, kLookByLife = 4;
constexpr int64_t kOnTheWay = 10;            // seconds from the map into a stage
constexpr double kNeighboursBlow = 0.15;     // of a whole stage
constexpr double kPrizes[] = {1, 0.5, 0.3};  // by rank: the share added to what the commanders give
constexpr Json::ArrayIndex kLogLength = 50;
// Both enums go to the game as numbers, and LogEntry is stored in the record too, so the values
// must stay as they are.
enum AreaState { kClosed, kOpen, kOccupied, kOutOfPlay };
enum LogEntry { kOpened = 1, kAttacked, kDestroyed };

// An offer's place in the table, counted from 1, is its id in the window, in the request and in
// the members' stored purchases. Moving a row would credit purchases already made to another
// offer. Price and limit are for one purchase of `count` items.
constexpr struct Offer {
  const char* name;
  int count = 1, level = 0;
  int area;   // must be open
  int limit;  // for each member and round
  int price;  // points
} kOffers[] = {
    {.name = "diamond.d1", .level = 1, .area = 1, .limit = 5, .price = 20},
    {.name = "order.o1", .area = 1, .limit = 5, .price = 30},
    {.name = "user.credit", .count = 500, .area = 1, .limit = 3, .price = 40},
    {.name = "diamond.d2", .level = 2, .area = 2, .limit = 5, .price = 60},
    {.name = "resource.rc", .count = 500, .area = 2, .limit = 3, .price = 80},
    {.name = "heroXpBook.x1", .area = 3, .limit = 3, .price = 100},
    {.name = "diamond.d3", .level = 3, .area = 3, .limit = 2, .price = 160},
    {.name = "user.gold", .count = 50, .area = 4, .limit = 2, .price = 200},
    {.name = "diamond.d4", .level = 4, .area = 4, .limit = 1, .price = 300},
};

// Stage 13 would come out as area 5 and is held to 4, so the last area has four stages, 10 to 13,
// and the others three.
int64_t areaOf(int64_t stage) { return std::min((stage - 1) / kStagesInArea + 1, kAreas); }

// The stage in its whole state, made from 14 for stage 1 up to 50 for stage 13. What the alliance
// has destroyed is kept in the record and has to be put on by the caller.
Json::Value baseOf(World& world, int64_t stage) { return makeStage(world, 11 + 3 * stage, {}); }

// Counts what the members have earned. What they spend is kept apart in "spent", so an exchange
// doesn't lower the alliance's rank.
int64_t pointsIn(const Json::Value& instance) {
  int64_t sum = 0;
  for (const Json::Value& member : at(instance, "members")) sum += toInt(at(member, "points"));
  return sum;
}

// The alliances by their points, the best first. Those of neighbours win a point for each member and minute.
std::vector<Json::Value> ranking(Call& call, int64_t ownPoints, int64_t seconds) {
  // Only the caller's alliance brings points of its own. The others are worked out from the time:
  // 5 members after 630 seconds have 5 * 10 = 50, as the started minute doesn't count.
  std::vector<Json::Value> rows;
  for (const Json::Value& alliance : call.world.data["alliances"]) {
    const int64_t id = toInt(at(alliance, "id"));
    Json::Value& row = rows.emplace_back();
    row["id"] = id;
    row["pic"] = at(alliance, "pic");
    row["n"] = at(alliance, "name");
    row["v"] =
        id == call.alliance() ? ownPoints : toInt(allianceFacts(call.world, id)["mn"]) * (seconds / 60);
  }
  // The negated points put the highest first, and equal ones keep the order in which the alliances
  // are stored.
  std::ranges::stable_sort(rows, {}, [](const Json::Value& row) { return -toInt(row["v"]); });
  return rows;
}

// The instance of the caller's alliance; `settle` it before anything else is asked of it. Without an alliance
// nobody has signed up for it.
class Instance {
 public:
  // state_ refers into the stored record, so each change is kept without a write at the end.
  // Without an alliance it refers to none_ in this same object, and what is written there goes
  // with it. For that reason an Instance must not be copied.
  explicit Instance(Call& call)
      : call_(call),
        season_(call.world, "a233"),
        state_(ownAlliance(call) ? into(*ownAlliance(call), "instance") : none_) {}
  void settle();  // carries it on to now: awards the prize of a round that is over, and begins the next one

  Json::Value details();
  Json::Value signUp();
  Json::Value buyTickets();
  Json::Value endRest();
  Json::Value exchange();
  Json::Value enter();
  Json::Value book();
  void strike();

 private:
  bool isSigned() const { return toBool(at(state_, "signed")); }
  // Stands still once "lastDay" has begun, and with it the points worked out for the other
  // alliances.
  int64_t passed() const { return std::min(call_.now, season_.begins("lastDay")) - season_.begins("on"); }
  Json::Value& own() { return into(state_, "members", toText(call_.account["id"])); }
  // With 2 tickets bought and 4 fights begun, 5 + 2 - 4 = 3 are left.
  int64_t tickets() { return kFreeTickets + toInt(own()["bought"]) - toInt(own()["fights"]); }
  int64_t spendable() { return toInt(own()["points"]) - toInt(own()["spent"]); }
  // From 0 to 1; a stage that nobody has attacked has no entry and counts as 0.
  double destroyed(int64_t stage) const {
    return toReal(at(state_, "stages", std::to_string(stage), "dPert"));
  }
  // Area 1 opens with the phase "on", area 4 no earlier than 900 seconds after it.
  int64_t opensAt(int64_t area) const { return season_.begins("on") + (area - 1) * kAreaEvery; }
  bool hasFallen(int64_t area) const;
  AreaState stateOf(int64_t area) const;

  Json::Value& log(LogEntry type);
  void sign(const Json::Value& member);
  void awardPrize();
  bool beginFight();
  void describeMap(Json::Value& areas) const;
  void describeRankings(Json::Value& data);

  Call& call_;
  Season season_;
  Json::Value none_;
  Json::Value& state_;
};

// The prize has to come before the record is emptied, because it is worked out from the old
// round's points. It is also awarded as soon as the phase "on" is over, and "paid" keeps later
// calls from awarding it again. A record without a round takes the same way as one that is over,
// but has no points to award.
void Instance::settle() {
  const bool over = toInt(state_["round"]) != season_.round();
  if (over || !season_.in("on")) awardPrize();
  if (over) state_ = Json::objectValue;
  state_["round"] = season_.round();
  // A null from neighbourInCharge, as when a player holds a post, leaves the alliance unsigned.
  if (!isSigned() && passed() >= kNeighboursSignAfter) sign(neighbourInCharge(call_.world, call_.alliance()));
}

// True for area 0, which has no stages. stateOf relies on this to open area 1 without a
// predecessor.
bool Instance::hasFallen(int64_t area) const {
  for (int64_t stage = 1; stage <= kStages; ++stage)
    if (areaOf(stage) == area && destroyed(stage) < 1) return false;
  return true;
}

// The time is asked first, then the area's own fall, then that of the area before it. An area
// whose time has come stays closed while a stage of the previous one is standing.
AreaState Instance::stateOf(int64_t area) const {
  if (opensAt(area) > call_.now) return kOutOfPlay;
  return hasFallen(area) ? kOccupied : hasFallen(area - 1) ? kOpen : kClosed;
}

// Puts the new entry in front and drops the oldest beyond 50. The result refers to the first place
// in the list, so it must be filled before anything else is logged; after that the place belongs
// to the newer entry.
Json::Value& Instance::log(LogEntry type) {
  Json::Value& entries = state_["log"];
  entries.insert(0, Json::objectValue);
  if (entries.size() > kLogLength) entries.resize(kLogLength);
  entries[0]["type"] = type;
  entries[0]["time"] = call_.now;
  return entries[0];
}

void Instance::sign(const Json::Value& member) {
  if (member.isNull()) return;
  state_["signed"] = true;
  Json::Value& entry = log(kOpened);
  for (const char* key : {"name", "po"}) entry[key] = at(member, key);
}

// Answers whether the alliance is signed up, which is also true when somebody else did it earlier.
// The caller needs a post, and the alliance at least 3 members.
Json::Value Instance::signUp() {
  Json::Value member;
  member["name"] = call_.user["name"];
  member["po"] = at(call_.info, "alliance", "po");
  const bool enough = toInt(allianceFacts(call_.world, call_.alliance())["mn"]) >= kFewestForEvents;
  if (!isSigned() && season_.in("on") && enough && toInt(member["po"]) > 0) sign(member);
  return flagged(isSigned());
}

// Without an alliance there are no points, so this returns before ownAlliance is dereferenced.
void Instance::awardPrize() {
  if (pointsIn(state_) == 0 || toBool(state_["paid"])) return;
  state_["paid"] = true;
  // Takes the whole length of the round and not passed(), since the next round may have begun by
  // now.
  const std::vector<Json::Value> rows =
      ranking(call_, pointsIn(state_), season_.begins("lastDay") - season_.begins("on"));
  for (size_t place = 0; place < std::min(rows.size(), std::size(kPrizes)); ++place) {
    if (toInt(rows[place]["id"]) != call_.alliance()) continue;
    // Stored beside the instance and not in it, because settle may empty the instance right after
    // this.
    Json::Value& prize = into(*ownAlliance(call_), "prize");
    prize["rank"] = static_cast<int>(place) + 1;
    prize["pert"] = kPrizes[place];
    // The hour runs from the call that finds the round over, not from the moment when it ended.
    prize["et"] = call_.now + kPrizeLasts;
  }
}

// --- The window

void Instance::describeMap(Json::Value& areas) const {
  // Within each area the bases are numbered from 1 again: stage 11 is number 2 of area "4". The
  // number comes from how many are already there, so the stages must be visited in order.
  for (int64_t stage = 1; stage <= kStages; ++stage) {
    Json::Value& area = areas[std::to_string(areaOf(stage))];
    area["u"] = stateOf(areaOf(stage));
    area["ulocktime"] = opensAt(areaOf(stage));
    Json::Value& base = into(area["i"], std::to_string(area["i"].size() + 1));
    base["id"] = kStageIds + stage;
    base["s"] = destroyed(stage) >= 1 ? 2 : 0;
    base["dPert"] = destroyed(stage);
  }
}

// Fills "o" with the alliances under their rank, and "a" with the own alliance's members by
// points. The members come from the alliance's current list, so one who hasn't fought appears with
// 0.
void Instance::describeRankings(Json::Value& data) {
  int rank = 0;
  for (const Json::Value& row : ranking(call_, pointsIn(state_), passed()))
    data["o"][std::to_string(++rank)] = row;
  const Json::Value facts = allianceFacts(call_.world, call_.alliance());
  data["ma"]["mn"] = at(facts, "mn");
  data["ma"]["mnlimit"] = kFewestForEvents;
  std::vector<Json::Value> rows;
  for (const Json::Value& member : at(facts, "mds")) {
    Json::Value& row = rows.emplace_back();
    for (const char* key : {"id", "name", "level"}) row[key] = at(member, key);
    row["vip"] = at(member, "viplv");
    row["v"] = toInt(at(state_, "members", toText(row["id"]), "points"));
  }
  std::ranges::stable_sort(rows, {}, [](const Json::Value& row) { return -toInt(row["v"]); });
  // Set beforehand so that an empty list goes out as an array and not as null.
  data["a"] = Json::arrayValue;
  for (const Json::Value& row : rows) data["a"].append(row);
}

Json::Value Instance::details() {
  Json::Value data;
  data["bm"] = isSigned() ? 1 : 0;
  season_.writeDates(data);
  data["z"] = season_.round();
  data["m"]["mp"] = tickets();
  data["m"]["st"] = toInt(own()["restsUntil"]);
  data["m"]["jl"] = toInt(own()["fights"]);
  // What he can still spend; "tjf" is all he has earned and doesn't fall when he buys.
  data["m"]["jf"] = spendable();
  data["m"]["tjf"] = toInt(own()["points"]);
  data["m"]["maxjf"] = kMostPoints;
  data["log"] = at(state_, "log");
  describeMap(data["c"]);
  describeRankings(data);
  int id = 0;
  for (const Offer& row : kOffers) {
    // The offer is the reward itself with the terms added to it. `buy` is what this member has
    // bought in this round.
    Json::Value& offer = data["r"][std::to_string(++id)] = reward(row.name, row.count, row.level);
    offer["c"] = row.area;
    offer["buy"] = toInt(at(own(), "offers", std::to_string(id)));
    offer["limit"] = row.limit;
    offer["jf"] = row.price;
    offer["rid"] = id;
  }
  return data;
}

// Sells as many tickets as the orders allow, not more than asked: with 23 orders at most 4, for 20
// orders. Stocks below zero are taken as none, since clamp needs an upper bound that isn't under
// the lower one.
Json::Value Instance::buyTickets() {
  const int64_t orders = toInt(call_.user["order"]);
  const int64_t count =
      std::clamp<int64_t>(call_.number("num"), 0, std::max<int64_t>(orders, 0) / kOrdersPerTicket);
  // Compares the stock from before the purchase; after it the player would no longer be at his
  // maximum.
  if (orders >= toInt(call_.user["maxOrder"])) call_.user["lastUseorder"] = call_.now;
  addNumber(call_.user["order"], -count * kOrdersPerTicket);
  addNumber(own()["bought"], count);
  return done();
}

// Gold is due only for time that remains. A rest that is already over is cleared for nothing.
Json::Value Instance::endRest() {
  if (const int64_t left = toInt(own()["restsUntil"]) - call_.now; left > 0)
    payGold(call_.user, goldForTime(left));
  own()["restsUntil"] = 0;
  return done();
}

// An empty "reward" is the refusal; nothing has been charged or handed out in that case.
Json::Value Instance::exchange() {
  Json::Value data;
  data["reward"] = Json::arrayValue;
  const int64_t id = call_.number("tid"), count = call_.number("num");
  if (id < 1 || id > std::ssize(kOffers)) return data;
  const Offer& offer = kOffers[id - 1];
  Json::Value& bought = into(own(), "offers")[std::to_string(id)];
  // In the first round an area's offers wait until the area is open or has fallen. From the second
  // round on they can be had from the start.
  const bool reached =
      season_.round() > 1 || stateOf(offer.area) == kOpen || stateOf(offer.area) == kOccupied;
  // The limit is tested before the price, so count is small by the time it is multiplied. Three of
  // "user.credit" cost 3 * 40 = 120 points and bring 3 * 500 = 1500.
  if (!reached || count < 1 || count > offer.limit - toInt(bought) || count * offer.price > spendable())
    return data;
  addNumber(bought, count);
  addNumber(own()["spent"], count * offer.price);
  data["reward"].append(reward(offer.name, count * offer.count, offer.level));
  giveAll(call_.world, call_.info, data["reward"]);
  return data;
}

// --- Battles. The troops come back from them.

// The stage as the alliance's attacks have left it. Who has set out in time fights to the end.
Json::Value Instance::enter() {
  // The game names the area and the place within it. Place 4 is let through for the sake of the
  // last area: 3 * 3 + 4 = 13.
  const int64_t area = std::clamp<int64_t>(call_.number("cid"), 1, kAreas);
  const int64_t stage = std::min(
      (area - 1) * kStagesInArea + std::clamp<int64_t>(call_.number("sid"), 1, kStagesInArea + 1), kStages);
  // Drops what is left of an earlier fight, above all "before" and "points", so that the next
  // upload begins a new battle with a ticket of its own.
  own()["fight"] = Json::objectValue;
  // Stage 0 stands for a visit that came too late: the base is still shown, but beginFight turns
  // its uploads down.
  own()["fight"]["stage"] = call_.now < season_.begins("lastDay") + kOnTheWay ? stage : 0;
  Json::Value base = baseOf(call_.world, stage);
  for (const Building& building : buildings(base)) {
    // "left" holds the share of life that book has stored for each building. One without an entry
    // hasn't been hit and keeps its full life.
    const Json::Value& left = at(state_, "stages", std::to_string(stage), "left", building.battleKey());
    if (left.isNull() || (!building.isReal() && building.category != "defense")) continue;
    (*building.record)["status"] = kLookByLife;
    (*building.record)["life"] = static_cast<int64_t>(toReal((*building.record)["life"]) * toReal(left));
  }
  return visible(call_.world, base);
}

// The first upload takes the ticket.
bool Instance::beginFight() {
  // "before" marks a battle whose ticket has been taken. Later uploads pass here without further
  // checks, so a battle goes on counting even if the stage falls or the last ticket is used
  // meanwhile.
  Json::Value& fight = into(own(), "fight");
  const int64_t stage = toInt(fight["stage"]);
  if (fight.isMember("before")) return true;
  if (!stage || !isSigned() || tickets() < 1 || stateOf(areaOf(stage)) != kOpen || destroyed(stage) >= 1)
    return false;
  // The points are measured from this share, so that nobody is paid for what others had destroyed
  // before him.
  fight["before"] = destroyed(stage);
  addNumber(own()["fights"], 1);
  Json::Value& entry = log(kAttacked);
  entry["name"] = call_.user["name"];
  entry["cid"] = stage;  // the game looks the name up among those of the stages
  entry["battleId"] = call_.number("battleId");
  return true;
}

// Called for each upload and at the end: a battle counts as far as it has been reported.
Json::Value Instance::book() {
  // Reports are totals and not steps, so a repeated one changes no points. The answer's "jf" is
  // what the battle has earned so far, and 0 when it was refused.
  Json::Value data;
  data["jf"] = 0;
  if (!beginFight()) return data;
  Json::Value& fight = own()["fight"];
  const int64_t number = toInt(fight["stage"]);
  // Must be read before the new share is stored; it tells further down whether this very upload
  // brought the stage down.
  const bool stood = destroyed(number) < 1;
  Json::Value& stage = into(state_, "stages", std::to_string(number));
  // The stage's share never falls. If another member has brought it to 0.5 meanwhile, an upload of
  // 0.3 leaves it there.
  stage["dPert"] = std::clamp(toReal(at(call_.params, "dPert")), destroyed(number), 1.0);
  for (const std::string& key : keysOf(at(call_.params, "build"))) {
    stage["left"][key] = std::clamp(lifeLeft(at(call_.params, "build", key)), 0.0, 1.0);
  }
  // The whole battle's points up to now. Begun at 0.25 and standing at 0.75, it has 10 + 45 = 55;
  // at 1 it has 10 + 67 = 77, the fraction being cut off.
  const auto earned =
      kForTakingPart + static_cast<int64_t>((destroyed(number) - toReal(fight["before"])) * kForAWholeStage);
  // Only the difference to what was booked before is added, in that example 22 for the second
  // upload. A member with 1490 points gets no more than 10.
  const int64_t gain = std::min(earned - toInt(fight["points"]), kMostPoints - toInt(own()["points"]));
  addNumber(fight["points"], gain);
  addNumber(own()["points"], gain);
  // Set anew by each upload, so the rest is counted from the last one.
  own()["restsUntil"] = call_.now + kRestSeconds;
  // The entry is found by the battle's id, since others may have been logged in front of it.
  for (Json::Value& entry : state_["log"])
    if (toInt(entry["type"]) == kAttacked && toInt(entry["battleId"]) == call_.number("battleId"))
      entry["v"] = fight["points"];
  if (stood && destroyed(number) >= 1) log(kDestroyed)["cid"] = number;
  data["jf"] = fight["points"];
  return data;
}

// A neighbour's attack wears all buildings of the first standing stage down alike, and leaves the last blow
// to a player.
void Instance::strike() {
  // With all stages destroyed the search ends at the last one, whose share plus the blow is above
  // 1, and nothing happens.
  int64_t stage = 1;
  while (stage < kStages && destroyed(stage) >= 1) ++stage;
  // From 0.75 the blow leads to 0.9 and is struck; from 0.9 it would lead to 1.05 and is left out.
  // Past this test `before` is below 1, so the division further down can't be by zero.
  const double before = destroyed(stage), after = before + kNeighboursBlow;
  if (!isSigned() || !season_.in("on") || after >= 1) return;
  Json::Value upload, base = baseOf(call_.world, stage);
  upload["dPert"] = after;
  for (const Building& building : buildings(base)) {
    if (!building.isReal()) continue;
    const Json::Value& left = at(state_, "stages", std::to_string(stage), "left", building.battleKey());
    Json::Value& hit = upload["build"][building.battleKey()];
    // Scales each building by the same factor. An untouched stage goes to 0.85 of its life, and
    // the next blow multiplies by 0.7 / 0.85, which gives 0.7. With "lifeMax" at 1, "life" is the
    // share itself.
    hit["life"] = (left.isNull() ? 1 : toReal(left)) * (1 - after) / (1 - before);
    hit["lifeMax"] = 1;
  }
  upload["battleId"] = call_.world.newBattleId();
  // Stands in for enter, which a neighbour doesn't call. The upload then goes the way of a
  // player's, so beginFight checks his tickets and whether the area is open.
  own()["fight"] = Json::objectValue;
  own()["fight"]["stage"] = stage;
  actAs(call_.world, call_.account, "fun.endFubenBattle", upload);
}

// Makes an action out of a method. Each call settles first, so that no method works on a round
// that is over.
template <Json::Value (Instance::*action)()>
Json::Value run(Call& call) {
  Instance instance(call);
  instance.settle();
  return (instance.*action)();
}

// The losses are taken here and not in book, which also serves the end of the battle; there they
// are not taken again.
Json::Value upload(Call& call) {
  takeLosses(call);
  return run<&Instance::book>(call);
}

}  // namespace

// Asks for "instance" first, because building an Instance would add one to a record that has none.
// The player's copy of the prize is always removed and put back only while it runs, so it also
// goes when he has left the alliance.
void closeInstance(Call& call) {
  const Json::Value* alliance = ownAlliance(call);
  if (alliance && alliance->isMember("instance")) Instance(call).settle();
  call.info["alliance"].removeMember("fubenbuff");
  if (alliance && toInt(at(*alliance, "prize", "et")) > call.now)
    call.info["alliance"]["fubenbuff"] = at(*alliance, "prize");
}

// settle may sign the alliance up in this same call, and strike does nothing for one that isn't
// signed up.
void fightInInstance(World& world, Json::Value& neighbour) {
  const Json::Value none;
  Call call(world, neighbour, none);
  Instance instance(call);
  instance.settle();
  instance.strike();
}

// Both battle messages end in book, so a fight whose only report comes at the end still takes its
// ticket there.
const std::vector<Action> kAllianceInstanceActions = {
    {"active.getA233Details", run<&Instance::details>},
    {"fun.signUpFuben", run<&Instance::signUp>},
    {"fun.buyFubenMp", run<&Instance::buyTickets>},
    {"fun.speedFubenSt", run<&Instance::endRest>},
    {"fun.exchangeFubenReward", run<&Instance::exchange>},
    {"fun.initFubenInfo", run<&Instance::enter>},
    {"fun.addFubenBattle", upload},
    {"fun.endFubenBattle", run<&Instance::book>},
};

}  // namespace backend
