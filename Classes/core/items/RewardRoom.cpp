#include "Classes/core/items/RewardRoom.h"

#include <algorithm>

#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/map/CurrentBody.h"

int roomForReward(const std::string& key) {
  for (const Resource resource : kResources)
    if (key == std::string("resource.") + keyOf(resource))
      return std::max(
          addClamped(capacityOf(ownAccount(), resource), -int64_t{stockOf(ownAccount(), resource)}), 0);
  return INT_MAX;
}
