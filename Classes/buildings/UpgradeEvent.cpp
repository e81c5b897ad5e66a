/*
 * Tells whether the upgrade event applies to the headquarters level of the base shown, and which
 * share of the usual cost or time is then left. The event's data is read anew on each call, so a
 * change of base or level takes effect at once.
 */
#include "Classes/buildings/UpgradeEvent.h"

#include <algorithm>

#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"

namespace {

int headquartersLevel() { return ask(shownAccount(), &NetAccount::getBasementLevel); }

}  // namespace

bool getIsActiveOpen(const std::string& eventId) {
  return json::has(DvConfig::shared()->getActiveConfig(), eventId);
}

bool getIsFullSpeedUpgradeOpen() {
  const Json::Value event = DvGM::shared()->getNewSpeedUp();
  const int level = headquartersLevel();
  // Both ends of the level range belong to it.
  return getIsActiveOpen(kUpgradeEvent) && level >= json::intAt(event, "minbl") &&
         level <= json::intAt(event, "maxbl");
}

double fullSpeedShare(UpgradeShare of) {
  if (!getIsFullSpeedUpgradeOpen()) return 1;
  // A local that must outlive shares, which may refer into it.
  const Json::Value event = DvGM::shared()->getNewSpeedUp();
  const Json::Value& shares = json::at(event, "discount", std::to_string(headquartersLevel()));
  // The order of UpgradeShare is the order in the list: Resources 0, Time 1, Gold 2. A list too
  // short for the index leaves the full cost.
  const int index = static_cast<int>(of);
  return index < json::size(shares) ? json::toDouble(json::get(shares, index)) : 1;
}

int goldInFullSpeedEvent(int gold) {
  // The product is cut down to a whole number: at a share of 0.5, 5 gold become 2, and 1 gold
  // becomes 0 and is raised to 1.
  return gold > 0 ? std::max(1, static_cast<int>(gold * fullSpeedShare(UpgradeShare::Gold))) : gold;
}
