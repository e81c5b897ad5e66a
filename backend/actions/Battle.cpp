#include <algorithm>

#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr size_t kReplays = 20;  // the last ones are kept

// What another player, or a replay, sees of a base.
Json::Value visible(const Call& call, const Json::Value& info) {
  Json::Value data;
  for (const char* part : {"u", "b", "s", "g", "a", "attr", "x", "hero", "alliance"})
    data[part] = at(info, part);
  data["u"].removeMember("pId");
  for (const char* resource : {"ra", "rb", "rc"}) data["resource"][resource] = at(info, "u", resource);
  data["time"] = call.now;
  data["fcNum"] = 0;
  return data;
}

Json::Value refuse(Call& call) {
  call.reply["c"] = 0;
  return Json::Value();
}

Json::Value enterBase(Call& call) {
  Json::Value* other = call.world.accountById(call.number("fid"));
  if (!other) return refuse(call);
  settle(call.world, (*other)["info"]);
  return visible(call, (*other)["info"]);
}

// The tables give stage n the number 100000 + n.
Json::Value enterStage(Call& call) {
  return visible(call, makeStage(call.world, std::clamp<int64_t>(call.number("wid") % 100000, 1, 50)));
}

Json::Value enterInstance(Call& call) {
  return visible(
      call, makeStage(call.world, std::clamp<int64_t>(call.number("cid") * 10 + call.number("sid"), 1, 50)));
}

// Another player each time, of about the same strength.
Json::Value findOpponent(Call& call) {
  const int64_t own = headquartersLevel(call.info), last = toInt(at(call.account, "opponent"));
  std::vector<int64_t> close, after;
  for (const Json::Value& other : call.world.data["accounts"]) {
    const int64_t id = toInt(at(other, "id"));
    if (id == toInt(call.account["id"]) || std::abs(headquartersLevel(at(other, "info")) - own) > 3) continue;
    close.push_back(id);
    if (id > last) after.push_back(id);
  }
  Json::Value data;
  data["f"] = !close.empty();
  if (close.empty()) return data;
  const std::vector<int64_t>& choice = after.empty() ? close : after;
  call.account["opponent"] = *std::min_element(choice.begin(), choice.end());
  data["n"]["id"] = call.account["opponent"];
  data["rc"] = 1.0;
  data["fscore"] = data["mscore"] = 1000;
  addResource(call.user, "ra", -toInt(at(call.tables().building("basement", "basement", own), "res", "ra")));
  return data;
}

// Also gives the battle its number.
Json::Value isOnline(Call& call) {
  Json::Value data;
  data["beingAttack"] = data["isOnline"] = false;
  const Json::Value* other = call.world.accountById(call.number("fid"));
  data["protect"] = other && toInt(at(*other, "info", "u", "protect")) > call.now;
  const int64_t number = std::max(call.now, toInt(at(call.world.data, "lastBattle")) + 1);
  call.world.data["lastBattle"] = number;
  data["time"] = number;
  return data;
}

// Uploads bring only what is new: lists grow, single values are replaced.
void merge(Json::Value& whole, const Json::Value& news) {
  if (news.isObject()) {
    if (!whole.isObject()) whole = Json::objectValue;
    for (const std::string& key : news.getMemberNames()) merge(whole[key], news[key]);
  } else if (news.isArray() && whole.isArray()) {
    for (const Json::Value& entry : news) whole.append(entry);
  } else {
    whole = news;
  }
}

// Whatever was dropped is gone; heroes keep the life that they have left.
void takeLosses(Call& call) {
  const Json::Value& troops = at(call.params, "soilder");
  if (troops.isObject()) {
    for (const std::string& key : troops.getMemberNames()) {
      if (!at(call.info, "s", key).isObject()) continue;
      Json::Value& count = call.info["s"][key]["_c"];
      count = std::max<int64_t>(0, toInt(count) - toInt(at(troops, key, "num")));
    }
  }
  const Json::Value& missiles = at(call.params, "missile");
  if (missiles.isObject()) {
    for (const std::string& key : missiles.getMemberNames()) {
      Json::Value& count = into(call.info, "missile", "d", key)["n"];
      count = std::max<int64_t>(0, toInt(count) - toInt(at(missiles, key, "num")));
    }
  }
  for (const char* roster : {"h1", "h2"}) {
    const Json::Value& hero = at(call.params, "hero", roster);
    const std::string id = toText(at(call.info, "hero", "d", roster, "at", "id"));
    if (!hero.isObject() || !at(call.info, "hero", "d", roster, "data", id).isObject()) continue;
    call.info["hero"]["d"][roster]["data"][id]["life"]["v"] = std::max<int64_t>(0, toInt(at(hero, "life")));
  }
  if (at(call.params, "bastion") == true) call.info["alliance"]["s"] = Json::objectValue;
}

