// Battles against the computer's bases: the campaign and the elite stages.
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int64_t kStages = 50;
constexpr int64_t kStageIds = 100000;  // the tables give a stage this number plus its own
constexpr int64_t kEliteStages = 5, kFirstElite = 101, kEliteTries = 3;

bool isElite(int64_t stage) { return stage >= kFirstElite && stage < kFirstElite + kEliteStages; }
int64_t eliteStrength(int64_t stage) { return (stage - kFirstElite + 1) * kStages / kEliteStages; }

// A stage's [what it still holds, stars, 0]; null for a stage that is not open.
Json::Value* progress(Call& call, int64_t stage) {
  const std::string key = std::to_string(stage);
  return at(call.info, "ch", key).isArray() ? &call.info["ch"][key] : nullptr;
}

Json::Value enter(Call& call, int64_t strength, const Json::Value& loot) {
  Json::Value base = makeStage(call.world, std::clamp<int64_t>(strength, 1, kStages), loot);
  return visible(call.world, base);
}

Json::Value enterStage(Call& call) {
  const int64_t stage = call.number("wid") % kStageIds;
  const Json::Value* own = progress(call, stage);
  Json::Value base =
      enter(call, isElite(stage) ? eliteStrength(stage) : stage, own ? (*own)[0] : Json::Value());
  if (isElite(stage)) base["u"]["name"] = "eliteStage";  // the key of a text
  return base;
}

// The tries used and the best times of this round.
Json::Value& eliteRound(Call& call) {
  const int64_t round = Season(call.world, "a219").round();
  Json::Value& own = into(call.account, "elite");
  if (toInt(own["round"]) != round) own = Json::objectValue;
  own["round"] = round;
  return own;
}

// An elite attack counts, and costs its order, as soon as it is heard of: leaving the game saves neither.
void noteStage(Call& call) {
  if (isElite(call.number("level")) && toInt(at(call.account, "stage", "level")) != call.number("level")) {
    addNumber(eliteRound(call)["tries"], 1);
    spendOrder(call);
  }
  for (const char* key : {"level", "dPert", "bf"}) call.account["stage"][key] = at(call.params, key);
}

// Loot is paid as it is taken, and the stage has that much less for ever.
void loot(Call& call, const std::string& resource, int64_t amount) {
  Json::Value* own = progress(call, call.number("level"));
  if (!own) return;
  Json::Value& left = (*own)[0][resource];
  const int64_t taken = std::clamp<int64_t>(amount, 0, toInt(left));
  addNumber(left, -taken);
  addResource(call.user, resource, taken);
  countLoot(call, resource, taken);
  addNumber(into(call.account, "stage", "loot")[resource], taken);
}

Json::Value upload(Call& call) {
  takeLosses(call);
  noteStage(call);
  for (const char* resource : {"ra", "rb"})
    loot(call, resource, toInt(at(call.params, "resource", resource)));
  return done();
}

void bookStage(Call& call, const Json::Value& result, int64_t stars) {
  const int64_t stage = toInt(at(result, "level"));
  Json::Value* own = progress(call, stage);
  if (!own) return;
  countTask(call.tables(), call.info, "e3", 1);
  countTask(call.tables(), call.info, "e4", stars >= 3);
  const int64_t credit = creditFor(result, toInt((*own)[0]["c"]));
  addNumber((*own)[0]["c"], -credit);
  addNumber(call.user["credit"], credit);
  (*own)[1] = std::max(toInt((*own)[1]), std::min<int64_t>(stars, 3));
  if (stars > 0 && stage < kStages && !progress(call, stage + 1))
    call.info["ch"][std::to_string(stage + 1)] = openStage(call.tables(), stage + 1);
}

// The report reads the prize from the first entry, and both resources from the second.
Json::Value elitePrizes(const Tables& tables, int64_t stage) {
  const Json::Value loot = openStage(tables, eliteStrength(stage))[0];
  Json::Value prizes;
  constexpr std::pair<const char*, int> kFirst[kEliteStages] = {
      {"user.credit", 200}, {"order.o1", 2}, {"user.credit", 600}, {"protect.prt1", 1}, {"user.gold", 150}};
  const auto& [name, count] = kFirst[stage - kFirstElite];
  prizes.append(reward(name, count));
  for (const char* resource : {"ra", "rb"})
    prizes.append(reward(std::string("resource.") + resource, toInt(loot["ra"]) / 2));
  return prizes;
}

Json::Value eliteStages(Call& call) {
  const Json::Value& own = eliteRound(call);
  Json::Value data;
  Season(call.world, "a219").writeDates(data);
  data["num"] = std::max<int64_t>(0, kEliteTries - toInt(own["tries"]));
  for (int64_t stage = kFirstElite; stage < kFirstElite + kEliteStages; ++stage) {
    Json::Value& card = data["c"][std::to_string(data["c"].size() + 1)];
    card["id"] = stage;
    card["level"] = eliteStrength(stage);
    card["myv"] = toInt(at(own, "times", std::to_string(stage)));
    card["r"] = elitePrizes(call.tables(), stage);
  }
  return data;
}

Json::Value finishElite(Call& call, const Json::Value& result, int64_t stars) {
  Json::Value& own = eliteRound(call);
  Json::Value data;
  data["reward"] = Json::arrayValue;
  if (stars < 3 || toInt(own["tries"]) > kEliteTries) return data;
  const int64_t stage = toInt(at(result, "level")), seconds = toInt(at(result, "time"));
  Json::Value& best = into(own, "times")[std::to_string(stage)];
  if (seconds > 0 && (toInt(best) < 1 || seconds < toInt(best))) best = seconds;
  data["reward"] = elitePrizes(call.tables(), stage);
  giveAll(call.world, call.info, data["reward"]);
  return data;
}

// The end names all the loot: an upload may have been lost.
Json::Value finishStage(Call& call) {
  noteStage(call);
  for (const char* resource : {"ra", "rb"})
    loot(call, resource,
         toInt(at(call.params, "log", "res", resource)) - toInt(at(call.account, "stage", "loot", resource)));
  call.account.removeMember("stage");
  if (isElite(call.number("level"))) return finishElite(call, call.params, call.number("cupnum"));
  bookStage(call, call.params, call.number("cupnum"));
  return done();
}

}  // namespace

void closeStage(Call& call) {
  Json::Value result;
  if (!call.account.removeMember("stage", &result)) return;
  const int64_t stars = starsFor(result);
  isElite(toInt(at(result, "level"))) ? void(finishElite(call, result, stars))
                                      : bookStage(call, result, stars);
}

const std::vector<Action> kStageActions = {
    {"user.initAttackBarrier", enterStage},
    {"user.startAttackBarrier", nothing},
    {"user.attackWild", upload},
    {"user.addAttackRecord", finishStage},
    {"active.get219Details", eliteStages},
};

}  // namespace backend
