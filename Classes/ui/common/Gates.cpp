/*
 * Decides whether an action may go on, and where it may not, mostly tells the player why by a
 * toast or a dialog. Plain checks go through refused, which reports just the first reason that
 * holds, so the order of a list decides what the player hears. mayAttack goes through its needs in
 * the same way. replyOk and prepareRevenge judge what the server has answered, and the latter also
 * marks the next battle as a revenge.
 */
#include "Classes/ui/common/Gates.h"

#include <algorithm>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Orders.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Loss.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

bool refused(std::initializer_list<Refusal> refusals) {
  // All conditions were worked out before the call, so a later one can't count on an earlier one
  // having been false.
  const Refusal* first = std::ranges::find(refusals, true, &Refusal::holds);
  if (first == refusals.end()) return false;
  // Reads the first character of the key, which therefore must not be null.
  if (*first->key) toast(first->key);
  return true;
}

bool refusedAsTooMuch(const Resources& gift) {
  const auto waits = [&](Resource which) {
    const int room = roomAtHome(which), capacity = capacityOf(ownAccount(), which);
    // With a capacity of 1000 and room for 300, a gift of 500 waits. One of 5000 could never fit,
    // so it waits only while the room is 0, and not at all where the capacity is 0 too.
    return gift[which] > room && (gift[which] <= capacity || (room == 0 && capacity > 0));
  };
  // What is under way is added when it comes, and may need the room that this one would take.
  const NetAPI* server = NetAPI::shareInstance();
  const bool othersCome =
      server->isUnderWay("active.getSystemReward") || server->isUnderWay("fun.getTotalDay");
  // An empty gift needs no room, so another one under way doesn't hold it back.
  return refused({{othersCome && gift != Resources{}, "serverIsAsked"},
                  {std::ranges::any_of(kResources, waits), "fulltipforget"}});
}

bool refusedAsTooMuch(const Json::Value& rewards) {
  // Only entries named "resource." and a known key count; others are passed over. Two entries for
  // the same resource are added together before the room is checked.
  Resources gift;
  for (const Json::Value& reward : rewards)
    for (const Resource which : kResources)
      if (json::textAt(reward, "name") == std::string("resource.") + keyOf(which))
        gift[which] = addClamped(gift[which], json::intAt(reward, "num"));
  return refusedAsTooMuch(gift);
}

namespace {

// What keeps a player from being attacked, and how it is told.
constexpr struct {
  const char *member, *text, *reason;
} kRefusals[] = {{"beingAttack", "playerInAttack", "is being attacked!!"},
                 {"protect", "playerInProtection", "is protected"},
                 {"isOnline", "playerOnline", "is online"}};

// Takes the function that makes the dialog, not the dialog, so that one is built only when
// something is lacking.
bool offerUnless(bool enough, SmallDialog* (*offer)()) {
  if (!enough) openOnHud(offer(), hud::kDialog);
  return enough;
}

bool has(const NetAccount& account, Need need) {
  switch (need) {
    case Need::NoAttackPending:
      // Fails without a word, unlike the other needs.
      return !DvGM::shared()->getisTouchAttack() && !NetAPI::shareInstance()->isSearching();
    case Need::Troops:
      return !refused({{account.getPopulation() <= 0, "lacksoldiers"}});
    case Need::Order:
      return offerUnless(ordersNow() > 0, SmallDialog::createUICtrlJumpOrderShop);
    case Need::BattleCost:
      return offerUnless(account.getRa() >= account.getBattleCost(), SmallDialog::createUICtrlJumpRaShop);
  }
  // Reached only by a value outside the enum, which counts as a need that isn't met.
  return false;
}

}  // namespace

bool mayAttack(std::initializer_list<Need> needs) {
  const NetAccount* account = ownAccount();
  // Stops at the first need that fails, so at most one toast or dialog appears. Without an account
  // the answer is no, and nothing is shown.
  return account && std::ranges::all_of(needs, [=](Need need) { return has(*account, need); });
}

bool replyOk(const Json::Value& reply) {
  if (Director::shared().paused()) return false;  // the loss has halted the game, and its dialog says why
  const int code = json::intAt(reply, "c");
  if (refused({{isNoAnswer(code), "lostConnection"}})) return false;
  const Json::Value& error = json::at(reply, "d", "eid");
  // A code of 0 or less brings a dialog. A positive code can still carry an "eid", which makes the
  // reply a failure too: an eid of 7 shows the toast "allianceErrorTip7".
  if (code <= 0)
    NetAPI::shareInstance()->ErrorDialog(tr(code == kAllianceGone  ? "alliancEerrorTips"
                                            : code == kOtherDevice ? "multiAccount"
                                                                   : "wrongResponse"));
  else if (!error.isNull())
    toast("allianceErrorTip" + json::toText(error));
  // Two of the errors do more than tell: this one ends the membership on this side as well, the
  // next asks for the alliance logs again.
  if (code > 0 && json::toInt(error) == kSentAway) endMembership();
  if (code > 0 && json::toInt(error) == kNoRight) NetAPI::shareInstance()->getAllianceLogs();
  return code > 0 && error.isNull();
}

int shownHeadquartersLevel() { return ask(shownBuildingSystem(), &DVBuildingSystem::getBasementLevel); }

bool ownsBuilding(const std::string& category, const std::string& name) {
  const DVBuildingSystem* buildings = currentBuildingSystem(true);
  // As long as there is no building system, nothing counts as owned.
  if (!buildings) return false;
  return name.empty() ? !buildings->getBuildArrayByCategory(category).empty()
                      : buildings->getBuildingByInfo(category, name) != nullptr;
}

bool refusedBelowHeadquarters(int level) {
  // The level itself is enough: what opens at 4 is refused at 3 and allowed at 4.
  if (shownHeadquartersLevel() >= level) return false;
  toast("stageOpen", level);
  return true;
}

bool isOwnId(int playerId) { return ownAccount() && ownAccount()->getGameId() == playerId; }
int ownAllianceId() { return ownAccount() ? json::intAt(ownAccount()->getAllianceInfo(), "id") : 0; }

bool hasBastion() { return ownsBuilding("bastion", "b1"); }

// The protection is compared as a moment in server time; once that moment is reached, the shield
// counts as over.
bool isShielded() { return ownAccount() && ownAccount()->getProtect() > serverTime(); }

bool prepareRevenge(int target, int reportId) {
  const Json::Value reply = NetAPI::shareInstance()->getBattleIDByBuildingLife(target, 0, false, true);
  const int code = json::intAt(reply, "c");
  // No answer, a code of 0 or less and an error in "d" all end in the same toast, since none of
  // them tells whether the target may be attacked.
  const bool answered = code > 0 && code != kNoAnswer && !json::has(json::get(reply, "d"), "eid");
  if (refused({{!answered, "battle.revengeUnchecked"}})) return false;
  // The first flag that is set decides: a player who is both under attack and online is reported
  // as under attack.
  for (const auto& [member, text, reason] : kRefusals) {
    if (!json::boolAt(reply, "d", member)) continue;
    log("%s", reason);
    openOnHud(SmallDialog::creatRevengeTips(tr(text).c_str()), hud::kOverPanel);
    return false;
  }
  // Set only after every check has passed, so a refusal leaves the earlier revenge state as it
  // was.
  DvGM::shared()->setRevengeId(reportId);
  DvGM::shared()->setIsRevenge(1);
  return true;
}

void visitBase(int playerId) { DvGM::shared()->gotoGhostHouseByFid(playerId, true, 0, 0, 0); }
