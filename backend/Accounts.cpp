// The bases that accounts start with.
#include "backend/Json.h"
#include "backend/World.h"

namespace backend {

namespace {

struct Placed {
  const char *category, *name;
  int level, x, y;
};

// Middle cells; nothing is wider than four cells.
const Placed kSmallBase[] = {
    {"basement", "basement", 1, 22, 22}, {"producer", "ra", 1, 16, 22}, {"producer", "rb", 1, 28, 22},
    {"storage", "s1", 1, 22, 28},        {"house", "h1", 1, 16, 16},    {"barracks", "b1", 1, 22, 16},
    {"tower", "t1", 1, 28, 28},
};

void addWalls(const World& world, Json::Value& info, int level, int fromX, int toX, int y) {
  for (int x = fromX; x <= toX; ++x) putBuilding(world, info, "defense", "d1", level, x, y);
}

void addObstacles(const World& world, Json::Value& info) {
  const Json::Value& kinds = at(world.tables.config, "obstacle");
  if (!kinds.isObject()) return;
  const std::pair<int, int> cells[] = {{6, 8}, {35, 10}, {9, 33}, {36, 34}, {6, 22}, {30, 5}};
  const std::vector<std::string> names = kinds.getMemberNames();
  size_t next = 0;
  for (const auto& [x, y] : cells) {
    if (!names.empty()) putBuilding(world, info, "obstacle", names[next++ % names.size()], 1, x, y);
  }
}

}  // namespace

Json::Value makeBase(const World& world, const std::string& kind) {
  const int64_t now = world.now();
  Json::Value info;
  Json::Value& user = into(info, "u");
  user["name"] = kind == "neighbour" ? "Old Jory" : "";
  user["pic"] = "1";
  user["level"] = 1;
  user["xp"] = 0;
  user["maxXp"] = world.tables.xpOfLevel(2);
  user["gold"] = 500;
  user["credit"] = 100;
  user["ra"] = user["rb"] = 1500;
  user["rc"] = 0;
  user["maxRa"] = user["maxRb"] = 5000;
  user["maxRc"] = 0;
  user["magic"] = user["maxMagic"] = 100;
  user["order"] = user["maxOrder"] = 10;
  user["workers"] = 2;
  user["warpoint"] = 0;
  user["population"] = 0;
  user["maxPopulation"] = 20;
  user["protect"] = 0;
  user["regDate"] = now;
  user["firstLogin"] = false;
  user["vip"]["level"] = user["vip"]["tradeSum"] = user["vip"]["f"] = 0;
  user["vip"]["map"]["use"] = 1;
  user["vip"]["map"]["own"].append(1);
  into(user, "buff");

  for (const Placed& placed : kSmallBase) {
    Json::Value& record =
        putBuilding(world, info, placed.category, placed.name, placed.level, placed.x, placed.y);
    if (std::string(placed.category) == "producer") record["lt"] = now;
  }
  addWalls(world, info, 1, 19, 25, 31);
  addObstacles(world, info);

  into(info, "s", "soilders.c1")["c"] = 0;
  for (const char* part : {"x", "z", "g", "attr", "ch", "log", "alliance"}) into(info, part);
  into(info, "a", "dia");
  into(info, "a", "equipment");
  into(info, "hero", "d", "h1");
  into(info, "hero", "d", "h2");
  into(info, "hero", "deploy");
  into(info, "missile", "d");
  info["reg"]["flag"] = 1;
  info["fun"]["maint"]["flag"] = false;
  info["fun"]["switch"] = Json::arrayValue;
  info["fun"]["buildSwitch"]["commandCenter"]["cc"] = 10;
  return info;
}

}  // namespace backend
