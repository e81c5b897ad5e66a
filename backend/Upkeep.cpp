/*
 * Brings an account up to date with the clock whenever it is called; nothing runs in between. A
 * job is a status with a start and an end, and finishJobs settles those whose end has passed.
 * beginJob puts the building's production and work to rest and endJob sets them going again; both
 * rely on the sign of the stored number, where a positive one is a time to count from and a
 * negative one is what was reached before the rest. damage replaces a running job by a repair, and
 * finishRepair takes it up again. Obstacles and chests are likewise dealt out by comparing times
 * and rounds with what the account remembers.
 */
#include "backend/Upkeep.h"

#include <algorithm>

#include "backend/Calendar.h"
#include "backend/Json.h"
#include "backend/Layouts.h"
#include "backend/Records.h"

namespace backend {

namespace {

constexpr int64_t kObstacleGrowsIn = 8 * 3600, kMostObstacles = 15;
constexpr int64_t kChestsDealt = 2, kHeadquartersForChests = 2;

// What a producer makes in a second. The game counts it in single precision too: both must round alike.
float rate(const Tables& tables, const Building& producer) {
  return static_cast<float>(toReal(at(rowOf(tables, producer), "_data", "ps")));
}

// The start of what the building works on; null when it works on nothing.
Json::Value* workClock(Json::Value& info, const Building& building) {
  Json::Value& record = *building.record;
  if (building.category == "barracks") return &record["pt"];
  // The clock of a missile base lies outside its record, under the bid; without an entry there,
  // the base is treated like other buildings.
  if (building.category == "missilebase" && at(info, "missile", "b", building.bid).isObject())
    return &info["missile"]["b"][building.bid]["pt"];
  if (!at(record, "uw").isObject() || record["uw"].empty()) return nullptr;
  // Only the first entry under "uw" has its clock stopped and started.
  Json::Value& times = *record["uw"].begin();
  return times.isArray() ? &times[0] : nullptr;
}

// "st" is the end of the job, not its start; finishJobs compares it with the present time.
void setJob(Json::Value& record, int64_t status, int64_t start, int64_t end) {
  record["status"] = status;
  record["start"] = start;
  record["st"] = end;
}

void finishWork(const Tables& tables, Json::Value& info, const Building& building) {
  Json::Value& record = *building.record;
  // The level rises first, because the experience, the full life and the new rate of production
  // are all read from the row of the level reached.
  if (toInt(record["status"]) == kUpgrade) addNumber(record["level"], 1);
  addExperience(tables, info["u"], buildExperience(rowOf(tables, building)));
  if (building.category == "basement" && toInt(record["level"]) == 3)
    into(info, "fun", "guide")["f1"] = true;  // equipment
  if (building.category == "basement" && toInt(record["level"]) == 4)
    into(info, "fun", "guide")["f2"] = true;  // aptitudes
  // Ends the job at its own end and not at the present, so a producer also gets credit for the
  // time since then.
  endJob(tables, info, building, toInt(record["st"]));
  // Has to follow endJob: a hall still marked as under construction would be passed over.
  if (building.category == "herohall") welcomeFirstHeroes(tables, info);
}

// Takes up the job that the attack broke off, if any. "lastStatus" has its [status, minus the seconds left].
void finishRepair(const Tables& tables, Json::Value& info, const Building& building) {
  Json::Value& record = *building.record;
  const int64_t repaired = toInt(record["st"]);
  // A copy, since the member is removed before its values are used.
  const Json::Value broken = at(record, "lastStatus");
  if (!broken.isArray()) return endJob(tables, info, building, repaired);
  record.removeMember("lastStatus");
  const int64_t status = toInt(broken[0]), level = toInt(record["level"]), left = -toInt(broken[1]);
  // The time of an upgrade stands in the row of the level it leads to, that of a construction in
  // the row of the present level.
  const Json::Value& row = tables.building(building.category, building.name, level + (status == kUpgrade));
  record["life"] = tables.buildingLife(building.category, building.name, level);
  // The start is moved back so that the progress made still counts: with 200 of 600 seconds left
  // and a repair that ended at 10000, the job runs from 9600 to 10200. The clocks stay at rest
  // until that job ends.
  setJob(record, status, repaired + left - std::max(left, toInt(at(row, "time"))), repaired + left);
}

void finishClearing(const Tables& tables, Json::Value& info, const Building& obstacle) {
  // "r" marks an obstacle that holds gold. The row is looked up through the record, so the removal
  // comes last.
  if (toBool(at(*obstacle.record, "r")))
    addNumber(info["u"]["gold"], toInt(at(rowOf(tables, obstacle), "r", "gold")));
  countAchievement(tables, info, "a11", 1);
  removeBuilding(info, obstacle);
}

int64_t countOf(Json::Value& info, const std::string& category) {
  return std::ranges::count(buildings(info), category, &Building::category);
}

}  // namespace

bool isFinished(const Building& building) {
  const int64_t status = toInt(at(*building.record, "status"));
  const Json::Value& broken = at(*building.record, "lastStatus");
  // A construction broken off by an attack is still unfinished while the repair lasts; a broken
  // upgrade leaves a usable building.
  const bool halfBuilt = status == kRepair && broken.isArray() && toInt(broken[0]) == kConstruction;
  return status != kConstruction && !halfBuilt;
}

int64_t output(const Tables& tables, const Building& producer, int64_t now) {
  const int64_t since = toInt(at(*producer.record, "lt"));
  // At rest "lt" is minus the amount held, which neither grows nor meets the limit "mp" here.
  if (since <= 0) return -since;
  // At 0.5 a second, 100 seconds make 50, unless "mp" is lower.
  const auto made = static_cast<int64_t>(rate(tables, producer) * static_cast<float>(now - since));
  return std::max<int64_t>(0, std::min(made, toInt(at(rowOf(tables, producer), "_data", "mp"))));
}

// The reverse of output: 50 at 0.5 a second gives a start 100 seconds ago. Cutting off the
// fraction moves the start earlier, not later. A producer without a rate starts now, which avoids
// a division by zero.
int64_t producingSince(const Tables& tables, const Building& producer, int64_t amount, int64_t now) {
  const double perSecond = rate(tables, producer);
  if (perSecond <= 0) return now;
  return static_cast<int64_t>(static_cast<double>(now) - static_cast<double>(amount) / perSecond);
}

void setOutput(const Tables& tables, const Building& producer, int64_t amount, int64_t now) {
  amount = std::max<int64_t>(0, amount);
  // Any status but idle stores the amount at rest, so a caller that ends a job must set the status
  // first, as endJob does.
  const bool works = toInt(at(*producer.record, "status")) == kIdle;
  (*producer.record)["lt"] = works ? producingSince(tables, producer, amount, now) : -amount;
}

void beginJob(const Tables& tables, Json::Value& info, const Building& building, Status status, int64_t start,
              int64_t seconds) {
  // Must come before the status and level change, while the old rate still applies. For a producer
  // already at rest it writes back the same number, so a repair can follow an upgrade.
  if (building.category == "producer") (*building.record)["lt"] = -output(tables, building, start);
  // A resting clock holds minus the seconds done; 0 would mean that nothing was begun.
  if (Json::Value* clock = workClock(info, building); clock && toInt(*clock) > 0)
    *clock = std::min<int64_t>(toInt(*clock) - start, -1);
  setJob(*building.record, status, start, start + seconds);
}

void endJob(const Tables& tables, Json::Value& info, const Building& building, int64_t when) {
  Json::Value& record = *building.record;
  record["life"] = tables.buildingLife(building.category, building.name, toInt(record["level"]));
  // Idle has to be set before setOutput, which would otherwise leave the producer at rest.
  setJob(record, kIdle, 0, 0);
  if (building.category == "producer") setOutput(tables, building, output(tables, building, when), when);
  // Work with 100 seconds done holds -100; resumed at 5000 it counts from 4900.
  if (Json::Value* clock = workClock(info, building); clock && toInt(*clock) < 0) addNumber(*clock, when);
}

void welcomeFirstHeroes(const Tables& tables, Json::Value& info) {
  for (const Building& hall : buildings(info)) {
    if (hall.category != "herohall" || !isFinished(hall)) continue;
    const Json::Value& first = at(tables.config, "hero", "init", hall.name);
    Json::Value& heroes = into(info, "hero", "d", hall.name);
    // A hall that already has a hero at "at" is left alone, so repeated calls do no harm.
    if (!first.isObject() || !at(heroes, "at", "id").isNull()) continue;
    into(heroes, "data")[toText(first["id"])] =
        makeHero(tables, hall.name, toText(first["c"]), 1, toText(first["s"]));
    heroes["at"]["id"] = toInt(first["id"]);
    heroes["at"]["st"] = 1;
  }
}

void finishJobs(const World& world, Json::Value& info) {
  const int64_t now = world.now();
  for (const Building& building : buildings(info)) {
    const auto due = [&](Status status) {
      return toInt(at(*building.record, "status")) == status && toInt(at(*building.record, "st")) <= now;
    };
    // Repairs go first: the job taken up again may itself be over by now, and the checks below
    // read the record afresh.
    if (due(kRepair)) finishRepair(world.tables, info, building);
    if (!due(kConstruction) && !due(kUpgrade)) continue;
    (building.category == "obstacle" ? finishClearing : finishWork)(world.tables, info, building);
  }
}

void damage(const World& world, Json::Value& info, const Building& building, double lifeLeft) {
  Json::Value& record = *building.record;
  if (lifeLeft >= 1) return;
  if (building.category == "landmine") record["m"] = true;
  if (!building.isReal() && building.category != "defense") return;
  if (building.category == "box") return;  // whoever breaks a chest takes it along

  const int64_t now = world.now(), status = toInt(record["status"]);
  // A building already under repair adds nothing, so "lastStatus" keeps the job that the first
  // attack broke off and stays a single pair.
  if (status == kConstruction || status == kUpgrade) {
    record["lastStatus"].append(status);
    // Minus the seconds left, and at least one second: an end at 1200 seen at 1000 gives -200.
    record["lastStatus"].append(std::min<int64_t>(now - toInt(record["st"]), -1));
  }
  // The game shows the life that the time since the start has brought back.
  const auto share = [lifeLeft](int64_t whole) {
    return static_cast<int64_t>(static_cast<double>(whole) * std::max(0.0, lifeLeft));
  };
  const int64_t seconds = toInt(at(rowOf(world.tables, building), "repairTime"));
  beginJob(world.tables, info, building, kRepair, now, seconds);
  // beginJob was needed to stop the clocks at the present; the times are now moved back by the
  // life left. With a quarter left and 400 seconds of repair, it began 100 seconds ago and ends in
  // 300.
  setJob(record, kRepair, now - share(seconds), now - share(seconds) + seconds);
  record["life"] = share(world.tables.buildingLife(building.category, building.name, toInt(record["level"])));
}

// New obstacles come without a place: the game finds one and reports it.
void growObstacles(const World& world, Json::Value& account) {
  Json::Value& info = account["info"];
  const int64_t since = std::max(toInt(at(account, "grown")), toInt(at(info, "u", "regDate")));
  const int64_t due = (world.now() - since) / kObstacleGrowsIn;
  const std::vector<std::string> kinds = at(world.tables.config, "obstacle").getMemberNames();
  if (due < 1 || kinds.empty()) return;
  // Only whole periods are used up: after 70000 seconds two obstacles are due and 12400 seconds
  // count towards the next. Periods beyond the limit of obstacles lapse.
  account["grown"] = since + due * kObstacleGrowsIn;
  int64_t bid = highestBid(info);
  for (int64_t left = std::min(due, kMostObstacles - countOf(info, "obstacle")); left > 0; --left) {
    const std::string& name = kinds[static_cast<size_t>(++bid) % kinds.size()];
    Json::Value& record = into(info, "b", "obstacle", name, "_ab", std::to_string(bid));
    record = newBuilding(world.tables, "obstacle", name, 1);
    record["x"] = record["y"] = 0;
    // Bids count up by one, so every second new obstacle holds the gold that finishClearing pays
    // out.
    record["r"] = bid % 2 == 1;
  }
}

Json::Value chestPrizes() {
  Json::Value prizes;
  for (const auto& [name, count] : {std::pair{"user.gold", 15},
                                    {"user.credit", 200},
                                    {"order.o1", 1},
                                    {"protect.prt1", 1},
                                    {"user.randDiamond", 1}})
    prizes.append(reward(name, count));
  return prizes;
}

void dealChests(const World& world, Json::Value& account) {
  Json::Value& info = account["info"];
  const Season season(world, "a225");
  if (!season.in("hunt") || headquartersLevel(info) < kHeadquartersForChests) return;
  // One deal a round, however often this is called.
  if (toInt(at(account, "chests", "round")) == season.round()) return;
  account["chests"] = Json::objectValue;
  account["chests"]["round"] = season.round();
  // Chests still standing from before count towards the number, so the base is only topped up.
  for (int64_t held = countOf(info, "box"); held < kChestsDealt; ++held) placeChest(world.tables, info);
  account["chests"]["gathered"] = countOf(info, "box");
}

}  // namespace backend
