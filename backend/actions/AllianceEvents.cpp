// The alliance war ("a245") and the alliance instance ("a233").
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int kTeam = 5, kEnemies = 58;

Json::Value warBase(const Json::Value& member) {
  Json::Value base;
  base["id"] = at(member, "id");
  base["name"] = at(member, "name");
  base["blevel"] = std::clamp<int64_t>(toInt(at(member, "level")) / 5, 1, 9);
  base["start"] = base["fightNum"] = base["areArm"] = base["bArm"] = 0;
  base["maxArm"] = 20;
  base["beingAttack"] = false;
  base["bestReport"] = base["f"] = base["addArm"] = Json::objectValue;
  for (const char* resource : {"ra", "rb"}) base["eventResource"][resource] = 5000;
  base["eventResource"]["rc"] = 50;
  return base;
}

// Five bases a side: the map has room for multiples of five. Where members are missing, others take their
// turn.
Json::Value team(Call& call, int64_t alliance) {
  const Json::Value facts = allianceFacts(call.world, alliance);
  Json::Value data;
  data["name"] = at(facts, "name");
  data["pic"] = at(facts, "pic");
  data["member"] = kTeam;
  data["areadyStart"] = data["jgsuc"] = data["jgtotal"] = 0;
  data["pt"] = 0.0;
  const std::vector<std::string> members = at(facts, "mds").getMemberNames();
  for (size_t i = 0; i < kTeam && !members.empty(); ++i) {
    data["teaminfo"][std::to_string(i + 1)] = warBase(at(facts, "mds", members[i % members.size()]));
  }
  return data;
}

Json::Value war(Call& call) {
  Json::Value data;
  const Season season(call.world, "a245");
  data["flag"] = static_cast<int>(season.phaseIndex()) + 1;
  data["bm"] = 1;
  data["myFlag"] = 0;
  data["endtime"] = season.phaseEnds();
  data["mn"] = data["mnlimit"] = kTeam;
  data["myfightNum"] = 2;
  data["watch"] = call.alliance() == 0;
  data["teamSucess"] = 2;
  Json::Value& reward = into(data, "info", "rabc");
  reward["ra"] = reward["rb"] = data["eventResource"]["ra"] = data["eventResource"]["rb"] = 20000;
  reward["rc"] = data["eventResource"]["rc"] = 200;
  data["info"]["f"] = 0;
  Json::Value& teams = into(data, "info", "buluoinfo", "teamInfo");
  teams["myTeam"] = team(call, call.alliance() ? call.alliance() : 57);
  teams["enTeam"] = team(call, call.alliance() == kEnemies ? 57 : kEnemies);
  data["recommend"] = at(teams, "enTeam", "teaminfo", "1", "id");
  return data;
}

Json::Value warReward(Call& call) {
  Json::Value data;
  data["good"].append(reward("resource.ra", 20000));
  data["good"].append(reward("resource.rb", 20000));
  giveAll(call.world, call.info, data["good"]);
  return data;
}

Json::Value reportOf(Call& call, int64_t alliance) {
  const Json::Value facts = allianceFacts(call.world, alliance);
  Json::Value side = facts;
  side.removeMember("mds");
  side["areadyStart"] = side["t"] = 0;
  side["avgAddStar"] = side["pt"] = 0.0;
  for (const char* row : {"1", "2", "3", "4"}) side["tjjg"][row] = 0;
  for (const char* row : {"1", "2", "3"}) side["tjStart"][row] = 0;
  side["event"] = side["report"] = Json::arrayValue;
  for (const Json::Value& member : at(facts, "mds")) {
    Json::Value row;
    row["bm"] = row["dfsuc"] = row["df"] = row["start"] = 0;
    row["ismyself"] = at(member, "id") == call.account["id"] ? 1 : 0;
    for (const char* key : {"level", "name", "po"}) row[key] = at(member, key);
    row["f"] = Json::objectValue;
    side["report"].append(row);
  }
  return side;
}

Json::Value warReport(Call& call) {
  Json::Value data;
  data["teamInfo"]["myTeam"] = reportOf(call, call.alliance());
  data["teamInfo"]["enemy"] = reportOf(call, call.alliance() == kEnemies ? 57 : kEnemies);
  return data;
}

