// Time passing on a base.
#include <algorithm>
#include <cmath>
#include <tuple>

#include "backend/Base.h"
#include "backend/Json.h"
#include "backend/Records.h"
#include "backend/Upkeep.h"
#include "backend/actions/Alliance.h"

namespace backend {

namespace {

constexpr int64_t kOrders = 10;  // so many come back by themselves when the player has no VIP level

// Works a queue off until now and returns what came out of it. "pq" is [in production, waiting, ...], each
// {"_n": "group.kind" or false, "_c"}. `takeRoom` is false when there is no room for one more of a kind.
std::vector<std::string> produce(Json::Value& holder, int64_t now,
                                 const std::function<int64_t(const std::string&)>& seconds,
                                 const std::function<bool(const std::string&)>& takeRoom) {
  std::vector<std::string> made;
  Json::Value& queue = holder["pq"];
  // The time at which the first in the queue was begun; a negative one means that no work is done.
  int64_t start = toInt(holder["pt"]);
  if (start < 0) return made;  // resting
  while (queue.isArray() && !queue.empty() && queue[0]["_n"].isString()) {
    const std::string kind = queue[0]["_n"].asString();
    // Begun at 100 with 30 seconds each, at 165 two are ready (130 and 160) and the third, due at
    // 190, goes on.
    if (start + seconds(kind) > now) break;
    if (!takeRoom(kind)) {
      // Otherwise the time spent waiting for room would count as work, and a whole row of them
      // would come out at once when room appears.
      start = now - seconds(kind);  // this one is ready; the wait does nothing for those behind it
      break;
    }
    holder.removeMember("late");
    start += seconds(kind);
    made.push_back(kind);
    // The first place is emptied rather than removed, as it always stands for what is in
    // production. One in production with two of a kind waiting goes to one and one, then to one
    // alone, then to an empty first place, which ends the loop.
    queue[0]["_n"] = false;
    queue[0]["_c"] = 0;
    if (queue.size() < 2 || !queue[1]["_n"].isString()) break;
    queue[0]["_n"] = queue[1]["_n"];
    queue[0]["_c"] = 1;
    addNumber(queue[1]["_c"], -1);
    if (toInt(queue[1]["_c"]) < 1) {
      Json::Value removed;
      queue.removeIndex(1, &removed);
    }
  }
  // Holds the moment at which the last one was ready, not the present, so that seconds already
  // worked on the next one are kept.
  holder["pt"] = start;
  return made;
}

// "c1" of "soilders.c1".
std::string kindOf(const std::string& key) { return key.substr(key.find('.') + 1); }

void trainTroops(const World& world, Json::Value& info, Json::Value& barracks) {
  const auto seconds = [&](const std::string& key) { return secondsToMake(world.tables, info, key); };
  const auto takeRoom = [&](const std::string& key) {
    Json::Value& user = info["u"];
    // Relies on measure() having set both numbers. The population is raised at once so that the
    // next troop in the same run sees it: at 38 of 40, one that takes 2 fits and the next, at 42,
    // has to wait.
    const int64_t after = toInt(user["population"]) + housingOf(world.tables, kindOf(key));
    if (after > toInt(user["maxPopulation"])) return false;
    user["population"] = after;
    return true;
  };
  for (const std::string& key : produce(barracks, world.now(), seconds, takeRoom)) {
    addNumber(troopOf(world.tables, info, kindOf(key))["_c"], 1);
    countTask(world.tables, info, "b4", 1);
  }
}

void makeMissiles(const World& world, Json::Value& info) {
  const Tables& tables = world.tables;
  // The stock covers all kinds and is shared by all bases. takeRoom counts it up itself, because
  // the records change only after produce() returns.
  int64_t stock = 0;
  for (const Json::Value& missile : into(info, "missile", "d")) stock += toInt(at(missile, "n"));
  const int64_t room = missileRoom(tables, info);
  const auto seconds = [&](const std::string& key) { return secondsToMake(tables, info, key); };
  const auto takeRoom = [&](const std::string&) {
    if (stock >= room) return false;
    ++stock;
    return true;
  };
  for (Json::Value& base : into(info, "missile", "b")) {
    for (const std::string& key : produce(base, world.now(), seconds, takeRoom))
      addNumber(missileOf(info, kindOf(key))["n"], 1);
  }
}

// "uw": {"soilders.c1": [start, seconds]}
void finishResearch(const World& world, Json::Value& info, Json::Value& centre) {
  Json::Value& work = centre["uw"];
  if (!work.isObject() || work.empty()) return;
  const std::string key = work.getMemberNames().front();
  const Json::Value& times = work[key];
  // Work with a negative start stays as it is, however much time has passed.
  if (!times.isArray() || toInt(times[0]) < 0 || toInt(times[0]) + toInt(times[1]) > world.now()) return;
  Json::Value& level = key.starts_with("missile.") ? missileOf(info, kindOf(key))["l"]
                                                   : troopOf(world.tables, info, kindOf(key))["level"];
  // A missing level counts as 1, so the first research finished brings level 2.
  level = std::max<int64_t>(1, toInt(level)) + 1;
  work = Json::objectValue;
}

// The hall's hero is healed first, then by level, by grade, and the one who came first. The game has the same
// order.
Json::Value* nextPatient(const Tables& tables, Json::Value& heroes, const std::string& roster) {
  // Returns null when every hero has full life, which ends the loop in heal().
  Json::Value* next = nullptr;
  std::tuple<bool, int64_t, int64_t, int64_t> first;
  for (const std::string& id : keysOf(at(heroes, "data"))) {
    Json::Value& hero = heroes["data"][id];
    if (toInt(at(hero, "life", "v")) >= heroLife(tables, roster, hero)) continue;
    const int64_t grade = toInt(at(tables.config, "hero", "data", roster, toText(at(hero, "c")), "p"));
    // The greatest tuple wins. The id is negated so that the smaller one comes first: -7 is
    // greater than -12.
    const std::tuple turn(id == toText(at(heroes, "at", "id")), toInt(hero["l"]), grade,
                          -toInt(Json::Value(id)));
    if (!next || turn > first) next = &hero, first = turn;
  }
  return next;
}

// Heroes are healed one at a time: when one is whole, the next one's turn begins.
void heal(const World& world, Json::Value& heroes, const std::string& roster) {
  Json::Value* patient = nullptr;
  // A time other than 0 marks the hero under treatment. Without one the loop below does not run,
  // so a first treatment must have been begun elsewhere.
  for (Json::Value& hero : into(heroes, "data"))
    if (toInt(at(hero, "life", "t"))) patient = &hero;
  for (int64_t since = patient ? toInt((*patient)["life"]["t"]) : 0; patient;
       patient = nextPatient(world.tables, heroes, roster)) {
    Json::Value& life = into(*patient, "life");
    const double rate = heroHealing(world.tables, roster, *patient);
    const int64_t full = heroLife(world.tables, roster, *patient);
    const double missing = static_cast<double>(full) - toReal(life["v"]);
    const double healed = rate * static_cast<double>(world.now() - since);
    if (healed < missing) {
      life["v"] = toReal(life["v"]) + healed;  // with its fraction, or every request would cost some life
      life["t"] = world.now();
      return;
    }
    life["v"] = full;
    life["t"] = 0;
    // The time left over goes to the next hero. At a rate of 2 with 50 missing, 25 of 100 seconds
    // are used and the next one gets 75. The rate cannot be 0 here, since healed would then be
    // less than missing.
    if (missing > 0) since += static_cast<int64_t>(missing / rate);
  }
}

void careForHeroes(const World& world, Json::Value& info) {
  const int64_t now = world.now();
  for (const char* roster : kRosters) {
    for (Json::Value& hero : into(info, "hero", "d", roster, "data")) {
      const std::string next = std::to_string(toInt(hero["l"]) + 1);
      const int64_t start = toInt(hero["start"]);
      // A start of 0 means that the hero is not rising. The time is looked up under the level to
      // be reached, so a hero at level 3 needs the row of level 4.
      if (start && start + toInt(at(world.tables.config, "hero", "levelup", roster, next, "t")) <= now) {
        addNumber(hero["l"], 1);
        hero["start"] = 0;
        // Done before heal(), which then finds nothing missing if this hero was the patient and
        // passes all the time on to the next.
        hero["life"]["v"] = heroLife(world.tables, roster, hero);
      }
    }
    heal(world, into(info, "hero", "d", roster), roster);
  }
}

void recoverOrders(const World& world, Json::Value& user) {
  // The setting is taken in minutes, the clock runs in seconds.
  const int64_t interval = 60 * toInt(at(world.tables.config, "commoncfg", "orderRecoverSpeed"));
  const int64_t missing = toInt(user["maxOrder"]) - toInt(user["order"]);
  if (interval < 1 || missing < 1) return;
  const int64_t gained =
      std::clamp<int64_t>((world.now() - toInt(user["lastUseorder"])) / interval, 0, missing);
  addNumber(user["order"], gained);
  // Moves on by whole intervals only, so the rest is not lost: with intervals of 600 seconds, 1500
  // seconds give 2 orders and leave 300 towards the third.
  addNumber(user["lastUseorder"], gained * interval);
}

void openCommandPosts(Json::Value& info, int64_t count) {
  // Called for its effect alone: the entry for each post comes into being, up to the level of the
  // command centre.
  for (int64_t post = 1; post <= std::min(count, kTopHeadquarters); ++post)
    into(info, "hero", "deploy", std::to_string(post));
}

void measure(const World& world, Json::Value& info) {
  Json::Value& user = info["u"];
  // What a base holds without any storage building; the third resource needs one. Everything is
  // counted afresh, so a building that is not finished adds nothing.
  int64_t holds[] = {2000, 2000, 0}, population = 0, beds = 0;
  for (const Building& building : buildings(info)) {
    if (!isFinished(building)) continue;
    const Json::Value& row = rowOf(world.tables, building);
    if (building.category == "commandCenter") openCommandPosts(info, toInt((*building.record)["level"]));
    if (building.category == "house") beds += toInt(at(row, "population"));
    if (building.category != "storage") continue;
    holds[0] += toInt(at(row, "storage", "ra"));
    holds[1] += toInt(at(row, "storage", "rb"));
    holds[2] += toInt(at(row, "storage", "rc"));
  }
  user["maxRa"] = holds[0];
  user["maxRb"] = holds[1];
  user["maxRc"] = holds[2];
  // Adding 0 cuts each stock down to its limit, so the limits must be set first.
  for (const char* resource : kResources) addResource(user, resource, 0);
  for (const std::string& key : into(info, "s").getMemberNames()) {
    population += toInt(at(info, "s", key, "_c")) * housingOf(world.tables, kindOf(key));
  }
  user["population"] = population;
  user["maxPopulation"] = beds + toInt(at(vipRow(world.tables, user), "papulationAdd"));
  user["maxOrder"] = kOrders + toInt(at(vipRow(world.tables, user), "maxOrderAdd"));
}

}  // namespace

int64_t secondsToMake(const Tables& tables, const Json::Value& info, const std::string& key) {
  const size_t point = key.find('.');
  // A missile not yet researched has no level and counts as 1.
  const int64_t level = std::max<int64_t>(1, toInt(at(info, "missile", "d", key, "l")));  // troops: always 1
  const int64_t seconds = toInt(
      at(tables.config, key.substr(0, point), key.substr(point + 1), std::to_string(level), "_data", "t"));
  if (key.substr(0, point) != "missile") return seconds;
  // The technology is a fraction: at 0.25, 100 seconds become 100 / 1.25 = 80.
  const float speed = 1 + static_cast<float>(technology(tables, info, kMissileSpeed));
  return static_cast<int64_t>(static_cast<float>(seconds) / speed);
}

const Json::Value& vipRow(const Tables& tables, const Json::Value& user) {
  return at(tables.config, "vipConfig", toText(at(user, "vip", "level")));
}

void addNumber(Json::Value& value, int64_t amount) { value = toInt(value) + amount; }

int64_t resourceLimit(const Json::Value& user, const std::string& resource) {
  // Taking substr(1) of an empty name would throw.
  if (resource.empty()) return 0;
  // The limit's name comes from the resource's: "ra" gives "maxRa".
  return std::max<int64_t>(0, toInt(at(user, "maxR" + resource.substr(1))));
}

void addResource(Json::Value& user, const std::string& resource, int64_t amount) {
  // What exceeds the limit is lost, and a cost greater than the stock leaves 0.
  user[resource] = std::clamp<int64_t>(toInt(user[resource]) + amount, 0, resourceLimit(user, resource));
}

void addExperience(const Tables& tables, Json::Value& user, int64_t gained) {
  addNumber(user["xp"], gained);
  int64_t level = std::max<int64_t>(1, toInt(user["level"]));
  // Experience is a running total that is not spent, so one gain can raise several levels: if
  // levels 2, 3 and 4 need 100, 250 and 500, a total of 300 leads from 1 to 3. A level whose need
  // is 0 ends the climb, as does level 59.
  while (level < 59 && tables.xpOfLevel(level + 1) > 0 && tables.xpOfLevel(level + 1) <= toInt(user["xp"]))
    ++level;
  user["level"] = level;
  user["maxXp"] = tables.xpOfLevel(level + 1);
}

void settle(const World& world, Json::Value& info) {
  // The order matters. Finished jobs come first so that measure() counts their buildings, and
  // measure() sets the limits on which training and the recovery of orders depend. Research
  // precedes the missiles, whose times depend on their levels.
  finishJobs(world, info);
  measure(world, info);
  for (const Building& building : buildings(info)) {
    Json::Value& record = *building.record;
    if (building.category == "barracks") trainTroops(world, info, record);
    if (building.category == "techcenter") finishResearch(world, info, record);
  }
  makeMissiles(world, info);
  careForHeroes(world, info);
  recoverOrders(world, info["u"]);
}

}  // namespace backend