void moveLoot(Call& call, Json::Value* loser, const char* resource, int64_t amount) {
  amount = std::max<int64_t>(0, amount);
  addResource(call.user, resource, amount);
  if (loser) addResource((*loser)["info"]["u"], resource, -amount);
}

void takeLoot(Call& call, Json::Value* loser) {
  for (const char* resource : {"ra", "rb", "rc"}) {
    for (const char* pool : {"res", "resa", "resource", "resourcea"}) {
      moveLoot(call, loser, resource, toInt(at(call.params, pool, resource)));
    }
  }
  // "producer.ra-12": the resource is the producer's name.
  const Json::Value& producers = at(call.params, "resp");
  if (!producers.isObject()) return;
  for (const std::string& key : producers.getMemberNames()) {
    const size_t point = key.find('.'), dash = key.find('-');
    if (point == std::string::npos || dash == std::string::npos || dash < point) continue;
    const std::string name = key.substr(point + 1, dash - point - 1);
    if (name == "ra" || name == "rb" || name == "rc") {
      addResource(call.user, name, std::max<int64_t>(0, toInt(producers[key])));
    }
  }
}

Json::Value& battle(Call& call) {
  Json::Value& running = call.account["battle"];
  if (!running.isObject() || running["battleId"] != at(call.params, "battleId")) {
    running = Json::objectValue;
    running["battleId"] = at(call.params, "battleId");
  }
  return running;
}

Json::Value upload(Call& call) {
  takeLosses(call);
  Json::Value* target = call.world.accountById(call.number("target"));
  takeLoot(call, target);
  if (!target) return done();

  Json::Value& running = battle(call);
  running["target"] = call.number("target");
  running["log"] = at(call.params, "log");
  merge(running["build"], at(call.params, "build"));
  if (at(call.params, "tomb").isArray()) merge((*target)["info"]["tomb"], at(call.params, "tomb"));

  if (const Json::Value& news = at(call.params, "replay"); news.isObject()) {
    Json::Value& replays = into(call.world.data, "replays");
    Json::Value& replay = into(replays, call.text("battleId"));
    if (replay.empty()) replay = visible(call, (*target)["info"]);
    merge(replay["replay"], news);
    while (replays.size() > kReplays) replays.removeMember(replays.getMemberNames().front());
  }
  return done();
}

void report(Call& call, Json::Value& account, const char* list, const Json::Value& opponent) {
  const Json::Value& running = call.account["battle"];
  Json::Value entry;
  entry["target"] = at(opponent, "id");
  entry["m"] = at(opponent, "info", "u", "name");
  entry["t"] = call.now;
  entry["l"] = at(running, "log", "res");
  entry["d"] = at(running, "log");
  entry["fc"] = std::string(list) == "df";
  entry["replay"] = at(call.world.data, "replays", toText(running["battleId"])).isObject();
  Json::Value& reports = into(account, "reports", list);
  reports[toText(running["battleId"])] = entry;
  while (reports.size() > kReplays) reports.removeMember(reports.getMemberNames().front());
}

void damage(Call& call, Json::Value& target) {
  const Json::Value& hits = at(call.account, "battle", "build");
  for (const Building& building : buildings(target["info"])) {
    const Json::Value& hit = at(hits, building.category + "." + building.name + "-" + building.bid);
    if (!hit.isObject() || toInt(at(hit, "life")) >= toInt(at(hit, "lifeMax"))) continue;
    Json::Value& record = *building.record;
    const Json::Value& row = call.tables().building(building.category, building.name, toInt(record["level"]));
    record["life"] = std::max<int64_t>(0, toInt(at(hit, "life")));
    record["status"] = 3;
    record["start"] = call.now;
    record["st"] = call.now + toInt(at(row, "repairTime"));
  }
}

Json::Value finish(Call& call) {
  Json::Value& running = battle(call);
  Json::Value* target = call.world.accountById(toInt(at(running, "target")));
  const Json::Value& xp = at(call.params, "xp");
  if (xp.isNumeric()) addExperience(call.tables(), call.user, toInt(xp));
  addNumber(call.user["warpoint"], call.number("rank"));
  addNumber(call.user["credit"], std::max<int64_t>(0, toInt(at(running, "log", "credit"))));
  if (!target) return done();
  Json::Value& loses = (*target)["info"]["u"]["warpoint"];
  loses = std::max<int64_t>(0, toInt(loses) - toInt(at(running, "log", "rank")));
  report(call, call.account, "dm", *target);
  report(call, *target, "df", call.account);
  damage(call, *target);

  // Shown to the other player at the next log-in.
  Json::Value& attacks = into((*target)["info"], "m", "attackLog");
  Json::Value& attack = into(attacks, "d", toText(running["battleId"]));
  attack["m"] = call.user["name"];
  attack["lv"] = call.user["level"];
  attack["t"] = call.now;
  addNumber(attacks["r"], -toInt(at(running, "log", "rank")));
  call.account.removeMember("battle");
  return done();
}

