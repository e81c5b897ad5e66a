#include <algorithm>
#include <random>
#include <utility>

#include "backend/Records.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int kSlots = 5;            // one in production, four waiting
constexpr int64_t kUploadDelay = 6;  // seconds, at most

// The queue as it is kept: what is empty or of another group is left out, so that the rest moves up.
Json::Value readQueue(const Json::Value& package, const std::string& group) {
  Json::Value queue = Json::arrayValue;
  for (int slot = 0; slot < kSlots; ++slot) {
    const Json::Value& entry = at(package, std::to_string(slot));
    const std::string kind = toText(at(entry, "_n"));
    const int64_t count = std::clamp<int64_t>(toInt(at(entry, "_c")), 0, 1000);
    if (count < 1 || kind.rfind(group, 0) != 0) continue;
    Json::Value kept;
    kept["_n"] = kind;
    kept["_c"] = slot == 0 ? 1 : count;
    queue.append(kept);
  }
  return queue;
}

Json::Value queuePrice(const Call& call, const Json::Value& queue) {
  Json::Value price;
  for (const Json::Value& entry : queue) {
    const std::string key = toText(at(entry, "_n"));
    if (key.empty()) continue;
    const std::string level = std::to_string(std::max<int64_t>(1, toInt(at(call.info, "s", key, "level"))));
    const Json::Value& unit =
        at(call.tables().config, "soilders", key.substr(key.find('.') + 1), level, "resource");
    for (const char* resource : {"rb", "rc"}) {
      addNumber(price[resource], toInt(at(unit, resource)) * toInt(at(entry, "_c")));
    }
  }
  return price;
}

// "f" says that the first piece has just been begun, even if one of its kind was in production before.
void replaceQueue(const Call& call, Json::Value& holder, const Json::Value& queue) {
  const bool running = !call.flag("f") && holder["pq"].isArray() && !holder["pq"].empty() &&
                       toInt(holder["pt"]) != 0 && !queue.empty() && holder["pq"][0]["_n"] == queue[0]["_n"];
  if (!running) {
    holder["pt"] = toInt(holder["pt"]) < 0 ? -1 : call.now;
    holder["late"] = true;
  }
  holder["pq"] = queue;
}

// The game sends a new queue some seconds after it began to work on it, and asks for the status when the
// first piece is ready: that sets the servers' queue to the game's clock.
void catchUp(const Call& call, Json::Value& holder) {
  if (!toBool(at(holder, "late")) || toInt(holder["pt"]) <= 0 || holder["pq"].empty()) return;
  const int64_t seconds = secondsToMake(call.tables(), call.info, toText(holder["pq"][0]["_n"]));
  if (toInt(holder["pt"]) + seconds <= call.now + kUploadDelay) holder["pt"] = call.now - seconds;
}

Json::Value updateStatus(Call& call) {
  for (const Building& building : buildings(call.info)) catchUp(call, *building.record);
  for (Json::Value& base : into(call.info, "missile", "b")) catchUp(call, base);
  settle(call.world, call.info);
  return done();
}

// Queues may arrive in another order than the game has paid for them. When it has just taken gold for missing
// resources, the next queue that finds too little adds to the same shortfall: a large one costs less gold
// than two small ones.
void payForQueue(Call& call, const Json::Value& price) {
  Json::Value& filled = into(call.account, "filled");
  if (call.flag("ifFillRes")) {
    filled = Json::objectValue;
    filled["until"] = call.now + kUploadDelay;
  }
  for (const char* resource : {"rb", "rc"}) {
    const int64_t cost = toInt(at(price, resource)), before = toInt(filled[resource]);
    const int64_t after = before + std::max<int64_t>(0, cost - toInt(call.user[resource]));
    if (call.now <= toInt(filled["until"]))
      payGold(call.user, goldForResource(resource, after) - goldForResource(resource, before));
    filled[resource] = after;
    addResource(call.user, resource, -cost);
  }
}

// The whole new queue arrives; what changed since the last one is paid or given back.
Json::Value trainQueue(Call& call) {
  Json::Value* barracks = findBuilding(call.info, "barracks", call.text("name"), call.text("bid"));
  if (!barracks) return done();
  const Json::Value queue = readQueue(at(call.params, "qn"), "soilders.");
  const Json::Value before = queuePrice(call, (*barracks)["pq"]);
  Json::Value price = queuePrice(call, queue);
  for (const char* resource : {"rb", "rc"}) addNumber(price[resource], -toInt(at(before, resource)));
  payForQueue(call, price);
  replaceQueue(call, *barracks, queue);
  return done();
}

// "res": what was given back for cancelled missiles less what new ones cost.
Json::Value missileQueue(Call& call) {
  replaceQueue(call, into(call.info, "missile", "b", call.text("bid")),
               readQueue(at(call.params, "qn"), "missile."));
  Json::Value price;
  price["rb"] = -call.number("res");
  payForQueue(call, price);
  return done();
}

