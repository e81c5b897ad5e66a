// What the game is told of the alliance war, and the war's actions.
#include "backend/actions/Alliance.h"
#include "backend/actions/AllianceEvents.h"
#include "backend/actions/War.h"

namespace backend {

// --- The map

Json::Value War::base(const Json::Value& id) const {
  // The attack that counts for this base; not an object while there has been none, and
  // "bestReport" then stays empty.
  const Json::Value& best = bestOn(toInt(id));
  Json::Value data;
  data["id"] = id;
  data["name"] = nameOf(id);
  data["blevel"] = headquartersLevel(infoOf(id));
  data["start"] = starsFor(best);
  data["fightNum"] = 0;
  data["beingAttack"] = false;
  data["bestReport"] = data["f"] = Json::objectValue;
  if (best.isObject()) {
    data["bestReport"]["name"] = nameOf(at(best, "by"));
    data["bestReport"]["s"] = starsFor(best);
    data["bestReport"]["pt"] = at(best, "dPert");
  }
  // The attacks that the base's owner has made himself, numbered from 1; those made on him aren't
  // listed here.
  for (const Json::Value* attack : attacks("by", toInt(id))) {
    Json::Value& entry = into(data["f"], std::to_string(data["f"].size() + 1));
    entry["name"] = nameOf(at(*attack, "on"));
    entry["s"] = starsFor(*attack);
    entry["p"] = at(*attack, "dPert");
  }
  data["areArm"] = housed(toInt(id));
  data["maxArm"] = kRoomForTroops;
  // What the player who asks has given to this member, not the sum of all gifts.
  data["bArm"] = toInt(at(state_, "gifts", toText(id), std::to_string(self())));
  data["addArm"] = troopsAt(toInt(id));
  data["eventResource"] = lootOf(infoOf(id));
  return data;
}

// The totals come from score, and each member's base follows under its number in the team, from 1.
Json::Value War::team(Side side) const {
  const Json::Value facts = factsOf(side);
  const Score sum = score(side);
  Json::Value data;
  for (const char* key : {"name", "pic"}) data[key] = at(facts, key);
  data["member"] = members(side).size();
  data["areadyStart"] = sum.stars;
  data["jgsuc"] = sum.won;
  data["jgtotal"] = sum.attacks;
  data["pt"] = sum.destroyed;
  int number = 0;
  for (const Json::Value& id : members(side)) data["teaminfo"][std::to_string(++number)] = base(id);
  return data;
}

// The base nearest in strength that still has a star to take.
Json::Value War::recommended() const {
  // False sorts before true, so a base with a star left wins over one without, however far apart
  // the levels: three levels away with a star to take beats an equal one that has lost them all.
  // Among equals the first in the team is taken, and when no star is left the nearest base is
  // still named. The enemy's team must have at least one member.
  std::vector<Json::Value> ids(members(kEnemy).begin(), members(kEnemy).end());
  return std::ranges::min(ids, {}, [this](const Json::Value& id) {
    return std::pair(starsFor(bestOn(toInt(id))) == kAllStars,
                     std::abs(headquartersLevel(infoOf(id)) - headquartersLevel(call_.info)));
  });
}

Json::Value War::details() const {
  Json::Value data;
  // The game counts the phases from 1.
  data["flag"] = static_cast<int>(season_.phaseIndex()) + 1;
  data["endtime"] = season_.phaseEnds();
  data["bm"] = isSigned() ? 1 : 0;
  data["myFlag"] = hasBye() ? 1 : 0;
  data["mn"] = factsOf(kOwn)["mn"];
  data["mnlimit"] = kFewestForEvents;
  // Somebody who isn't in the team can only watch.
  data["watch"] = !isOn(kOwn, self());
  data["myfightNum"] = kAttacksEach - std::ssize(attacks("by", self()));
  data["teamSucess"] = result();
  // What a victory would bring; "rabc" below is the prize for the result as it stands.
  data["eventResource"] = prizeFor(kWon);
  data["info"]["rabc"] = prizeFor(result());
  data["info"]["f"] = toBool(at(state_, "byeTaken", std::to_string(self()))) ? 1 : 0;
  // Without teams there is no enemy to recommend a base of, so the answer ends here.
  if (members(kOwn).empty()) return data;
  Json::Value& teams = into(data, "info", "buluoinfo", "teamInfo");
  teams["myTeam"] = team(kOwn);
  teams["enTeam"] = team(kEnemy);
  data["recommend"] = recommended();
  return data;
}

// --- The report

Json::Value War::memberRow(const Json::Value& id) const {
  // Counts from both sides: the attacks by this member with the stars they won, and the attacks on
  // him with those that he held off.
  Json::Value row;
  row["ismyself"] = toInt(id) == self() ? 1 : 0;
  row["name"] = nameOf(id);
  row["level"] = at(infoOf(id), "u", "level");
  row["po"] = at(infoOf(id), "alliance", "po");
  // Set to 0 first, so that a member without any attack shows numbers and not nulls.
  row["bm"] = row["df"] = row["dfsuc"] = row["start"] = 0;
  row["f"] = Json::objectValue;
  for (const Json::Value* attack : attacks("by", toInt(id))) {
    Json::Value& entry = into(row["f"], std::to_string(row["f"].size() + 1));
    entry["name"] = nameOf(at(*attack, "on"));
    entry["p"] = at(*attack, "dPert");
    entry["s"] = starsOf(*attack);
    // starsOf gives a list with 1 for each star that was won; the comparison adds 1 for those and
    // 0 for the rest.
    for (const Json::Value& star : entry["s"]) addNumber(row["start"], toInt(star) == 1);
  }
  for (const Json::Value* attack : attacks("on", toInt(id))) {
    addNumber(row["df"], 1);
    // A defence has succeeded if the attacker got no star at all.
    addNumber(row["dfsuc"], starsFor(*attack) == 0);
  }
  return row;
}

// What has happened in the war, the newest first.
Json::Value War::events() const {
  // The sign-up goes in first and each attack in front of it, so it ends up last.
  Json::Value list = Json::arrayValue;
  if (isSigned()) list.append(at(state_, "signed"));
  for (const Json::Value& attack : at(state_, "attacks")) {
    const bool ours = isOn(kOwn, toInt(at(attack, "by")));
    // The one of the two who belongs to the player's side: the attacker when the attack is ours,
    // otherwise the one attacked.
    const Json::Value& mate = at(attack, ours ? "by" : "on");
    Json::Value event;
    event["bm"] = 0;
    event["own"] = toInt(mate) == self() ? 1 : 0;
    event["r"] = ours ? "m" : "e";
    // "m" if it went well for the player's side: an own attack with a star or more, or an enemy's
    // attack without one.
    event["s"] = ours == (starsFor(attack) > 0) ? "m" : "e";
    event["fight"] = starsOf(attack);
    event["pert"] = at(attack, "dPert");
    event["myname"] = nameOf(mate);
    event["ename"] = nameOf(at(attack, ours ? "on" : "by"));
    event["stime"] = at(attack, "time");
    list.insert(0, event);
  }
  return list;
}

// Builds the same table for both teams, but only the player's own gets the list of events.
Json::Value War::report() const {
  Json::Value data;
  for (const Side side : {kOwn, kEnemy}) {
    const Score sum = score(side);
    Json::Value& team = data["teamInfo"][side == kOwn ? "myTeam" : "enemy"] = factsOf(side);
    // The plain member list is dropped, as "report" brings a fuller row for each of the war's
    // members.
    team.removeMember("mds");
    team["areadyStart"] = sum.stars;
    // The order is fixed by the keys 1 to 4: attacks made, won, lost, and still to be made. Ten
    // attacks with six won give 10, 6 and 4.
    int row = 0;
    for (const int64_t count :
         {sum.attacks, sum.won, sum.attacks - sum.won, kAttacksEach * members(side).size() - sum.attacks})
      team["tjjg"][std::to_string(++row)] = count;
    for (int stars = 1; stars <= kAllStars; ++stars)
      team["tjStart"][std::to_string(stars)] = sum.byStars[stars];
    // Before the first attack the divisor is 1, so the averages come out as 0 and nothing is
    // divided by zero.
    team["avgAddStar"] =
        static_cast<double>(sum.stars) / static_cast<double>(std::max<int64_t>(sum.attacks, 1));
    team["pt"] = sum.destroyed;
    team["t"] = sum.seconds / std::max<int64_t>(sum.attacks, 1);
    team["report"] = Json::arrayValue;
    for (const Json::Value& id : members(side)) team["report"].append(memberRow(id));
  }
  data["teamInfo"]["myTeam"]["event"] = events();
  return data;
}

// --- The actions

namespace {

// Takes const and other methods alike, and settles the war before any of them looks at it.
template <auto action>
Json::Value run(Call& call) {
  War war(call);
  war.settle();
  return (war.*action)();
}

// The war's loot is at stake and the war's troops defend; the owner's chests and bastion stock stay out of
// it.
Json::Value enterBase(Call& call) {
  // An id without an account is answered with 0 in "c" and nothing else.
  Json::Value* other = call.world.accountById(call.number("fid"));
  if (!other) {
    call.reply["c"] = 0;
    return {};
  }
  // The owner's base is brought up to date before it is copied, so the attacker meets it as it is
  // now. What follows changes only the copy.
  settle(call.world, (*other)["info"]);
  Json::Value data = visible(call.world, (*other)["info"]);
  data["resource"] = War::lootOf(data);
  War war(call);
  war.settle();
  data["alliance"]["s"] = war.troopsAt(call.number("fid"));
  data["b"].removeMember("box");
  for (const Building& building : buildings(data))
    if (building.category == "bastion")
      for (const char* resource : kResources) building.record->removeMember(resource);
  return data;
}

// The losses are taken before the attack is booked; finishBattle doesn't take them again.
Json::Value upload(Call& call) {
  takeLosses(call);
  War war(call);
  war.settle();
  war.book(call.number("target"));
  return done();
}

// The last upload may have been lost, or the only one.
Json::Value finishBattle(Call& call) {
  War war(call);
  war.settle();
  // Only a message with a "log" has a battle to book; without one the attack is merely ended. The
  // base is named by "fid" here and by "target" in an upload.
  if (call.params.isMember("log")) war.book(call.number("fid"));
  war.endAttack();
  return done();
}

}  // namespace

// An attack that was still open when the player left is ended before the war is settled, while the
// actions settle first. An alliance without a "war" in its record is left as it is.
void closeWar(Call& call) {
  const Json::Value* alliance = ownAlliance(call);
  if (!alliance || !alliance->isMember("war")) return;
  War war(call);
  war.endAttack();
  war.settle();
}

const std::vector<Action> kAllianceWarActions = {
    {"active.getA245Details", run<&War::details>},
    {"active.getA245FlushDetails", run<&War::details>},
    {"active.armSignUp", run<&War::signUp>},
    {"active.getA245Reward", run<&War::takeByeReward>},
    {"active.getA245Bastion", run<&War::contribute>},
    {"active.zhanbaolist", run<&War::report>},
    {"fun.initArmFriend", enterBase},
    {"fun.addjuntuanBattle", upload},
    {"fun.endjuntuanBattle", finishBattle},
};

}  // namespace backend
