// Troops, heroes and goods of an account.
#include <algorithm>
#include <cmath>

#include "backend/Base.h"
#include "backend/Json.h"
#include "backend/Receipt.h"
#include "backend/Records.h"

namespace backend {

Json::Value makeTroop(const Tables& tables, const std::string& kind, int64_t count, int64_t level) {
  Json::Value troop;
  troop["_c"] = count;
  troop["level"] = level;
  troop["u"] = true;
  troop["chnum"] = troop["lst"] = 0;
  for (const char* value : {"d", "df", "l", "s"}) {
    Json::Value& attribute = troop["attr"][value];
    attribute["_p"] = 1;
    const Json::Value& base = at(tables.config, "soilderP", "soilders." + kind, value, "1", "base");
    // The table holds a list here, of which the first item counts; a kind that the table lacks
    // gets 0.
    attribute["base"] = base.isArray() && !base.empty() ? base[0] : Json::Value(0);
    attribute["equipment"] = 0;
  }
  return troop;
}

// A value at a level, from the tables' pair [value at level 1, gain with each level].
static double atLevel(const Json::Value& pair, int64_t level) {
  // The pair [100, 20] gives 100 + 20 * 2 = 140 at level 3. A missing or short pair gives 0.
  if (!pair.isArray() || pair.size() < 2) return 0;
  return pair[0].asDouble() + pair[1].asDouble() * static_cast<double>(level - 1);
}

// Reads the hero's "c" and "l" and nothing else of it, and drops the fraction.
int64_t heroLife(const Tables& tables, const std::string& roster, const Json::Value& hero) {
  return static_cast<int64_t>(
      atLevel(at(tables.config, "hero", "data", roster, toText(at(hero, "c")), "l"), toInt(at(hero, "l"))));
}

double heroHealing(const Tables& tables, const std::string& roster, const Json::Value& hero) {
  return atLevel(at(tables.config, "hero", "data", roster, toText(at(hero, "c")), "pl"),
                 toInt(at(hero, "l")));
}

// An empty skill means the one that belongs to the type; any other is taken as given. The type
// must not be empty, since its number is read from the second character on.
Json::Value makeHero(const Tables& tables, const std::string& roster, const std::string& type, int64_t level,
                     std::string skill) {
  Json::Value hero;
  hero["c"] = type;
  hero["l"] = level;
  hero["start"] = 0;
  // heroLife looks up type and level in the hero itself, so both have to be set before this line.
  hero["life"]["v"] = heroLife(tables, roster, hero);
  hero["life"]["t"] = 0;
  // Each type has its skill; there are fewer skills than types.
  const Json::Value& skills = at(tables.config, "heroSkill");
  const int64_t number = toInt(Json::Value(type.substr(1)));
  // Numbers beyond the last skill start again at the first: with 10 skills, type number 12 gives 1
  // + 11 % 10 = 2, thus "k2".
  if (skill.empty()) skill = "k" + std::to_string(skills.empty() ? 1 : 1 + (number - 1) % skills.size());
  const std::string grade = toText(at(tables.config, "hero", "data", roster, type, "p"));
  hero["skill"]["c"]["sid"] = skill;
  for (const char* value : {"d", "df", "l", "s"})
    hero["skill"]["c"]["add"][value] = at(skills, skill, "add", grade);
  for (const char* line : {"atrAtk", "atrDef", "atrHlp", "atrCri"}) hero["command"]["jft"][line] = 0;
  hero["command"]["xp"] = hero["command"]["bt"] = hero["command"]["bhn"] = 0;
  hero["command"]["lv"] = 1;
  return hero;
}

Json::Value reward(const std::string& name, int64_t count, int64_t level) {
  Json::Value entry;
  entry["name"] = name;
  entry["num"] = count;
  // Level 0 leaves the member out, and give then reads the level as 1.
  if (level) entry["n"]["level"] = level;
  return entry;
}

// Books one entry by the part of its name before the first dot; the rest of the name says which
// thing it is. The entry itself is amended with what was decided here, such as the ids of new
// equipment, so the caller can pass it on to the game.
static void give(World& world, Json::Value& info, Json::Value& entry) {
  const std::string key = toText(at(entry, "name"));
  const std::string category = key.substr(0, key.find('.'));
  const std::string name = key.find('.') == std::string::npos ? "" : key.substr(key.find('.') + 1);
  const int64_t count = toInt(at(entry, "num"));
  const int64_t level = std::max<int64_t>(1, toInt(at(entry, "n", "level")));
  Json::Value& user = info["u"];
  if (category == "user") {
    addNumber(user[name], count);
  } else if (category == "resource") {
    addResource(user, name, count);
  } else if (category == "diamond") {
    // Counted apart for each level, with the level as key.
    addNumber(into(info, "a", "dia", name)[std::to_string(level)], count);
  } else if (category == "equipment") {
    // Written back because an entry without a level was read as level 1.
    entry["n"]["level"] = level;
    entry["ids"] = Json::arrayValue;
    // Each piece is a record of its own under a new id, so one entry makes 100 pieces at most.
    for (int64_t i = 0; i < std::min<int64_t>(count, 100); ++i) {
      const int64_t id = world.newId();
      Json::Value& piece = into(info, "a", "equipment", std::to_string(id));
      piece["name"] = name;
      piece["level"] = level;
      piece["type"] = at(world.tables.config, "equipment", name, std::to_string(level), "type");
      entry["ids"].append(id);
    }
  } else if (category == "hero") {
    // The name plays no part here: all heroes' entries add to one common count.
    addNumber(into(info, "hero")["soul"], count);
  } else if (category == "soilders") {
    addNumber(troopOf(world.tables, info, name)["_c"], count);
  } else if (at(world.tables.config, "specialcard", category).isObject()) {
    // Cards lie under the second of their grant. The game sets the count there, so no two grants share one.
    Json::Value& cards = into(info, "g", "specialcard", "expire", "inUse");
    // Goes back second by second while the same card already lies there: two grants of one card in
    // second 1000 end up under 1000 and 999. Different cards may share a second.
    int64_t granted = world.now();
    while (!at(cards, std::to_string(granted), key).isNull()) --granted;
    entry["gtime"] = granted;
    into(cards, std::to_string(granted), key)["num"] = count;
  } else {
    addNumber(into(info, "g", category, name)["1"], count);
  }
}

// Takes a list or an object of entries, and nothing happens for null. The entries are not const
// because give writes into them.
void giveAll(World& world, Json::Value& info, Json::Value& entries) {
  if (!entries.isArray() && !entries.isObject()) return;
  for (Json::Value& entry : entries) give(world, info, entry);
}

// Drops goods that are used up and moves cards whose time is over to "outDate". The loops run over
// copies of the keys, so members can be removed on the way.
void tidyGoods(const World& world, Json::Value& info) {
  Json::Value& goods = into(info, "g");
  for (const std::string& category : keysOf(goods)) {
    // Cards have no count under "1", so the loop below would take them all for used up.
    if (category == "specialcard") continue;
    for (const std::string& name : keysOf(goods[category])) {
      if (toInt(at(goods, category, name, "1")) < 1) goods[category].removeMember(name);
    }
  }
  for (const std::string& granted : keysOf(at(goods, "specialcard", "expire", "inUse"))) {
    Json::Value& cards = goods["specialcard"]["expire"];
    Json::Value& grant = cards["inUse"][granted];
    for (const std::string& key : keysOf(grant)) {
      const size_t point = key.find('.');
      const int64_t count = toInt(at(grant, key, "num"));
      const int64_t lasts = toInt(
          at(world.tables.config, "specialcard", key.substr(0, point), key.substr(point + 1), "expire"));
      // A card granted at 1000 that lasts 3600 stays up to 4599 and goes at 4600.
      if (count > 0 && toInt(Json::Value(granted)) + lasts > world.now()) continue;
      // The grants' seconds are not kept here: expired cards of one key add up to a single count.
      // Cards that were used up just vanish.
      if (count > 0) addNumber(into(cards, "outDate", key)["num"], count);
      grant.removeMember(key);
    }
    // Must come last, as it destroys what "grant" refers to.
    if (grant.empty()) cards["inUse"].removeMember(granted);
  }
}

// --- Gold for money

void addBoughtGold(const Tables& tables, Json::Value& user, int64_t gold) {
  Json::Value& vip = user["vip"];
  addNumber(vip["tradeSum"], gold);
  // One purchase can raise several levels. The sum is never reset, so each cost is compared with
  // all gold bought so far: with costs of 100 and 500, a sum of 600 leads from level 0 to 2. The
  // loop ends at the first level that the table lacks.
  for (;; addNumber(vip["level"], 1)) {
    const Json::Value& next = at(tables.config, "vipConfig", std::to_string(toInt(vip["level"]) + 1));
    if (!next.isObject() || toInt(vip["tradeSum"]) < toInt(at(next, "needCost"))) return;
  }
}

// Returns the gold that an event adds to a purchase. The events are those of the player's last log-in, since
// his game knows no others.
static int64_t takeBonus(Json::Value& info, bool monthCard, int64_t gold) {
  // A month card does not use up the first doubling; it goes on to the other event below.
  if (!monthCard && toBool(at(info, "z", "a5", "firstDouble"))) {
    info["z"]["a5"]["firstDouble"] = false;
    info["fun"]["firstDoubleSpent"] = true;
    return gold;
  }
  const Json::Value& times = at(info, "z", "a103", "times");
  // Without such an event both numbers read as 0, so there is no bonus.
  if (toInt(at(times, "used")) >= toInt(at(times, "total"))) return 0;
  Json::Value& event = info["z"]["a103"];
  addNumber(event["times"]["used"], 1);
  info["fun"].removeMember("bonusTaken");  // it may be that of an earlier round
  // Kept under the round's "st", so that the count can be told from that of another round.
  info["fun"]["bonusTaken"][toText(event["st"])] = event["times"]["used"];
  // Rounded up: a "goldFix" of 0.25 on 990 gold is 247.5 and adds 248.
  return static_cast<int64_t>(std::ceil(toReal(event["goldFix"]) * static_cast<double>(gold)));
}

Receipt sellGold(const World& world, Json::Value& info, const std::string& product) {
  const int64_t gold = toInt(at(world.tables.config, "gold", product, "add"));
  // An unknown product reads as 0 gold and changes nothing in the account.
  if (gold < 1) return {};
  Json::Value& user = info["u"];
  const bool monthCard = product == "f1";
  if (monthCard) {
    Json::Value& end = into(info, "fun", "monthcard")["et"];
    // A running card is extended from its end, an expired or new one from now: with 5 days left
    // the new end is 35 days away.
    end = std::max(toInt(end), world.now()) + 30 * kDay;
  }
  // The old level is read before addBoughtGold can raise it, since the receipt compares the two.
  // The bonus is added to the gold in hand but not to the sum that the level depends on.
  const int64_t level = toInt(at(user, "vip", "level")), bonus = takeBonus(info, monthCard, gold);
  addBoughtGold(world.tables, user, gold);
  addNumber(user["gold"], gold + bonus);
  return {gold + bonus, monthCard || bonus > 0 || toInt(at(user, "vip", "level")) > level};
}

}  // namespace backend