Json::Value finishMissiles(Call& call) {
  payGold(call.user, goldForTime(call.number("fTime")));
  into(call.info, "missile", "b", call.text("bid"))["pt"] = 1;
  settle(call.world, call.info);
  return done();
}

Json::Value* techCentre(Call& call) { return findBuilding(call.info, "techcenter", "tc1", call.text("bid")); }

Json::Value research(Call& call) {
  Json::Value* centre = techCentre(call);
  if (!centre) return done();
  const std::string name = call.text("name"), key = call.category() + "." + name;
  const bool missile = call.category() == "missile";
  const int64_t level = std::max<int64_t>(
      1, toInt(missile ? at(call.info, "missile", "d", key, "l") : at(call.info, "s", key, "level")));
  const Json::Value& row = at(call.tables().config, call.category(), name, std::to_string(level + 1));
  pay(call.user, at(row, missile ? "uresource" : "ur"), call.flag("ifFillRes"));
  Json::Value times = Json::arrayValue;
  times.append(call.now);
  times.append(toInt(missile ? at(row, "_data", "ut") : at(row, "uh")));
  (*centre)["uw"] = Json::objectValue;
  (*centre)["uw"][key] = times;
  return done();
}

Json::Value finishResearchNow(Call& call) {
  Json::Value* centre = techCentre(call);
  if (!centre || !(*centre)["uw"].isObject()) return done();
  for (Json::Value& times : (*centre)["uw"]) {
    const int64_t done = toInt(times[0]) < 0 ? -toInt(times[0]) : call.now - toInt(times[0]);
    payGold(call.user, goldForTime(toInt(times[1]) - done));
    times[0] = call.now;
    times[1] = 0;
  }
  settle(call.world, call.info);
  return done();
}

// Locked aptitudes stay. After a fixed number of draws, the first of the others becomes the best there is.
void drawAptitudes(Call& call, Json::Value& record, const Json::Value& locked) {
  constexpr int64_t kBest = 4;
  addNumber(record["chnum"], 1);
  bool granted = toInt(record["chnum"]) >= toInt(at(call.tables().config, "changeSoilderAttr", "to"));
  std::mt19937 chance(static_cast<unsigned>(call.now + toInt(record["chnum"]) * 7));
  if (granted) record["chnum"] = 0;
  for (const char* value : {"d", "df", "l", "s"}) {
    Json::Value& change = record["change"][value];
    if (locked.isArray() && std::find(locked.begin(), locked.end(), Json::Value(value)) != locked.end())
      change["_p"] = record["attr"][value]["_p"];
    else
      change["_p"] = std::exchange(granted, false) ? kBest : 1 + static_cast<int64_t>(chance()) % kBest;
    const Json::Value& base = at(call.tables().config, "soilderP", "soilders." + call.text("name"), value,
                                 toText(change["_p"]), "base");
    change["base"] = base.isArray() && !base.empty() ? base[0] : Json::Value(0);
  }
}

int64_t transformationPrice(const Call& call, const Json::Value& locked) {
  const std::string locks = std::to_string(locked.isArray() ? locked.size() : 0);
  const int64_t price = toInt(at(call.tables().config, "changeSoilderAttr", "lock", locks, "price"));
  return vipPrice(call.tables(), call.user, "soilderDiscount", price);
}

// The drawn aptitudes wait until the player accepts or refuses them.
Json::Value transform(Call& call) {
  Json::Value& record = troopOf(call.tables(), call.info, call.text("name"));
  const Json::Value& locked = at(call.params, "lock");
  drawAptitudes(call, record, locked);
  if (call.text("type") == "free")
    troopOf(call.tables(), call.info, "c1")["lst"] = call.now;
  else
    payGold(call.user, transformationPrice(call, locked));
  Json::Value data;
  Json::Value& answer = data["soilders"]["soilders." + call.text("name")];
  answer["change"] = record["change"];
  answer["chnum"] = record["chnum"];
  answer["lst"] = at(call.info, "s", "soilders.c1", "lst");
  return data;
}

Json::Value keepTransformation(Call& call) {
  Json::Value& record = troopOf(call.tables(), call.info, call.text("name"));
  if (call.text("type") == "replace" && record["change"].isObject()) {
    for (const std::string& value : record["change"].getMemberNames()) {
      record["attr"][value]["_p"] = record["change"][value]["_p"];
      record["attr"][value]["base"] = record["change"][value]["base"];
    }
  }
  record.removeMember("change");
  return done();
}

}  // namespace

const std::vector<Action> kArmyActions = {
    {"c.updateStatus", updateStatus},
    {"user.addQueue", trainQueue},
    {"user.addMissileQueue", missileQueue},
    {"user.finishMissile", finishMissiles},
    {"user.trainSoilder", research},
    {"user.completeTrainSoilder", finishResearchNow},
    {"user.changeSoildersAttribute", transform},
    {"user.setSoildersAttribute", keepTransformation},
};

}  // namespace backend
