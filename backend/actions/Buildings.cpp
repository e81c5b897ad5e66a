// Placing, upgrading, moving and removing buildings.
#include <algorithm>
#include <cmath>

#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

// The row always belongs to the category and name in the call; only the level is free. Callers
// test the result with isObject() to learn whether that level exists at all.
const Json::Value& levelRow(const Call& call, int64_t level) {
  return call.tables().building(call.category(), call.text("name"), level);
}

int64_t valueOf(const Building& building, const char* key) { return toInt(at(*building.record, key)); }

// The record is tested before valueOf dereferences it, so a building that was not found is in no
// status. Callers that go through here need no null check of their own.
bool isIn(const Building& building, Status status) {
  return building.record && valueOf(building, "status") == status;
}

// settle runs straight after the job is entered, so a job of zero seconds, such as startUpgrade
// passes for gold, can end within the same call.
void begin(Call& call, const Building& building, Status status, int64_t seconds) {
  beginJob(call.tables(), call.info, building, status, call.now, seconds);
  settle(call.world, call.info);  // walls stand at once
}

Json::Value moveBuild(Call& call) {
  if (Json::Value* record = call.building().record) {
    (*record)["x"] = call.number("x");
    (*record)["y"] = call.number("y");
  }
  return done();
}

Json::Value startBuild(Call& call) {
  // A name without a level 1 row ends here, before a record is made or anything is paid.
  const Json::Value& row = levelRow(call, 1);
  if (!row.isObject()) return done();
  // The record must exist before moveBuild and begin, since both reach it through call.building().
  // Without it moveBuild would skip the coordinates.
  into(call.info, "b", call.category(), call.text("name"), "_ab")[call.text("bid")] =
      newBuilding(call.tables(), call.category(), call.text("name"), 1);
  moveBuild(call);
  // Gold replaces the resources only. The construction time below is the same either way.
  if (call.flag("useGold")) {
    payGold(call.user, toInt(at(row, "gold")));
  } else {
    pay(call.user, at(row, "resource"), call.flag("ifFillRes"));
  }
  begin(call, call.building(), kConstruction, toInt(at(row, "time")));
  return done();
}

Json::Value startUpgrade(Call& call) {
  const Building building = call.building();
  // Only an idle building may start, so a repeated request during the job neither pays again nor
  // restarts it.
  if (!isIn(building, kIdle)) return done();
  // At the highest level there is no next row, and the call ends without payment.
  const Json::Value& row = levelRow(call, valueOf(building, "level") + 1);
  if (!row.isObject()) return done();
  const bool atOnce = call.flag("useGold");
  // With "useGold" the last argument is true whatever "ifFillRes" says.
  pay(call.user, discountedPrice(call, at(row, "resource")), call.flag("ifFillRes") || atOnce);
  if (atOnce) addExperience(call.tables(), call.user, -buildExperience(row));  // no builder, no experience
  begin(call, building, kUpgrade, atOnce ? 0 : discounted(call, kOnTime, toInt(at(row, "time"))));
  return done();
}

// The gold for upgrading all walls at once, in place of `price`; cheaper the more the storages hold.
int64_t goldForWalls(int64_t price, int64_t capacity) {
  constexpr double kUnit = 200;
  const double sum = static_cast<double>(price);
  // Up to 200 costs a single gold. A price of 0 gives 0, which upgradeAll takes as nothing to pay.
  if (sum <= kUnit) return price > 0 ? 1 : 0;
  // The exponent is the decimal logarithm of 2, so the rebate doubles whenever the base grows
  // tenfold. A price of 20000 with room for it gives 100 to the power, about 4, and 100 / 4 * 0.85
  // = 21 gold. With a capacity of 2000 the rebate is about 2 and the gold 42.
  const float rebate =
      std::pow(static_cast<float>(static_cast<double>(std::min(price, capacity)) / kUnit), 0.30103f);
  return std::max<int64_t>(1, static_cast<int64_t>(sum / kUnit / rebate * 0.85));
}

Json::Value upgradeAll(Call& call) {
  const int64_t aim = call.number("aimLv");
  if (!levelRow(call, aim).isObject()) return done();
  int64_t price = 0;
  for (const Building& building : buildings(call.info)) {
    if (building.key() != call.building().key() || valueOf(building, "level") >= aim) continue;
    // Every level on the way is charged and gives experience, not just the last: from level 3 to
    // 5, rows 4 and 5 count.
    for (int64_t level = valueOf(building, "level") + 1; level <= aim; ++level) {
      price += toInt(at(levelRow(call, level), "resource", "ra"));
      addExperience(call.tables(), call.user, buildExperience(levelRow(call, level)));
    }
    (*building.record)["level"] = aim;
    endJob(call.tables(), call.info, building, call.now);
  }
  // The walls are priced as one sum, since the rebate grows with the amount. The lower bound of 1
  // keeps a discount from making the upgrade free.
  const int64_t gold = goldForWalls(price, resourceLimit(call.user, "ra"));
  if (gold) payGold(call.user, std::max<int64_t>(1, discounted(call, kOnGold, gold)));
  return done();
}

