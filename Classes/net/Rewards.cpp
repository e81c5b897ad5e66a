#include "Classes/net/Rewards.h"

#include "Classes/core/Json.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"

void addRewards(const Json::Value& entries) {
  ItemConfig* items = currentItemConfig(true);
  if (!items) return;
  for (const Json::Value& entry : entries) {
    const Json::Value& item = json::get(entry, "n");
    items->addItem(json::textAt(entry, "name"), json::intAt(entry, "num"),
                   item.isNull() ? json::intAt(entry, "gtime") : json::intAt(item, "level"), 0);
  }
}

void addRewardsWithToast(const Json::Value& entries) {
  if (ItemConfig* items = currentItemConfig(true)) items->addItemsFromJson(entries);
}
