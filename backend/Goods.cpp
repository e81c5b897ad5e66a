// Troops, heroes and goods of an account.
#include <algorithm>

#include "backend/Base.h"
#include "backend/Json.h"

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
    attribute["base"] = base.isArray() && !base.empty() ? base[0] : Json::Value(0);
    attribute["equipment"] = 0;
  }
  return troop;
}

// The first of a table's pair [at level 1, gain a level], carried on to a level.
static double atLevel(const Json::Value& pair, int64_t level) {
  if (!pair.isArray() || pair.size() < 2) return 0;
  return pair[0].asDouble() + pair[1].asDouble() * static_cast<double>(level - 1);
}

int64_t heroLife(const Tables& tables, const std::string& roster, const Json::Value& hero) {
  return static_cast<int64_t>(
      atLevel(at(tables.config, "hero", "data", roster, toText(at(hero, "c")), "l"), toInt(at(hero, "l"))));
}

double heroHealing(const Tables& tables, const std::string& roster, const Json::Value& hero) {
  const Json::Value& rate = at(tables.config, "hero", "data", roster, toText(at(hero, "c")), "pl");
  return rate.isArray() ? toReal(rate[0]) + toReal(rate[1]) * (toReal(at(hero, "l")) - 1) : 0;
}

Json::Value makeHero(const Tables& tables, const std::string& roster, const std::string& type, int64_t level,
                     std::string skill) {
  Json::Value hero;
  hero["c"] = type;
  hero["l"] = level;
  hero["start"] = 0;
  hero["life"]["v"] = heroLife(tables, roster, hero);
  hero["life"]["t"] = 0;
  // Each type has its skill; there are fewer skills than types.
  const Json::Value& skills = at(tables.config, "heroSkill");
  const int64_t number = toInt(Json::Value(type.substr(1)));
  if (skill.empty()) skill = "k" + std::to_string(skills.empty() ? 1 : 1 + (number - 1) % skills.size());
  const std::string grade = toText(at(tables.config, "hero", "data", roster, type, "p"));
  hero["skill"]["c"]["sid"] = skill;
  for (const char* value : {"d", "df", "l", "s"}) {
    hero["skill"]["c"]["add"][value] = at(skills, skill, "add", grade);
    hero["command"]["jft"][std::string("atr") + (value[0] == 'd'   ? value[1] ? "Def" : "Atk"
                                                 : value[0] == 'l' ? "Hlp"
                                                                   : "Cri")] = 0;
  }
  hero["command"]["xp"] = hero["command"]["bt"] = hero["command"]["bhn"] = 0;
  hero["command"]["lv"] = 1;
  return hero;
}

Json::Value reward(const std::string& name, int64_t count, int64_t level) {
  Json::Value entry;
  entry["name"] = name;
  entry["num"] = count;
  if (level) entry["n"]["level"] = level;
  return entry;
}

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
    addNumber(into(info, "a", "dia", name)[std::to_string(level)], count);
  } else if (category == "equipment") {
    entry["ids"] = Json::arrayValue;
    for (int64_t i = 0; i < std::min<int64_t>(count, 100); ++i) {
      const int64_t id = world.newId();
      Json::Value& piece = into(info, "a", "equipment", std::to_string(id));
      piece["name"] = name;
      piece["level"] = level;
      piece["type"] = at(world.tables.config, "equipment", name, std::to_string(level), "type");
      entry["ids"].append(id);
    }
  } else if (category == "hero") {
    addNumber(into(info, "hero")["soul"], count);
  } else if (category == "soilders") {
    Json::Value& troop = info["s"][key];
    if (!troop.isObject()) troop = makeTroop(world.tables, name, 0, 1);
    addNumber(troop["_c"], count);
  } else if (at(world.tables.config, "specialcard", category).isObject()) {
    // Cards lie under the second at which they expire.
    const int64_t lasts = toInt(at(world.tables.config, "specialcard", category, name, "expire"));
    const int64_t until = (world.now() + lasts) / kDay * kDay;
    entry["gtime"] = until;
    addNumber(into(info, "g", "specialcard", "expire", "inUse", std::to_string(until), key)["num"], count);
  } else {
    addNumber(into(info, "g", category, name)["1"], count);
  }
}

void giveAll(World& world, Json::Value& info, Json::Value& entries) {
  if (!entries.isArray() && !entries.isObject()) return;
  for (Json::Value& entry : entries) give(world, info, entry);
}

}  // namespace backend
