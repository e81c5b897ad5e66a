/*
 * Holds the cards of each kind twice: their counts in a JSON stock, and beside it flat lists of
 * keys, one for cards in use and one for those out of date. init splits the server's record into
 * both, and removeCards must clear both, or keysOf would go on listing a card that is gone. A
 * category unknown to find changes nothing and counts as 0.
 */
#include "Classes/core/items/SoldierCardManager.h"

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
  // The joined key must match the one that removeCards builds, time first, or the card could not
  // be taken off the list again.
  kind->inUse.push_back(time + "-" + name);
  kind->stock["inUse"][time][name]["num"] = number;
  return true;
}

SoldierCardManager::Keys SoldierCardManager::keysOf(const std::string& category) {
  Keys keys;
  if (const Kind* kind = find(category))
    for (const Keys* list : {&kind->inUse, &kind->outDate})
      keys.insert(keys.end(), list->begin(), list->end());
  return keys;
}

int SoldierCardManager::countOf(const std::string& category, const std::string& name,
                                const std::string& time) {
  const Kind* kind = find(category);
  if (!kind) return 0;
  return time.empty() ? json::intAt(kind->stock, "outDate", name, "num")
                      : json::intAt(kind->stock, "inUse", time, name, "num");
}

void SoldierCardManager::removeCards(const std::string& category, const std::string& name,
                                     const std::string& time, int number) {
  Kind* kind = find(category);
  if (!kind) return;
  const int had = countOf(category, name, time);
  Json::Value& cards =
      time.empty() ? json::into(kind->stock, "outDate") : json::into(kind->stock, "inUse", time);
  // The rest is written first and decides what follows: of 3 cards, removing 2 leaves 1 and
  // returns below, while removing 3 or more goes on to drop the name and its key.
  json::into(cards, name, "num") = had - number;
  if (had > number) return;
  cards.removeMember(name);
  std::erase(time.empty() ? kind->outDate : kind->inUse, time.empty() ? name : time + "-" + name);
}

bool SoldierCardManager::init(const Json::Value& cards) {
  if (json::isEmpty(cards)) return false;
  const Json::Value& inUse = json::at(cards, "expire", "inUse");
  for (const std::string& time : json::members(inUse))
    for (const std::string& key : json::members(inUse[time])) {
      // A record key reads "category.name"; one that does not split into exactly two parts is
      // skipped.
      const auto parts = split(key, '.');
      if (parts.size() == 2) addCard(parts[0], parts[1], json::intAt(inUse[time][key], "num"), time);
    }
  const Json::Value& outDate = json::at(cards, "expire", "outDate");
  for (const std::string& key : json::members(outDate)) {
    const auto parts = split(key, '.');
    Kind* kind = parts.size() == 2 ? find(parts[0]) : nullptr;
    if (!kind) continue;
    // Cards out of date have no time, so the bare name is their key here and in the stock.
    kind->outDate.push_back(parts[1]);
    kind->stock["outDate"][parts[1]]["num"] = json::intAt(outDate[key], "num");
  }
  return true;
}