Json::Value stopUpgrade(Call& call) {
  const Building building = call.building();
  if (!isIn(building, kUpgrade)) return done();
  // The record keeps the old level while the upgrade runs, so level + 1 is the row that
  // startUpgrade charged.
  refund(call.user, discountedPrice(call, at(levelRow(call, valueOf(building, "level") + 1), "resource")));
  endJob(call.tables(), call.info, building, call.now);
  return done();
}

Json::Value finishNow(Call& call) {
  // "st" is when the job ends. min pulls a future end back to now and leaves a past one alone;
  // settle then completes the job.
  if (Json::Value* record = call.building().record)
    (*record)["st"] = std::min(toInt((*record)["st"]), call.now);
  settle(call.world, call.info);
  return done();
}

// Finishes a building's job, or with "c" a barracks' whole queue.
Json::Value speedUp(Call& call) {
  const Building building = call.building();
  if (!building.record) return done();
  if (call.text("speedName") == "c") {
    payGold(call.user, goldForTime(call.number("fTime")));
    (*building.record)["pt"] = 1;  // begun so long ago that everything is ready
    settle(call.world, call.info);
    return done();
  }
  // The price depends on the time left, so it must be paid before finishNow moves "st" to now.
  payGold(call.user, discounted(call, kOnGold, goldToFinish(call, valueOf(building, "st") - call.now)));
  return finishNow(call);
}

// The game has found free places for buildings that overlapped.
Json::Value moveMisplaced(Call& call) {
  const Json::Value& moves = at(call.params, "b");
  if (!moves.isObject()) return done();
  for (const std::string& bid : moves.getMemberNames()) {
    const Json::Value& move = moves[bid];
    // Each entry is keyed by building id and carries category "c", name "n" and the new place.
    // Unknown buildings are skipped.
    if (Json::Value* record = findBuilding(call.info, toText(at(move, "c")), toText(at(move, "n")), bid)) {
      (*record)["x"] = toInt(at(move, "x"));
      (*record)["y"] = toInt(at(move, "y"));
    }
  }
  return done();
}

Json::Value moveWalls(Call& call) {
  const Json::Value& list = at(call.params, "move");
  if (!list.isArray()) return done();
  for (const Json::Value& wall : list) {
    if (!wall.isArray() || wall.size() < 3) continue;
    // An entry holds only id, x and y, without a name, so the id is tried under every name in
    // "defense".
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
  if (!call.building().record) return done();
  // The refund follows the level 1 row, whatever level the building has reached.
  refund(call.user, at(levelRow(call, 1), "resource"));
  removeBuilding(call.info, call.building());
  settle(call.world, call.info);
  return done();
}

Json::Value clearObstacle(Call& call) {
  if (!isIn(call.building(), kIdle)) return done();
  pay(call.user, at(levelRow(call, 1), "resource"));
  // Clearing borrows the upgrade status, and stopClearing recognises it by that.
  begin(call, call.building(), kUpgrade, toInt(at(levelRow(call, 1), "time")));
  return done();
}

Json::Value stopClearing(Call& call) {
  // Here the whole answer is a plain true or false, not done(). Half of each resource comes back,
  // rounded down: 75 returns 37.
  if (!isIn(call.building(), kUpgrade)) return false;
  const Json::Value& price = at(levelRow(call, 1), "resource");
  for (const char* resource : {"ra", "rb"}) addResource(call.user, resource, toInt(at(price, resource)) / 2);
  endJob(call.tables(), call.info, call.building(), call.now);
  return true;
}

// The game has found a place for an obstacle that has grown.
Json::Value placeObstacle(Call& call) {
  if (Json::Value* record = findBuilding(call.info, "obstacle", call.text("type"), call.text("bid"))) {
    (*record)["x"] = call.number("x");
    (*record)["y"] = call.number("y");
  }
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
    {"fun.autoMoveBuild", moveMisplaced},
    {"user.moveDefenseBatch", moveWalls},
    {"user.recycle", recycle},
    {"user.recycleObstacle", clearObstacle},
    {"user.stopRecycleObstacle", stopClearing},
    {"user.addObstacle", placeObstacle},
    {"user.repairAndub", finishNow},
    {"active.getA104Build", nothing},  // "user.startBuild" follows
};

}  // namespace backend