// Four areas of three stages, the last with a fourth; an area opens when the one before has been fought in.
Json::Value instance(Call& call) {
  Json::Value& own = into(call.account, "instance");
  const int64_t fights = toInt(own["fights"]), points = toInt(own["points"]);
  Json::Value data;
  data["bm"] = toBool(own["signed"]) ? 1 : 0;
  Season(call.world, "a233").writeDates(data);
  data["z"] = 1;
  const Json::Value facts = allianceFacts(call.world, call.alliance());
  data["ma"]["mn"] = at(facts, "mn");
  data["ma"]["mnlimit"] = 3;
  data["m"]["mp"] = std::max<int64_t>(0, 5 + toInt(own["bought"]) - fights);
  data["m"]["st"] = data["m"]["jl"] = 0;
  data["m"]["jf"] = std::max<int64_t>(0, points - toInt(own["spent"]));
  data["m"]["tjf"] = points;
  data["m"]["maxjf"] = 1000;
  for (int area = 1; area <= 4; ++area) {
    Json::Value& place = data["c"][std::to_string(area)];
    place["u"] = area <= 1 + fights / 3 ? 1 : 0;
    place["ulocktime"] = toInt(data["st"]) + (toInt(data["et"]) - toInt(data["st"])) * (area - 1) / 4;
    for (int stage = 1; stage <= (area == 4 ? 4 : 3); ++stage) {
      Json::Value& base = place["i"][std::to_string(stage)];
      base["s"] = 0;
      base["id"] = 200000 + 10 * area + stage;
      base["dPert"] = 0.0;
    }
  }
  data["log"] = data["a"] = Json::arrayValue;
  data["o"] = Json::objectValue;
  for (const Json::Value& alliance : call.world.data["alliances"]) {
    Json::Value& row = data["o"][std::to_string(data["o"].size() + 1)];
    row["id"] = at(alliance, "id");
    row["pic"] = at(alliance, "pic");
    row["n"] = at(alliance, "name");
    row["v"] = toInt(at(alliance, "id")) == call.alliance() ? points : 40;
  }
  for (const Json::Value& member : at(facts, "mds")) {
    Json::Value row;
    for (const char* key : {"id", "name", "level"}) row[key] = at(member, key);
    row["vip"] = at(member, "viplv");
    row["v"] = at(member, "id") == call.account["id"] ? points : 0;
    data["a"].append(row);
  }
  const char* goods[] = {"diamond.d1", "diamond.d2", "order.o1", "diamond.d3", "order.o2", "diamond.d4"};
  for (int i = 0; i < 6; ++i) {
    Json::Value& offer = data["r"][std::to_string(i + 1)];
    offer = reward(goods[i], 1, 2);
    offer["c"] = 1 + i / 2;
    offer["buy"] = toInt(at(own, "offers", std::to_string(i + 1)));
    offer["limit"] = 5;
    offer["jf"] = 20 + 20 * i;
    offer["rid"] = i + 1;
  }
  return data;
}

Json::Value signUp(Call& call) {
  const bool may = toInt(call.info["alliance"]["po"]) > 0;
  if (may) into(call.account, "instance")["signed"] = true;
  return flagged(may);
}

Json::Value buyTickets(Call& call) {
  const int64_t count = std::clamp<int64_t>(call.number("num"), 0, 100);
  addNumber(into(call.account, "instance")["bought"], count);
  call.user["order"] = std::max<int64_t>(0, toInt(call.user["order"]) - 5 * count);
  return done();
}

Json::Value exchange(Call& call) {
  const Json::Value now = instance(call);
  const Json::Value& offer = at(now, "r", call.text("tid"));
  const int64_t count = std::clamp<int64_t>(call.number("num"), 0, 5);
  Json::Value data;
  data["reward"] = Json::arrayValue;
  if (!offer.isObject() || count * toInt(at(offer, "jf")) > toInt(at(now, "m", "jf"))) return data;
  data["reward"].append(reward(toText(at(offer, "name")), count, toInt(at(offer, "n", "level"))));
  addNumber(call.account["instance"]["spent"], count * toInt(at(offer, "jf")));
  addNumber(into(call.account, "instance", "offers")[call.text("tid")], count);
  giveAll(call.world, call.info, data["reward"]);
  return data;
}

}  // namespace

const std::vector<Action> kAllianceEventActions = {
    {"active.getA245Details", war},      {"active.getA245FlushDetails", war},
    {"active.getA245Reward", warReward}, {"active.zhanbaolist", warReport},
    {"active.armSignUp", nothing},       {"active.getA233Details", instance},
    {"fun.signUpFuben", signUp},         {"fun.buyFubenMp", buyTickets},
    {"fun.speedFubenSt", nothing},       {"fun.exchangeFubenReward", exchange},
};

}  // namespace backend
