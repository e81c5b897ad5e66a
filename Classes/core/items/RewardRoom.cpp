/*
 * Works out how much more of a reward the own base can hold, as capacity less stock.
 */
#include "Classes/core/items/RewardRoom.h"

#include <algorithm>

#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"

int roomAtHome(Resource resource) {
  // A stock of 1200 in storages for 1000 gives 0, not -200.
  return std::max(0,
                  addClamped(capacityOf(ownAccount(), resource), -int64_t{stockOf(ownAccount(), resource)}));
}

int roomForReward(const std::string& key) {
  for (const Resource resource : kResources)
    if (key == std::string("resource.") + keyOf(resource)) return roomAtHome(resource);
  return INT_MAX;
}
