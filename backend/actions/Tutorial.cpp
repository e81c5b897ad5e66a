// The tutorial. While it runs the game sends only its checkpoints, so each books what was done on the way to
// it. "rt" of the log-in names the task to go on with, "n1" to "n8"; without it the tutorial is over.
#include <algorithm>

#include "backend/Layouts.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int64_t kCollected = 200, kLoot = 1000, kTrained = 20;

Json::Value naming(const Building& building) {
  Json::Value params;
  params["category"] = building.category;
  params["name"] = building.name;
  params["bid"] = building.bid;
  return params;
}

// The first building of a kind; its record is null when there is none.
Building first(Call& call, const std::string& key) {
  for (const Building& building : buildings(call.info))
    if (building.key() == key) return building;
  return {};
}

// The game reports each step of its script as it begins.
Json::Value noteStep(Call& call) {
  into(call.account, "steps")[call.text("gid")] = call.now;
  return done();
}

int64_t secondsOf(Call& call, int step) {
  const Json::Value& begun = at(call.account, "steps");
  return std::max<int64_t>(
      0, toInt(at(begun, std::to_string(step + 1))) - toInt(at(begun, std::to_string(step))));
}

// The script has a step in which the player ends the job for gold. One that runs out meanwhile costs nothing.
void doAtOnce(Call& call, const char* action, const Json::Value& params, int step) {
  actAs(call.world, call.account, action, params);
  if (const Json::Value* record = Call(call.world, call.account, params).building().record)
    payGold(call.user, goldForTime(toInt(at(*record, "st")) - call.now - secondsOf(call, step)));
  actAs(call.world, call.account, "user.repairAndub", params);
}

void buildAtOnce(Call& call, const Kind& kind, int step) {
  Json::Value params = naming({kind, std::to_string(highestBid(call.info) + 1)});
  const auto [x, y] = tutorialPlace(call.tables(), kind);
  params["x"] = x;
  params["y"] = y;
  doAtOnce(call, "user.startBuild", params, step);
}

// The checkpoint comes before the battle, which cannot be lost.
void winStage(Call& call, int stage) {
  for (const char* resource : {"ra", "rb"}) addResource(call.user, resource, kLoot);
  call.info["ch"][std::to_string(stage)] = openStage(call.tables(), stage);
  call.info["ch"][std::to_string(stage)][1] = 3;
  call.info["ch"][std::to_string(stage + 1)] = openStage(call.tables(), stage + 1);
}

void collect(Call& call) {
  if (const Building mine = first(call, "producer.ra"); mine.record)
    setOutput(call.tables(), mine, 0, call.now);
  addResource(call.user, "ra", kCollected);
}

void buildTower(Call& call) { buildAtOnce(call, {"tower", "t1"}, 8); }

void attackFirst(Call& call) {
  into(call.info, "s").removeMember("soilders.c7");  // these troops were only lent
  winStage(call, 1);
}

void buildEconomy(Call& call) {
  buildAtOnce(call, {"producer", "rb"}, 17);
  actAs(call.world, call.account, "user.buyWorker", {});
  buildAtOnce(call, {"storage", "s1"}, 27);
}

void buildBarracks(Call& call) { buildAtOnce(call, {"barracks", "b1"}, 33); }

// These troops all come home again, so that there is an army to go on with.
void attackAgain(Call& call) {
  addResource(call.user, "rb",
              -kTrained * toInt(at(call.tables().config, "soilders", "c1", "1", "resource", "rb")));
  payGold(call.user, goldForTime(kTrained * secondsToMake(call.tables(), call.info, "soilders.c1") -
                                 secondsOf(call, 38)));
  call.info["s"]["soilders.c1"] = makeTroop(call.tables(), "c1", kTrained, 1);
  winStage(call, 2);
}

void upgradeHeadquarters(Call& call) {
  doAtOnce(call, "user.startUpgrade", naming(first(call, "basement.basement")), 49);
}

void takeRewards(Call& call) {
  Json::Value params;
  params["aid"] = "a1";  // for the headquarters' second level
  actAs(call.world, call.account, "fun.getAchievementReward", params);
  call.user["ra"] = 2400;
  call.user["rb"] = 3000;
  beginWelcomeGifts(call);
}

constexpr void (*kCheckpoints[])(Call&) = {collect,       buildTower,  attackFirst,         buildEconomy,
                                           buildBarracks, attackAgain, upgradeHeadquarters, takeRewards};
constexpr int64_t kLast = std::ssize(kCheckpoints);

std::string task(int64_t number) { return "n" + std::to_string(number); }

// A checkpoint that comes a second time books nothing; one that got lost is booked with the next.
Json::Value reach(Call& call, int64_t checkpoint) {
  for (int64_t next = 1; next <= std::min(checkpoint, kLast); ++next) {
    if (at(call.info, "rt", task(next)).isNull()) continue;
    kCheckpoints[next - 1](call);
    settle(call.world, call.info);
    call.info.removeMember("rt");
    if (next < kLast) call.info["rt"][task(next + 1)] = 1;
  }
  return done();
}

}  // namespace

const std::vector<Action> kTutorialActions = {
    {"fun.newGuildStep", [](Call& call) { return reach(call, call.number("step")); }},
    {"fun.jumpGuildStep", [](Call& call) { return reach(call, kLast); }},
    {"fun.newGuildRecord", noteStep},
};

}  // namespace backend