// The end of a campaign stage: its stars, what it still holds, and the next stage.
Json::Value finishStage(Call& call) {
  const int64_t level = std::clamp<int64_t>(call.number("level"), 1, 50);
  const int64_t stars = std::clamp<int64_t>(call.number("cupnum"), 0, 3);
  Json::Value& stages = into(call.info, "ch");
  Json::Value& stage = stages[std::to_string(level)];
  Json::Value data;
  data["reward"] = Json::arrayValue;
  if (!stage.isArray() || stage.size() < 2) return data;
  stage[1] = std::max(toInt(stage[1]), stars);
  for (const char* resource : {"ra", "rb"}) {
    data["reward"].append(reward(std::string("resource.") + resource, stars ? toInt(stage[0][resource]) : 0));
  }
  giveAll(call.world, call.info, data["reward"]);
  if (stars) {
    addNumber(call.user["credit"], toInt(stage[0]["c"]));
    stage[0]["ra"] = stage[0]["rb"] = stage[0]["c"] = 0;
    const std::string next = std::to_string(level + 1);
    if (level < 50 && !at(stages, next).isArray()) stages[next] = openStage(level + 1);
  }
  return data;
}

Json::Value finishArena(Call& call) {
  Json::Value& arena = into(call.account, "arena");
  const int64_t rank = toInt(at(arena, "rank")) ? toInt(arena["rank"]) : 100;
  const bool won = call.number("cupnum") == 3;
  arena["rank"] = won ? std::max<int64_t>(1, rank - 3) : rank;
  arena["best"] = std::min(toInt(arena["rank"]), toInt(at(arena, "best")) ? toInt(arena["best"]) : rank);
  addNumber(arena["fights"], 1);
  Json::Value data;
  data["res"]["rb"] = won ? 2000 : 200;
  data["res"]["rc"] = won ? 20 : 0;
  data["credit"] = won ? 30 : 5;
  data["rank"] = arena["rank"];
  data["hrank"] = arena["best"];
  for (const char* resource : {"rb", "rc"}) addResource(call.user, resource, toInt(data["res"][resource]));
  addNumber(call.user["credit"], toInt(data["credit"]));
  return data;
}

Json::Value finishInstance(Call& call) {
  Json::Value data;
  const Json::Value& share = at(call.params, "dPert");
  data["jf"] = 10 + static_cast<int>(share.isNumeric() ? std::clamp(share.asDouble(), 0.0, 1.0) * 90 : 0);
  addNumber(into(call.account, "instance")["points"], toInt(data["jf"]));
  addNumber(call.account["instance"]["fights"], 1);
  return data;
}

Json::Value attackLogs(Call& call) {
  Json::Value data;
  for (const char* list : {"df", "dm"}) data[list] = into(call.account, "reports", list);
  return data;
}

Json::Value replay(Call& call) {
  const Json::Value& kept = at(call.world.data, "replays", call.text("battleId"));
  return kept.isObject() ? kept : refuse(call);
}

}  // namespace

const std::vector<Action> kBattleActions = {
    {"user.refreshBattle", findOpponent},
    {"fun.freshRankingBattle", findOpponent},
    {"alliance.refreshBattle", findOpponent},
    {"user.isOnline", isOnline},
    {"user.isArmOnline", isOnline},
    {"user.initFriend", enterBase},
    {"fun.initArmFriend", enterBase},
    {"user.initAttackBarrier", enterStage},
    {"fun.initFubenInfo", enterInstance},
    {"user.replayBattle", replay},
    {"user.startAttackBarrier", nothing},
    {"user.addBattle", upload},
    {"user.attackWild", upload},
    {"fun.addJingjiBattle", upload},
    {"fun.addRankingBattle", upload},
    {"fun.addFubenBattle", upload},
    {"fun.addjuntuanBattle", upload},
    {"user.endBattle", finish},
    {"fun.endRankingBattle", finish},
    {"fun.endjuntuanBattle", finish},
    {"user.addAttackRecord", finishStage},
    {"fun.endJingjiBattle", finishArena},
    {"fun.endFubenBattle", finishInstance},
    {"user.exitBattle", nothing},
    {"user.isEndArmOnline", nothing},
    {"user.getAttacklogs", attackLogs},
};

}  // namespace backend
