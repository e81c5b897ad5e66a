/*
 * Looks up VIP privileges in the configuration, for a given level or for the player's own. One
 * table says for each privilege key where its value stands in a level's entry, which values count
 * and how it may be read. A value that fails its test is treated as absent, so the readers have
 * one case to handle, null. The getters for the own level go through ownPrivilege, while
 * getVipInfoByLevel walks the whole table for the level it is given.
 */
#include "Classes/core/progress/VipInfo.h"

#include "Classes/core/Ask.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"

namespace {

// What a configured value must be to count as a privilege.
bool isPositive(const Json::Value& value) { return json::toInt(value) > 0; }
bool isNotZero(const Json::Value& value) { return json::toInt(value) != 0; }
// Both ends are excluded: 0.8 counts, but 1 would reduce nothing and 0 would leave no price at
// all.
bool isDiscount(const Json::Value& value) { return json::toDouble(value) > 0 && json::toDouble(value) < 1; }
bool hasMembers(const Json::Value& value) { return json::size(value) > 0; }
bool isPair(const Json::Value& value) { return json::size(value) == 2; }
// Stricter than isPair: the pair [0, 5] passes there and fails here.
bool isPositivePair(const Json::Value& value) {
  return isPair(value) && json::floatAt(value, 0) > 0 && json::floatAt(value, 1) > 0;
}

enum class ReadAs { Number, Discount, Pair, Listed };  // Listed: only the VIP window shows it

constexpr struct Privilege {
  const char* key;
  const char* field;
  bool (*counts)(const Json::Value&);
  ReadAs readAs;
  const char* subField = nullptr;

  // Returns a reference into the configuration or to the shared null, so the entry must outlive
  // its use.
  const Json::Value& at(const Json::Value& entry) const {
    const Json::Value& value = subField ? json::at(entry, field, subField) : json::at(entry, field);
    return counts(value) ? value : json::kNull;
  }
} kPrivileges[] = {
    {kVipAr, "r", hasMembers, ReadAs::Listed},
    {kVipTakeResource, "takeResourceRare", isPair, ReadAs::Pair},
    {kVipTakeResourceRc, "takeResourceRcRare", isPositivePair, ReadAs::Pair},
    {kVipExpireCredit, "expirecredit", isPositive, ReadAs::Number},
    {kVipMaxOrderAdd, "maxOrderAdd", isPositive, ReadAs::Number},
    {kVipPopulationAdd, "papulationAdd", isPositive, ReadAs::Number},
    {kVipEquipDiscount, "equipDiscount", isDiscount, ReadAs::Discount},
    {kVipSoldierDiscount, "soilderDiscount", isDiscount, ReadAs::Discount},
    {kVipHeroSoulDiscount, "upHeroSoulDiscount", isDiscount, ReadAs::Discount},
    {kVipHeroRepairDiscount, "reHeroSpeedDiscount", isDiscount, ReadAs::Discount},
    {kVipSpeedBuild, "speedbuild", isPositive, ReadAs::Number},
    {kVipCheckBattleTime, "checkBattleTime", isPositive, ReadAs::Number},
    {kVipDefenseAdd, "defenseAdd", isPositive, ReadAs::Number},
    {kVipLandmineAdd[0], "landmineAdd", isNotZero, ReadAs::Number, "l1"},
    {kVipLandmineAdd[1], "landmineAdd", isNotZero, ReadAs::Number, "l2"},
    {kVipLandmineAdd[2], "landmineAdd", isNotZero, ReadAs::Number, "l3"},
    {kVipLandmineAdd[3], "landmineAdd", isNotZero, ReadAs::Listed, "l4"},
    {kVipUpgradeAllWalls, "upgradeAllWall", isPositive, ReadAs::Number},
    {kVipCollectAll, "getAllRes", isPositive, ReadAs::Listed},
};

// The level is 64 bits wide so that a caller can add 1 to any int without overflow. Levels below 1
// have no entry.
const Json::Value& entryOf(int64_t level) {
  return level < 1 ? json::kNull : json::get(DvConfig::shared()->getVipInfoConfig(), std::to_string(level));
}

// The kind must match as well as the key: a discount asked for as a number finds no row and gives
// null, as does a Listed privilege, which no getter for the own level asks for.
const Json::Value& ownPrivilege(const std::string& key, ReadAs readAs) {
  for (const Privilege& privilege : kPrivileges)
    if (key == privilege.key && readAs == privilege.readAs) return privilege.at(entryOf(ownVipLevel()));
  return json::kNull;
}

float ownPair(const char* key, int index) { return json::floatAt(ownPrivilege(key, ReadAs::Pair), index); }

}  // namespace

Json::Value VipInfo::getVipInfoByLevel(int level) {
  Json::Value info;
  if (level < 1) return info;
  for (const Privilege& privilege : kPrivileges)
    if (const Json::Value& value = privilege.at(entryOf(level)); !value.isNull()) info[privilege.key] = value;
  // An ornament is listed only at the very level that unlocks it: one with needVipLevel 3 appears
  // for level 3 but not for level 4.
  const Json::Value& ornaments = json::get(DvConfig::shared()->getBuildingConfig(), "ornament");
  for (const std::string& name : json::members(ornaments))
    if (json::intAt(ornaments, name, "1", "needVipLevel") == level)
      info[kVipOrnament].append("ornament." + name);
  return info;
}

Json::Value VipInfo::getVipDailyReward(int level) {
  const Json::Value& reward = json::get(entryOf(level), "r");
  return hasMembers(reward) ? reward : json::kNull;
}

int VipInfo::getVipAddNumberValue(const std::string& key) {
  return json::toInt(ownPrivilege(key, ReadAs::Number));
}

float VipInfo::getVipDiscountValue(const std::string& key) {
  const Json::Value& factor = ownPrivilege(key, ReadAs::Discount);
  // Null has to become 1, the factor that changes nothing; a factor of 0.8 turns a cost of 100
  // into 80.
  return factor.isNull() ? 1 : json::toFloat(factor);
}

// In both pairs, index 0 is the chance and index 1 the size.
float VipInfo::getVipResourceAddRate() { return ownPair(kVipTakeResource, 0); }
float VipInfo::getVipResourceAddPercent() { return ownPair(kVipTakeResource, 1); }
float VipInfo::getVipRcAddRate() { return ownPair(kVipTakeResourceRc, 0); }
float VipInfo::getVipRcAddPercent() { return ownPair(kVipTakeResourceRc, 1); }

int VipInfo::getNextVipNeedGoldValue() { return json::intAt(entryOf(int64_t{ownVipLevel()} + 1), kNeedCost); }

// Searches upwards, so the lowest sufficient level wins: if level 3 allows walls up to 5 and level
// 6 up to 8, wall 7 needs level 6. With 10 entries and none sufficient the result is 11. The
// entries must be numbered from 1 without gaps, since their count is the upper bound.
int VipInfo::upgradeWallNeedVipLevel(int wallLevel) {
  const int levels = json::size(DvConfig::shared()->getVipInfoConfig());
  for (int level = 1; level <= levels; ++level) {
    // The null test keeps a level without the privilege from being read as one that allows walls
    // up to 0.
    const Json::Value& highestWall = json::get(entryOf(level), "upgradeAllWall");
    if (!highestWall.isNull() && json::toInt(highestWall) >= wallLevel) return level;
  }
  return levels + 1;
}

int ownVipLevel() { return ask(ownAccount(), &NetAccount::getVipLevel); }
