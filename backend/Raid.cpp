// A neighbour's attack. Nothing is simulated: a squad lands outside the base, walks from one nearest building
// to the next, and whatever it reaches falls.
#include <algorithm>
#include <cmath>

#include "backend/Neighbours.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int kSquad = 8, kFewestFallen = 3;
constexpr double kPointsPerMs = 0.04;  // a rifleman's pace
constexpr int64_t kFirstDropMs = 1000, kDropGapMs = 200, kFightMs = 5000, kWallMs = 1500;
constexpr double kReach = 70, kWallInTheWay = 22, kMineRadius = 60;  // map points
constexpr int kLootPercent = 3, kPointsAtStake = 12;
constexpr double kDamaged = 3, kFalls = 4, kEnters = 6, kSeeksWay = 7;  // kinds of recorded actions

struct Point {
  double x, y;
};

Point placeOf(const Building& building) {
  return {toReal(at(*building.record, "x")), toReal(at(*building.record, "y"))};
}
double distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }
Point between(Point a, Point b, double share) {
  return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share};
}

bool isTarget(const Building& building) { return building.isReal() && building.category != "box"; }

Json::Value listOf(std::initializer_list<double> numbers) {
  Json::Value list;
  for (const double number : numbers) list.append(static_cast<int>(number));
  return list;
}

// Writes the upload of the whole attack.
class Raid {
 public:
  Raid(const World& world, Json::Value& info, uint64_t chance) : world_(world), standing_(buildings(info)) {
    for (const Building& building : standing_) totalLife_ += building.isReal() ? lifeOf(building) : 0;
    // The middle of one of the grid's four edges.
    squad_ = {kMiddleX + (chance & 1 ? 600.0 : -600.0), kMiddleY + (chance & 2 ? 300.0 : -300.0)};
    forEachUnit([&](int unit, Point place) {
      return listOf({kEnters, static_cast<double>(kFirstDropMs + kDropGapMs * unit), place.x, place.y});
    });
    leaveTombs();
    seekWay();
    for (uint64_t left = kFewestFallen + chance / 4 % 3; left > 0; --left) advance();
    forEachUnit([this](int, Point) { return listOf({kFalls, time_ += kDropGapMs}); });
    upload["dPert"] =
        static_cast<double>(fallenLife_) / static_cast<double>(std::max<int64_t>(1, totalLife_));
    upload["replay"]["dp"] = static_cast<int>(100 * upload["dPert"].asDouble());
    upload["replay"]["time"] = static_cast<int>(time_) + kFirstDropMs;
  }

  Json::Value upload;

 private:
  int64_t lifeOf(const Building& building) const {
    return world_.tables.buildingLife(building.category, building.name, toInt(at(*building.record, "level")));
  }

  // Along the edge where the squad landed: the game shows no stone beside a building.
  void leaveTombs() {
    const double slope = (squad_.x > kMiddleX) == (squad_.y > kMiddleY) ? -0.5 : 0.5;
    for (const double along : {-150, -40, 20, 130}) {
      Json::Value& tomb = upload["tomb"].append(Json::objectValue);
      tomb["x"] = squad_.x + along;
      tomb["y"] = squad_.y + along * slope;
    }
  }

  void seekWay() {
    forEachUnit([](int, Point place) { return listOf({kSeeksWay, place.x, place.y}); });
  }

  void forEachUnit(const auto& action) {
    for (int unit = 0; unit < kSquad; ++unit) {
      const Point place{squad_.x + 12 * (unit % 4) - 18, squad_.y + 10 * (unit / 4) - 5};
      const Json::Value entry = action(unit, place);
      upload["replay"]["s"][std::to_string(unit + 1) + (unit < kSquad / 2 ? ".c1.1" : ".c2.1")].append(entry);
    }
  }

  void fell(const Building& building, double after) {
    Json::Value& hit = upload["build"][building.battleKey()];
    if (hit.isObject()) return;
    hit["life"] = "0";
    hit["lifeMax"] = std::to_string(lifeOf(building));
    if (building.category == "landmine") return;  // a replay sets mines off by itself
    upload["replay"]["b"][building.bid].append(listOf({kDamaged, time_ + after / 2}));
    upload["replay"]["b"][building.bid].append(listOf({kFalls, time_ += after}));
    seekWay();
  }

  void advance() {
    const auto target = std::ranges::min_element(standing_, {}, [this](const Building& building) {
      return std::pair(!isTarget(building), distance(squad_, placeOf(building)));
    });
    if (target == standing_.end() || !isTarget(*target)) return;
    const Point from = squad_, goal = placeOf(*target);
    const double length = distance(from, goal), step = 10;
    for (double walked = 0; walked < length - kReach; walked += step) {
      squad_ = between(from, goal, walked / length);
      time_ += step / kPointsPerMs;
      for (const Building& other : standing_) {
        const double away = distance(squad_, placeOf(other));
        if (other.category == "defense" && away < kWallInTheWay) fell(other, kWallMs);
        if (other.category == "landmine" && away < kMineRadius) fell(other, 0);
      }
    }
    fell(*target, kFightMs);
    fallenLife_ += lifeOf(*target);
    if (target->category == "basement") upload["bf"] = true;
    if (target->category == "producer")
      upload["resp"][target->battleKey()] = output(world_.tables, *target, world_.now()) / 2;
    standing_.erase(target);
  }

  const World& world_;
  std::vector<Building> standing_;
  Point squad_{};
  double time_ = kFirstDropMs + kSquad * kDropGapMs;
  int64_t totalLife_ = 0, fallenLife_ = 0;
};

// What the two logs show of both sides.
void describeSides(Json::Value& log, const Json::Value& attacker, const Json::Value& defender) {
  log["lv"] = at(attacker, "u", "level");
  log["dmlv"] = at(defender, "u", "level");
  log["dmVipLv"] = at(attacker, "u", "vip", "level");
  log["vipLv"] = at(defender, "u", "vip", "level");
  log["isAttackShowRc"] = at(attacker, "u", "maxRc");
  log["isGhostShowRc"] = at(defender, "u", "maxRc");
  for (const char* key : {"id", "name", "pic"}) {
    log["alliance"][key] = at(attacker, "alliance", key);
    log["dmalliance"][key] = at(defender, "alliance", key);
  }
}

}  // namespace

void raid(World& world, Json::Value& attacker, Json::Value& player, uint64_t chance) {
  Json::Value& info = player["info"];
  Json::Value upload = Raid(world, info, chance).upload;
  upload["target"] = player["id"];
  upload["battleId"] = world.newBattleId();
  upload["cupnum"] = starsFor(upload);
  upload["rank"] = starsFor(upload) ? kPointsAtStake : -kPointsAtStake;
  upload["ranklost"] = -toInt(upload["rank"]);  // the defender's change

  Json::Value& log = upload["log"];
  describeSides(log, attacker["info"], info);
  log["cupnum"] = upload["cupnum"];
  log["d"] = upload["dPert"];
  log["rank"] = upload["ranklost"];
  log["params"]["ranklost"] = upload["rank"];
  for (const char* kind : {"soilders.c1", "soilders.c2"}) {
    log["s"][kind]["num"] = kSquad / 2;
    log["s"][kind]["lv"] = at(attacker, "info", "s", kind, "level");
  }
  for (const char* resource : {"ra", "rb"})
    upload["res"][resource] = toInt(at(info, "u", resource)) * kLootPercent / 100;

  actAs(world, attacker, "user.addBattle", upload);
  actAs(world, attacker, "user.endBattle", upload);
}

}  // namespace backend
