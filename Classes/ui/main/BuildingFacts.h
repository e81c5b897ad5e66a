// What the information panel (BuildingFacts.cpp) and the upgrade panel (BuildingFacts_upgrade.cpp) say of a
// building.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

class DVBuilding;
class DVTower;

struct AttributeRow {
  int type;  // a kPXProgressType
  float y;
  std::string text;
  float now, next = 0;  // per cent
};
using AttributeRows = std::vector<AttributeRow>;

// One member of the level table at the building's level, the next, and the highest that is switched on.
struct LevelValues {
  double current, next, top;
};
LevelValues levelValues(const DVBuilding* building, const char* member, const char* inner = nullptr);

// --- The building as it is
AttributeRows infoRows(DVBuilding* building, int code);
std::vector<std::string> combatFacts(DVBuilding* building);  // of a tower or a mine: "title+++value"
LevelValues hitValues(const DVTower* tower);                 // the damage of a shot, by its mode
int vipHousing();

struct UnitStack {
  std::string key;
  int count, level;
  bool operator==(const UnitStack&) const = default;
};
std::vector<UnitStack> housedTroops();
std::vector<UnitStack> donatedTroops();
std::vector<UnitStack> stockedMissiles();

// --- What the next level brings
AttributeRows upgradeRows(DVBuilding* building, int code);

struct Unlock {
  std::string kind;  // "tower.t1"
  int more;
  bool isNew;
  bool operator==(const Unlock&) const = default;
};
// From the "unlock" members of two levels: new kinds first, then by how many more there may be.
std::vector<Unlock> unlocksBetween(const Json::Value& current, const Json::Value& next);
