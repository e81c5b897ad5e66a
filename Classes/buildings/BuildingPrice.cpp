/*
 * Turns a level's table entry into a price, and the price into what is charged, refunded and
 * earned as experience. Changes are made on copies, so the table's values stay as read.
 */
#include "Classes/buildings/BuildingPrice.h"

#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"

BuildingPrice BuildingPrice::of(const Json::Value& levelEntry) {
  return {Resources::from(json::get(levelEntry, "resource")), json::intAt(levelEntry, "gold"),
          json::intAt(levelEntry, "csv"), json::intAt(levelEntry, "time")};
}

BuildingPrice BuildingPrice::ofNextLevel(const DVBuilding* building) {
  BuildingPrice price =
      of(building->levelEntry(building->getLevel() + 1)).withShare(fullSpeedShare(UpgradeShare::Resources));
  price.resources.rc = price.gold = 0;  // no upgrade is paid with these
  return price;
}

BuildingPrice BuildingPrice::withShare(double share) const {
  BuildingPrice price = *this;
  // Gold, csv and time are left as they are.
  for (Resource resource : kResources) price.resources[resource] = truncated(resources[resource] * share);
  return price;
}

// The order of kResources decides when several are above zero.
std::optional<Resource> BuildingPrice::firstUsed() const {
  for (Resource resource : kResources)
    if (resources[resource] > 0) return resource;
  return std::nullopt;
}

Cost BuildingPrice::cost() const {
  if (gold > 0) return {};
  const Resource resource = firstUsed().value_or(Resource::ra);
  return {resource, resources[resource]};
}

Cost BuildingPrice::half() const {
  const Resource resource = firstUsed().value_or(Resource::ra);
  // Whole numbers: half of 101 is 50.
  return {resource, resources[resource] / 2};
}

void BuildingPrice::refundHalf(NetAccount* account) const {
  addStock(account, half().resource, half().amount);
}

// With 2000 of ra and rb together, 600 seconds and 10 rc, the sum is (100 + 100) + 50 = 250.
int BuildingPrice::buildXp() const {
  const double common = static_cast<double>(resources.ra) + resources.rb;
  return addClamped(truncated(common / 20 + time / 6.0), truncated(resources.rc * 100.0 / 20));
}
