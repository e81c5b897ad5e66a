/*
 * Gathers the handlers' tables into one list and runs an action by its name. A Call bundles what a
 * handler needs: the request, the account with shortcuts into its document, and one moment that
 * stays the same throughout.
 */
#include "backend/actions/Actions.h"
#include "backend/actions/Alliance.h"
#include "backend/actions/AllianceEvents.h"

#include <algorithm>

namespace backend {

Call::Call(World& world, Json::Value& account, const Json::Value& params)
    : world(world),
      params(params),
      account(account),
      info(account["info"]),
      user(info["u"]),
      now(world.now()) {}

std::string Call::category() const { return text(at(params, "catogory").isNull() ? "category" : "catogory"); }

Building Call::building() const {
  return {{category(), text("name")}, text("bid"), findBuilding(info, category(), text("name"), text("bid"))};
}

const std::vector<Action>& allActions() {
  // Joined at the first call, not at program start, when tables of other source files might not be
  // built yet.
  static const std::vector<Action> all = [] {
    std::vector<Action> joined;
    for (const std::vector<Action>* table :
         {&kLoginActions, &kBuildingActions, &kHouseholdActions, &kArmyActions, &kHeroActions, &kShopActions,
          &kOpponentActions, &kBattleActions, &kStageActions, &kAllianceActions, &kAllianceTechActions,
          &kAllianceWarActions, &kAllianceInstanceActions, &kEventActions, &kArenaActions, &kContestActions,
          &kSocialActions, &kTutorialActions}) {
      joined.insert(joined.end(), table->begin(), table->end());
    }
    return joined;
  }();
  return all;
}

// The handler works on the account itself; its answer and the call's reply are dropped.
void actAs(World& world, Json::Value& account, const std::string& action, const Json::Value& params) {
  Call call(world, account, params);
  std::ranges::find_if(allActions(), [&](const Action& known) { return action == known.name; })->run(call);
}

}  // namespace backend
