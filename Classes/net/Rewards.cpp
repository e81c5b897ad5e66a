/*
 * Puts rewards from the server's replies into the inventory that currentItemConfig returns.
 * addRewards takes the entries apart itself, while addRewardsWithToast leaves the list to
 * addItemsFromJson. Without an inventory both do nothing, and the rewards are not kept for later.
 */
#include "Classes/net/Rewards.h"

#include <algorithm>

#include "Classes/core/Json.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"

void addRewards(const Json::Value& entries) {
  ItemConfig* items = currentItemConfig(true);
  if (!items) return;
  for (const Json::Value& entry : entries) {
    const Json::Value &item = json::get(entry, "n"), &ids = json::get(entry, "ids");
    // With an object under n the number is its level, otherwise the entry's gtime; addItem takes
    // both in the same argument.
    const int levelOrTime = item.isNull() ? json::intAt(entry, "gtime") : json::intAt(item, "level");
    // An entry without ids still gets one round, while three ids make three addItem calls, each
    // with the entry's full num.
    for (int i = 0; i < std::max(json::size(ids), 1); ++i)  // each piece of equipment has an id
      items->addItem(json::textAt(entry, "name"), json::intAt(entry, "num"), levelOrTime,
                     json::intAt(ids, i));
  }
}

void addRewardsWithToast(const Json::Value& entries) {
  if (ItemConfig* items = currentItemConfig(true)) items->addItemsFromJson(entries);
}
