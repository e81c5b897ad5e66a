// A neighbour's attack. Nothing is simulated: a squad lands before the base, goes from one near building to
// the next, and whatever it reaches falls. A replay lets the recorded units search for a target from the
// recorded points, so each of these lies where only the building that falls next is in reach.
#include <algorithm>
#include <cmath>

#include "backend/Neighbours.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int kSquad = 8, kFewestFallen = 3;
constexpr char kRifleman[] = "c1";
constexpr double kPointsPerMs = 0.04;  // the squad's pace
constexpr int64_t kFirstDropMs = 1000, kDropGapMs = 200, kFightMs = 5000;
constexpr double kWallInTheWay = 22, kMineRadius = 60, kLandsBefore = 120;  // map points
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

// Works out a whole attack.
class Raid {
 public:
  Raid(const World& world, Json::Value& info) : world_(world), standing_(buildings(info)) {}

  // Returns the upload that reports the attack.
  Json::Value fight(uint64_t chance) {
    for (const Building& building : standing_) totalLife_ += building.isReal() ? lifeOf(building) : 0;
    // The middle of one of the grid's four edges.
    squad_ = {kMiddleX + (chance & 1 ? 600.0 : -600.0), kMiddleY + (chance & 2 ? 300.0 : -300.0)};
    leaveTombs();
    land();
    for (uint64_t left = kFewestFallen + chance / 4 % 3; left > 0; --left) advance();
    forEachUnit([this](int) {
      time_ += kDropGapMs;
      return listOf({kFalls, time_});
    });
    upload_["dPert"] =
        static_cast<double>(fallenLife_) / static_cast<double>(std::max<int64_t>(1, totalLife_));
    upload_["replay"]["dp"] = static_cast<int>(100 * upload_["dPert"].asDouble());
    upload_["replay"]["time"] = static_cast<int>(time_) + kFirstDropMs;
    return upload_;
  }

 private:
  int64_t lifeOf(const Building& building) const {
    return world_.tables.buildingLife(building.category, building.name, toInt(at(*building.record, "level")));
  }
  int sideOf(const Building& building) const { return world_.tables.side(building.category, building.name); }

  // The stones stand along the edge that the squad comes from: the game shows none beside a building.
  void leaveTombs() {
    const double slope = (squad_.x > kMiddleX) == (squad_.y > kMiddleY) ? -0.5 : 0.5;
    for (const double along : {-150, -40, 20, 130}) {
      Json::Value& tomb = upload_["tomb"].append(Json::objectValue);
      tomb["x"] = squad_.x + along;
      tomb["y"] = squad_.y + along * slope;
    }
  }

  void forEachUnit(const auto& action) {
    for (int unit = 0; unit < kSquad; ++unit)
      upload_["replay"]["s"][std::to_string(unit + 1) + "." + kRifleman + ".1"].append(action(unit));
  }

  // The squad lands as near as troops may be dropped, so that the player sees it come.
  void land() {
    const Point middle{kMiddleX, kMiddleY}, edge = squad_;
    const auto isNear = [this](const Building& building) {
      return distance(squad_, placeOf(building)) < kLandsBefore;
    };
    for (double share = 0; share < 1 && std::ranges::none_of(standing_, isNear); share += 0.01)
      squad_ = between(edge, middle, share);
    forEachUnit([this](int unit) {
      const double time = kFirstDropMs + kDropGapMs * unit;
      return listOf({kEnters, time, squad_.x + 12 * (unit % 4) - 18, squad_.y + 10 * (unit / 4) - 5});
    });
  }

  // On the grid a cell is kCell wide, and distances count there.
  static constexpr int kCell = 28;
  static Point onGrid(Point map) {
    return {map.y - kMiddleY + (map.x - kMiddleX) / 2, map.y - kMiddleY - (map.x - kMiddleX) / 2};
  }
  static Point onMap(Point grid) { return {kMiddleX + grid.x - grid.y, kMiddleY + (grid.x + grid.y) / 2}; }

  bool isInReach(const Building& building, Point grid) const {
    const int64_t range = toInt(at(world_.tables.config, "soilders", kRifleman, "1", "atkRange"));
    return distance(grid, onGrid(placeOf(building))) <
           static_cast<double>(range + sideOf(building) / 2 * kCell + kCell / 2);
  }

