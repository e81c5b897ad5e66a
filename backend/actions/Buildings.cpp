#include <algorithm>
#include <sstream>

#include "backend/actions/Actions.h"

namespace backend {

namespace {

const Json::Value& levelRow(const Call& call, int64_t level) {
  return call.tables().building(call.category(), call.text("name"), level);
}

void begin(const Call& call, Json::Value& record, int status, int64_t seconds) {
  record["status"] = status;
  record["start"] = call.now;
  record["st"] = call.now + seconds;
}

// What a producer holds; kept, as a negative number, while it does not work.
int64_t output(const Call& call, const std::string& name, const Json::Value& record) {
  const int64_t since = toInt(at(record, "lt"));
  if (since <= 0) return -since;
  const Json::Value& data = at(call.tables().building("producer", name, toInt(at(record, "level"))), "_data");
  const double made =
      at(data, "ps").isNumeric() ? at(data, "ps").asDouble() * static_cast<double>(call.now - since) : 0;
  return std::min(static_cast<int64_t>(made), toInt(at(data, "mp")));
}

Json::Value startBuild(Call& call) {
  const Json::Value& row = levelRow(call, 1);
  Json::Value record = newBuilding(call.tables(), call.category(), call.text("name"), 1);
  record["x"] = call.number("x");
  record["y"] = call.number("y");
  begin(call, record, 1, toInt(at(row, "time")));
  into(call.info, "b", call.category(), call.text("name"), "_ab")[call.text("bid")] = record;
  if (call.flag("useGold")) {
    payGold(call.user, toInt(at(row, "gold")));
  } else {
    pay(call.user, at(row, "resource"), call.flag("ifFillRes"));
  }
  settle(call.world, call.info);  // walls stand at once
  return done();
}

Json::Value startUpgrade(Call& call) {
  Json::Value* record = call.building();
  if (!record || toInt((*record)["status"]) != 0) return done();
  const Json::Value& row = levelRow(call, toInt((*record)["level"]) + 1);
  pay(call.user, at(row, "resource"), call.flag("ifFillRes") || call.flag("useGold"));
  if (call.category() == "producer") (*record)["lt"] = -output(call, call.text("name"), *record);
  begin(call, *record, 2, toInt(at(row, "time")));
  settle(call.world, call.info);
  return done();
}

Json::Value upgradeAll(Call& call) {
  const int64_t aim = call.number("aimLv");
  if (aim > static_cast<int64_t>(at(call.tables().config, call.category(), call.text("name")).size()))
    return done();
  for (const Building& building : buildings(call.info)) {
    if (building.category != call.category() || building.name != call.text("name")) continue;
    Json::Value& record = *building.record;
    while (toInt(record["level"]) < aim) {
      addNumber(record["level"], 1);
      pay(call.user, at(levelRow(call, toInt(record["level"])), "resource"));
    }
    record["life"] = call.tables().buildingLife(building.category, building.name, toInt(record["level"]));
  }
  return done();
}

Json::Value stopUpgrade(Call& call) {
  Json::Value* record = call.building();
  if (!record || toInt((*record)["status"]) != 2) return done();
  refund(call.user, at(levelRow(call, toInt((*record)["level"]) + 1), "resource"));
  (*record)["status"] = (*record)["start"] = (*record)["st"] = 0;
  return done();
}

// Finishes a building's job, or with "c" a barracks' whole queue.
Json::Value speedUp(Call& call) {
  Json::Value* record = call.building();
  if (!record) return done();
  if (call.text("speedName") == "c") {
    payGold(call.user, goldForTime(call.number("fTime")));
    (*record)["pt"] = 1;  // begun so long ago that everything is ready
  } else {
    payGold(call.user, goldForTime(toInt((*record)["st"]) - call.now));
    (*record)["st"] = call.now;
  }
  settle(call.world, call.info);
  return done();
}

Json::Value moveBuild(Call& call) {
  if (Json::Value* record = call.building()) {
    (*record)["x"] = call.number("x");
    (*record)["y"] = call.number("y");
  }
  return done();
}

Json::Value moveWalls(Call& call) {
  const Json::Value& list = at(call.params, "move");
  if (!list.isArray()) return done();
  for (const Json::Value& wall : list) {
    if (!wall.isArray() || wall.size() < 3) continue;
    for (const std::string& name : into(call.info, "b", "defense").getMemberNames()) {
      if (Json::Value* record = findBuilding(call.info, "defense", name, toText(wall[0]))) {
        (*record)["x"] = toInt(wall[1]);
        (*record)["y"] = toInt(wall[2]);
      }
    }
  }
  return done();
}

Json::Value recycle(Call& call) {
  if (!call.building()) return done();
  refund(call.user, at(levelRow(call, 1), "resource"));
  into(call.info, "b", call.category(), call.text("name"), "_ab").removeMember(call.text("bid"));
  settle(call.world, call.info);
  return done();
}

Json::Value clearObstacle(Call& call) {
  Json::Value* record = call.building();
  if (!record) return done();
  pay(call.user, at(levelRow(call, 1), "resource"));
  begin(call, *record, 2, toInt(at(levelRow(call, 1), "time")));
  return done();
}

Json::Value stopClearing(Call& call) {
  Json::Value* record = call.building();
  if (!record || toInt((*record)["st"]) <= call.now) return false;
  const Json::Value& price = at(levelRow(call, 1), "resource");
  for (const char* resource : {"ra", "rb"}) addResource(call.user, resource, toInt(at(price, resource)) / 2);
  (*record)["status"] = (*record)["start"] = (*record)["st"] = 0;
  return true;
}

Json::Value addObstacle(Call& call) {
  Json::Value& record = into(call.info, "b", "obstacle", call.text("type"), "_ab", call.text("bid"));
  if (record.empty()) record = newBuilding(call.tables(), "obstacle", call.text("type"), 1);
  record["x"] = call.number("x");
  record["y"] = call.number("y");
  return done();
}

Json::Value repairAtOnce(Call& call) {
  Json::Value* record = call.building();
  if (!record || toInt((*record)["status"]) != 3) return done();
  (*record)["st"] = call.now;
  settle(call.world, call.info);
  return done();
}

void collect(Call& call, const std::string& name, const std::string& bid, int64_t amount) {
  Json::Value* record = findBuilding(call.info, "producer", name, bid);
  if (!record) return;
  const int64_t held = output(call, name, *record);
  addResource(call.user, name, amount);
  (*record)["lt"] = call.now;
  // The rest stays in the producer only when the storages are full.
  const bool full = toInt(call.user[name]) >= resourceLimit(call.user, name);
  if (full && held > amount) (*record)["lt"] = amount - held;
}

Json::Value takeResource(Call& call) {
  collect(call, call.text("name"), call.text("bid"), call.number("res"));
  return done();
}

// "bid-name-amount-critical", joined by ":".
Json::Value takeAllResources(Call& call) {
  std::istringstream entries(call.text("b"));
  for (std::string entry; std::getline(entries, entry, ':');) {
    std::istringstream fields(entry);
    std::string bid, name, amount;
    std::getline(fields, bid, '-');
    std::getline(fields, name, '-');
    std::getline(fields, amount, '-');
    collect(call, name, bid, toInt(Json::Value(amount)));
  }
  return done();
}

Json::Value takeTombstones(Call& call) {
  addResource(call.user, "rb", 25 * static_cast<int64_t>(call.info["tomb"].size()));
  call.info["tomb"] = Json::arrayValue;
  return done();
}

Json::Value openBox(Call& call) {
  Json::Value data;
  data["r"] = Json::arrayValue;
  if (!findBuilding(call.info, "box", "b1", call.text("bid"))) return data;
  into(call.info, "b", "box", "b1", "_ab").removeMember(call.text("bid"));
  data["r"].append(reward("user.credit", 50));
  giveAll(call.world, call.info, data["r"]);
  return data;
}

Json::Value fillMine(Call& call) {
  const bool all = call.text("name").empty();
  for (const Building& building : buildings(call.info)) {
    if (building.category == "landmine" && (all || building.bid == call.text("bid")))
      (*building.record)["m"] = false;
  }
  Json::Value price;
  price["ra"] = call.number("res");
  pay(call.user, price, call.flag("ifFillRes"));
  return done();
}

Json::Value fillAmmunition(Call& call) {
  Json::Value* record = call.building();
  if (!record) return done();
  const Json::Value& row = levelRow(call, toInt((*record)["level"]));
  pay(call.user, at(row, "reloadPrice"));
  into(*record, "d2")["am"] = at(row, "ammoSize");
  return done();
}

Json::Value changeAir(Call& call) {
  Json::Value* record = call.building();
  if (!record) return done();
  Json::Value& mode = into(*record, "d2");
  if (mode["am"].isNull()) mode["am"] = at(levelRow(call, toInt((*record)["level"])), "ammoSize");
  mode["air"] = call.number("air");
  return done();
}

// Gems d1 to d5 strengthen these values of a tower.
const char* const kGemValues[] = {"dm", "df", "life", "r", "bj"};

Json::Value removeGem(Call& call) {
  Json::Value* record = findBuilding(call.info, "tower", call.text("name"), call.text("bid"));
  const std::string value = call.text("attrIndex");
  const auto found = std::find(std::begin(kGemValues), std::end(kGemValues), value);
  if (!record || found == std::end(kGemValues)) return done();
  const int64_t level = toInt(into(*record, "d")[value]);
  if (level) {
    const std::string type = "d" + std::to_string(found - std::begin(kGemValues) + 1);
    addNumber(into(call.info, "a", "dia", type)[std::to_string(level)], 1);
  }
  (*record)["d"][value] = 0;
  return done();
}

Json::Value setGem(Call& call) {
  Json::Value* record = findBuilding(call.info, "tower", call.text("name"), call.text("bid"));
  const std::string type = call.text("dtype");
  const int64_t number = type.empty() ? 0 : toInt(Json::Value(type.substr(1)));
  Json::Value& stock = into(call.info, "a", "dia", type)[call.text("dlevel")];
  if (!record || number < 1 || number > 5 || toInt(stock) < 1) return done();
  addNumber(stock, -1);
  into(*record, "d")[kGemValues[number - 1]] = call.number("dlevel");
  return done();
}

Json::Value buildAward(Call& call) {
  into(call.info, "b", call.category(), call.text("name"), "_ab")[call.text("bid")] =
      newBuilding(call.tables(), call.category(), call.text("name"), 1);
  return done();
}

}  // namespace

const std::vector<Action> kBuildingActions = {
    {"user.startBuild", startBuild},
    {"user.startUpgrade", startUpgrade},
    {"user.upgradeAllBuildByType", upgradeAll},
    {"user.stopUpgrade", stopUpgrade},
    {"user.speedUp", speedUp},
    {"user.moveBuild", moveBuild},
    {"user.moveDefenseBatch", moveWalls},
    {"user.recycle", recycle},
    {"user.recycleObstacle", clearObstacle},
    {"user.stopRecycleObstacle", stopClearing},
    {"user.addObstacle", addObstacle},
    {"user.repairAndub", repairAtOnce},
    {"user.takeResource", takeResource},
    {"user.takeResourceAll", takeAllResources},
    {"user.recycleTombstone", takeTombstones},
    {"user.recycleBox", openBox},
    {"user.fillAllLandmine", fillMine},
    {"user.fillLandmine", fillMine},
    {"user.fillAmmo", fillAmmunition},
    {"user.changeAir", changeAir},
    {"user.rmDiamond", removeGem},
    {"user.enhanceTower", setGem},
    {"active.getA104Build", buildAward},
};

}  // namespace backend
