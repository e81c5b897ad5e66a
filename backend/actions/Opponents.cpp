// Finding other players, entering their bases, and looking back at battles.
#include <algorithm>

#include "backend/Records.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

Json::Value refuse(Call& call) {
  call.reply["c"] = 0;
  return Json::Value();
}

Json::Value enterBase(Call& call) {
  Json::Value* other = call.world.accountById(call.number("fid"));
  if (!other) return refuse(call);
  // Brings the other base up to now before it is copied; this changes the other player's stored
  // state, not just the reply.
  settle(call.world, (*other)["info"]);
  dealChests(call.world, *other);
  Json::Value data = visible(call.world, (*other)["info"]);
  data["fcNum"] = toInt(at(call.account, "revenges", call.text("fid")));  // the third is the last that pays
  return data;
}

// Names another player each time, of about the same strength, or of the alliance "gid".
Json::Value findOpponent(Call& call) {
  const int64_t own = headquartersLevel(call.info), last = toInt(at(call.account, "opponent"));
  std::vector<int64_t> close, after;
  for (const Json::Value& other : call.world.data["accounts"]) {
    const int64_t id = toInt(at(other, "id"));
    const bool shielded = toInt(at(other, "info", "u", "protect")) > call.now;
    // With a "gid" the alliance alone decides and strength plays no part.
    const bool wanted = call.number("gid") ? allianceOf(other) == call.number("gid")
                                           : std::abs(headquartersLevel(at(other, "info")) - own) <= 2;
    // The player's own account is told by its address, as call.account lies in this same list.
    if (&other == &call.account || shielded || !wanted) continue;
    close.push_back(id);
    if (id > last) after.push_back(id);
  }
  Json::Value data;
  data["f"] = !close.empty();
  if (close.empty()) return data;
  // Goes round by id: with 3, 8 and 12 to choose from and 8 named last, 12 comes next and then 3
  // again.
  const std::vector<int64_t>& choice = after.empty() ? close : after;
  call.account["opponent"] = *std::min_element(choice.begin(), choice.end());
  data["n"]["id"] = call.account["opponent"];
  // Reached only when someone was found, so a vain search costs nothing.
  addResource(call.user, "ra", -toInt(at(call.tables().building("basement", "basement", own), "res", "ra")));
  return data;
}

Json::Value findContestant(Call& call) {
  Json::Value data = findOpponent(call);
  if (toBool(data["f"])) describeRace(call, *call.world.accountById(toInt(data["n"]["id"])), data);
  return data;
}

// The reply's "time" also becomes the number of the battle.
Json::Value isOnline(Call& call) {
  Json::Value data;
  data["beingAttack"] = data["isOnline"] = false;
  const Json::Value* other = call.world.accountById(call.number("fid"));
  // An unknown player counts as unprotected.
  data["protect"] = other && toInt(at(*other, "info", "u", "protect")) > call.now;
  data["time"] = call.world.newBattleId();
  return data;
}

Json::Value attackLogs(Call& call) {
  Json::Value data;
  for (const char* list : {"df", "dm"}) {
    data[list] = into(call.account, "reports", list);
    // The list is a copy, so the mark that a replay exists goes into the reply and not into the
    // stored reports.
    for (const std::string& id : keysOf(data[list]))
      data[list][id]["replay"] = at(call.world.data, "replays", id).isObject();
  }
  return data;
}

// The base as it was then: its clocks are moved on by the time that has passed since.
Json::Value replay(Call& call) {
  Json::Value kept = at(call.world.data, "replays", call.text("battleId"));
  if (!kept.isObject()) return refuse(call);
  // A battle at 1000 replayed at 5000 moves a clock from 900 to 4900, still 100 seconds before the
  // start. Clocks at 0 are not running and stay there. The kept replay is a copy, so the next
  // viewing starts from the old times again.
  const int64_t passed = call.now - toInt(kept["time"]);
  for (const Building& building : buildings(kept)) {
    for (const char* clock : {"start", "st", "lt"}) {
      if (toInt(at(*building.record, clock)) > 0) addNumber((*building.record)[clock], passed);
    }
  }
  // The boosts' end times move too, or those that held in the battle would have run out.
  for (const std::string& boost : keysOf(at(kept, "u", "buff"))) addNumber(kept["u"]["buff"][boost], passed);
  if (at(kept, "alliance", "fubenbuff").isObject()) addNumber(kept["alliance"]["fubenbuff"]["et"], passed);
  return kept;
}

}  // namespace

Json::Value visible(const World& world, Json::Value& info) {
  Json::Value data;
  for (const char* part : {"u", "b", "s", "g", "a", "attr", "x", "hero", "alliance"})
    data[part] = at(info, part);
  // Taken out of the copy only; the player's own state keeps it.
  data["u"].removeMember("pId");
  for (const char* resource : kResources) data["resource"][resource] = at(info, "u", resource);
  // An attacker's game would take a resting producer for a full one.
  for (const Building& building : buildings(data)) {
    if (building.category != "producer" || toInt(at(*building.record, "lt")) > 0) continue;
    // The output is read while "lt" is still unset, and "lt" then gets the time from which
    // production would have reached just that amount.
    const int64_t held = output(world.tables, building, world.now());
    (*building.record)["lt"] = producingSince(world.tables, building, held, world.now());
  }
  data["time"] = world.now();
  return data;
}

// Both searches share findOpponent; only the parameter "gid" makes one look within an alliance.
const std::vector<Action> kOpponentActions = {
    {"user.refreshBattle", findOpponent},
    {"fun.freshRankingBattle", findContestant},
    {"alliance.refreshBattle", findOpponent},
    {"user.isOnline", isOnline},
    {"user.isArmOnline", isOnline},
    {"user.initFriend", enterBase},
    {"user.exitBattle", nothing},
    {"user.isEndArmOnline", nothing},
    {"user.getAttacklogs", attackLogs},
    {"user.replayBattle", replay},
};

}  // namespace backend