  bool isFree(Point grid) const {
    return std::ranges::none_of(standing_, [&](const Building& building) {
      const Point middle = onGrid(placeOf(building));
      const double half = sideOf(building) * kCell / 2.0;
      return building.category != "landmine" && std::abs(grid.x - middle.x) < half &&
             std::abs(grid.y - middle.y) < half;
    });
  }

  // The free cells from which a rifleman hits this building and no other, the nearest to the squad first.
  std::vector<Point> standsBefore(const Building& target) const {
    constexpr int kAround = 6;
    const Point middle = onGrid(placeOf(target));
    std::vector<Point> stands;
    for (int x = -kAround; x <= kAround; ++x) {
      for (int y = -kAround; y <= kAround; ++y) {
        const Point cell{(std::floor(middle.x / kCell) + x + 0.5) * kCell,
                         (std::floor(middle.y / kCell) + y + 0.5) * kCell};
        const auto inReach = [&](const Building& one) { return one.isReal() && isInReach(one, cell); };
        if (isInReach(target, cell) && isFree(cell) && std::ranges::count_if(standing_, inReach) == 1)
          stands.push_back(onMap(cell));
      }
    }
    std::ranges::sort(stands, {}, [this](Point stand) { return distance(squad_, stand); });
    return stands;
  }

  void fell(const Building& building, double after) {
    Json::Value& hit = upload_["build"][building.battleKey()];
    if (hit.isObject()) return;
    hit["life"] = "0";
    hit["lifeMax"] = std::to_string(lifeOf(building));
    if (building.category == "landmine") return;  // a replay sets mines off by itself
    Json::Value& actions = upload_["replay"]["b"][building.bid];
    actions.append(listOf({kDamaged, time_ + after / 2}));
    time_ += after;
    actions.append(listOf({kFalls, time_}));
  }

  void advance() {
    std::vector<Point> stands;
    std::ranges::sort(standing_, {}, [this](const Building& one) { return distance(squad_, placeOf(one)); });
    const auto target = std::ranges::find_if(standing_, [&](const Building& one) {
      return isTarget(one) && !(stands = standsBefore(one)).empty();
    });
    if (target == standing_.end()) return;
    constexpr size_t kAbreast = 4;
    stands.resize(std::min(stands.size(), kAbreast));
    forEachUnit([&](int unit) {
      const Point stand = stands[static_cast<size_t>(unit) % stands.size()];
      return listOf({kSeeksWay, stand.x, stand.y + 4 * (unit / 4)});
    });
    walkTo(stands.front());
    fell(*target, kFightMs);
    fallenLife_ += lifeOf(*target);
    if (target->category == "basement") upload_["bf"] = true;
    if (target->category == "producer")
      upload_["resp"][target->battleKey()] = output(world_.tables, *target, world_.now()) / 2;
    standing_.erase(target);
  }

  // Straight on, through whatever walls and mines lie in the way.
  void walkTo(Point goal) {
    const Point from = squad_;
    const double length = distance(from, goal), step = 10;
    for (double walked = 0; walked < length; walked += step) {
      squad_ = between(from, goal, walked / length);
      time_ += step / kPointsPerMs;
      for (const Building& other : standing_) {
        const double away = distance(squad_, placeOf(other));
        if ((other.category == "defense" && away < kWallInTheWay) ||
            (other.category == "landmine" && away < kMineRadius))
          fell(other, 0);
      }
    }
  }

  const World& world_;
  std::vector<Building> standing_;
  Json::Value upload_;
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
  Json::Value upload = Raid(world, info).fight(chance);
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
  const std::string kind = std::string("soilders.") + kRifleman;
  log["s"][kind]["num"] = kSquad;
  log["s"][kind]["lv"] = at(attacker, "info", "s", kind, "level");
  for (const char* resource : {"ra", "rb"})
    upload["res"][resource] = toInt(at(info, "u", resource)) * kLootPercent / 100;

  actAs(world, attacker, "user.addBattle", upload);
  actAs(world, attacker, "user.endBattle", upload);
}

}  // namespace backend
