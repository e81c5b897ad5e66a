/*
 * Turns two configuration texts into JSON and answers lookups from the result. `init` replaces
 * `config_`, points the section members into that tree, then copies selected sections into
 * regrouped objects for buildings, props and buffs. The level lookups read `config_` directly, so
 * `init` has to come first.
 */
#include "Classes/core/DvConfig.h"

#include <algorithm>
#include <utility>

#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Scramble.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/core/items/SoldierCardManager.h"
#include "engine/base/Log.h"
#include "engine/base/Singleton.h"
#include "engine/system/Files.h"

namespace {

// The writable directory's copy of a table, which an update may have brought, comes before the packaged one.
std::string readNewest(const char* name) {
  const Files& files = Files::shared();
  // A file that can't be read counts as empty text, so the failure surfaces in `parseTable`, not
  // here.
  return files.read(files.newestPath(name)).value_or("");
}

Json::Value parseTable(const std::string& text) {
  bool parsed = false;
  Json::Value table = json::parse(text, parsed);
  if (!parsed) {
    warn("Json::Reader Parse Error!");
    CHECK_THAT(parsed);
  }
  return table;
}

// Some members of a section, as an object of their own.
Json::Value pick(const Json::Value& section, std::initializer_list<const char*> names) {
  // Holds copies, so the result stays intact when `config_` is replaced, and changing it leaves
  // the section as it was.
  Json::Value result(Json::objectValue);
  for (const char* name : names) result[name] = json::get(section, name);
  return result;
}

}  // namespace

DvConfig* DvConfig::shared() { return Singleton<DvConfig>::get(); }

// Asked for again by every loading: an update may have brought other tables. Models that were made from the
// old ones must be gone by then.
bool DvConfig::init() {
  std::string tables = readNewest("config.dat");
  const std::string rewards = readNewest("dailyReward.json");
  static size_t known = 0;
  // Hashed while still scrambled, and before `tables` is moved from below. One hash covers both
  // texts, so a change in either has both parsed again.
  const size_t found = std::hash<std::string>()(tables + rewards);
  // `exchange` remembers the new hash even when parsing follows. The early return also leaves
  // values given through the setters, such as the basement map, as they are.
  if (std::exchange(known, found) == found && !config_.isNull()) return true;

  const ServerSettings& settings = ServerSettings::shared();
  config_ = parseTable(unscramble(std::move(tables), settings.scrambleEven, settings.scrambleOdd));
// Assigning `config_` frees the nodes the old pointers led to, so every section has to be pointed
// anew right after it.
#define SECTION(Name, member) Name##_ = &json::get(config_, member);
  CONFIG_SECTIONS(SECTION)
#undef SECTION

  const Json::Value& common = json::get(config_, "commoncfg");
  magicRecoverSpeed_ = json::intAt(common, "magicRecoverSpeed") * 60;  // minutes in the file
  orderRecoverSpeed_ = json::intAt(common, "orderRecoverSpeed") * 60;
  attackFriendOrder_ = json::intAt(common, "attackFriendOrder");

  // A copy, because "data" is removed from it while `getHeroDataConfig` still reads that member
  // from `config_`.
  heroesWithoutData_ = getHeroesConfig();
  if (heroesWithoutData_.isObject()) heroesWithoutData_.removeMember("data");
  buildings_ =
      pick(config_, {"producer", "storage",     "house",     "barracks",      "techcenter", "tower",
                     "defense",  "landmine",    "ornament",  "basement",      "obstacle",   "bastion",
                     "herohall", "missilebase", "abasement", "commandCenter", "aproducer",  "amissilebase",
                     "ahouse",   "acreditbase", "aherobase", "abattlebase",   "box"});
  props_ = pick(config_, {"protect", "suite", "diamond", "magic", "order", "gold", "buyResource", "vipcard"});
  const Json::Value& cards = json::get(config_, "specialcard");
  // The card categories lie one level deeper in the file; here they become direct members beside
  // the other props.
  for (const char* name : SoldierCardManager::kCategories) props_[name] = json::get(cards, name);
  basementMap_ = json::get(config_, "basementMap");
  setEdaTime(json::intAt(config_, "allianceConfig", "exitAllianceCD"));
  for (const char* group : kBuffGroups) buffs_[group] = json::get(config_, group);

  dailyReward_ = parseTable(rewards);
  return true;
}

const Json::Value& DvConfig::getHeroDataConfig() const { return json::get(getHeroesConfig(), "data"); }
const Json::Value& DvConfig::getHeroWindowConfig() const { return json::get(getHeroesConfig(), "window"); }

int DvConfig::userXpByLevel(int level) const {
  return json::intAt(config_, "level", std::to_string(level), "xp");
}
int DvConfig::userMaxOrderByLevel(int level) const {
  return json::intAt(config_, "level", std::to_string(level), "maxOrder");
}
int DvConfig::userMaxMagicByLevel(int level) const {
  return json::intAt(config_, "level", std::to_string(level), "maxMagic");
}
const Json::Value& DvConfig::attackBarrierInfoByLevel(int level) const {
  return json::at(config_, "attackBarrier", std::to_string(level));
}

int DvConfig::getCreditByDamagePersent(int attackerLevel, int defenderLevel, float fraction) const {
  // Subtracted in 64 bits so that extreme levels can't overflow. The base is 60 plus 5 a level the
  // defender is ahead, held within 30 to 80: attacker 10 against defender 12 gives 70.
  const int64_t ahead = static_cast<int64_t>(defenderLevel) - attackerLevel;
  const auto base = static_cast<float>(std::clamp<int64_t>(60 + 5 * ahead, 30, 80));
  if (fraction < 0.5f) return 0;
  // The share of the base runs from 0.2 at half damage to 0.6 at full: a base of 70 pays 14 at 0.5
  // and 42 at 1.0.
  return truncated(static_cast<float>(base * ((fraction - 0.5) * 0.8 + 0.2)));
}

std::string DvConfig::getSoldierPathByName(const std::string& name, const std::string& kind) const {
  // Any other kind yields the bare path without an extension.
  const char* suffix = kind == "plist" ? ".plist" : kind == "pvr" ? ".pvr.ccz" : "";
  return getSoldierPath() + "/soldier_" + name + suffix;
}
