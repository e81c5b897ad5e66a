/*
 * Sorts the cards of a server record into kinds by category. Each kind keeps lists for display
 * order and a JSON stock for the numbers, with cards in use filed under their time and expired
 * ones by name alone.
 */
#include "Classes/core/SoldierCardManager.h"

#include "Classes/core/Json.h"
#include "engine/base/Text.h"

SoldierCardManager::Kind* SoldierCardManager::find(const std::string& category) {
  for (Kind& kind : kinds_)
    if (category == kind.category) return &kind;
  return nullptr;
}

bool SoldierCardManager::addCard(const std::string& category, const std::string& name, int number,
                                 const std::string& time) {
  Kind* kind = find(category);
  if (!kind) return false;
  // The list entry joins both parts, as in "1700-tank" for the time "1700" and the name "tank";
  // the number is found in the stock by the same two.
  kind->inUse.push_back(time + "-" + name);
  kind->stock["inUse"][time][name]["num"] = number;
  return true;
}

bool SoldierCardManager::init(const Json::Value& cards) {
  if (json::isEmpty(cards)) return false;
  const Json::Value& inUse = json::at(cards, "expire", "inUse");
  for (const std::string& time : json::members(inUse))
    for (const std::string& key : json::members(inUse[time])) {
      const auto parts = split(key, '.');
      // Keys have the form "category.name". One with more or fewer parts is skipped, and addCard
      // turns away an unknown category.
      if (parts.size() == 2) addCard(parts[0], parts[1], json::intAt(inUse[time][key], "num"), time);
    }
  const Json::Value& outDate = json::at(cards, "expire", "outDate");
  for (const std::string& key : json::members(outDate)) {
    const auto parts = split(key, '.');
    Kind* kind = parts.size() == 2 ? find(parts[0]) : nullptr;
    if (!kind) continue;
    kind->outDate.push_back(parts[1]);
    kind->stock["outDate"][parts[1]]["num"] = json::intAt(outDate[key], "num");
  }
  return true;
}
