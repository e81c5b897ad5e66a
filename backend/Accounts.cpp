// The bases that accounts start with, and those of the computer players.
#include <algorithm>
#include <array>

#include "backend/Base.h"
#include "backend/Json.h"

namespace backend {

namespace {

constexpr int kCells = 44, kFirst = 2, kLast = 41;  // a footprint keeps off the two outer rows

// Puts buildings on the grid, each as near to the middle as there is room, a path of one cell between them.
class Site {
 public:
  Site(const Tables& tables, Json::Value& info) : tables_(tables), info_(info) {}

  Json::Value* put(const std::string& category, const std::string& name, int64_t level) {
    const int side = tables_.side(category, name);
    int bestX = 0, bestY = 0, best = 1 << 30;
    for (int x = kFirst; x + side - 1 <= kLast; ++x) {
      for (int y = kFirst; y + side - 1 <= kLast; ++y) {
        const int dx = 2 * x + side - kCells, dy = 2 * y + side - kCells;
        if (dx * dx + dy * dy >= best || !isFree(x, y, side)) continue;
        best = dx * dx + dy * dy;
        bestX = x;
        bestY = y;
      }
    }
    return bestX ? &putAt(category, name, level, bestX, bestY) : nullptr;
  }

  // x, y: the first cell.
  Json::Value& putAt(const std::string& category, const std::string& name, int64_t level, int x, int y) {
    const int side = tables_.side(category, name);
    for (int i = 0; i < side; ++i) {
      for (int j = 0; j < side; ++j) taken_[x + i][y + j] = true;
    }
    Json::Value& record = into(info_, "b", category, name, "_ab", std::to_string(++bid_));
    record = newBuilding(tables_, category, name, level);
    // The map point of the footprint's middle: 28 points a cell, drawn as a diamond twice as wide as high.
    record["x"] = 1280 + 28 * (x - y);
    record["y"] = 408 + 14 * (x + y + side);
    return record;
  }

  // Closed squares of walls around the middle, as many as the pieces are enough for.
  void ring(int64_t level, int64_t pieces) {
    for (const int half : {5, 10, 15, 19}) {
      const int from = kCells / 2 - half, to = kCells / 2 + half - 1;
      if (pieces < 8 * half - 4) return;
      pieces -= 8 * half - 4;
      for (int x = from; x <= to; ++x) {
        for (int y = from; y <= to; ++y) {
          if (x == from || x == to || y == from || y == to) putAt("defense", "d1", level, x, y);
        }
      }
    }
  }

 private:
  bool isFree(int x, int y, int side) const {
    for (int i = -1; i <= side; ++i) {
      for (int j = -1; j <= side; ++j) {
        if (taken_[x + i][y + j]) return false;
      }
    }
    return true;
  }

  const Tables& tables_;
  Json::Value& info_;
  int bid_ = 0;
  std::array<std::array<bool, kCells>, kCells> taken_{};
};

// The highest level that the headquarters allow.
int64_t allowedLevel(const Tables& tables, const std::string& category, const std::string& name,
                     int64_t headquarters) {
  const Json::Value& levels = at(tables.config, category, name);
  int64_t level = static_cast<int64_t>(levels.size());
  for (; level > 1; --level) {
    const Json::Value& need = at(levels, std::to_string(level), "_need", "basement.basement");
    if (!need.isArray() || need.empty() || toInt(need[0]) <= headquarters) break;
  }
  return std::max<int64_t>(1, level);
}

// Everything that the headquarters unlock; `share` of what may be built of each kind.
void developedBase(const Tables& tables, Json::Value& info, int64_t headquarters, double share) {
  Site site(tables, info);
  const Json::Value& unlock = at(tables.building("basement", "basement", headquarters), "unlock");
  const auto count = [&](const std::string& key) {
    return static_cast<int64_t>(static_cast<double>(toInt(at(unlock, key))) * share + 0.5);
  };
  site.ring(allowedLevel(tables, "defense", "d1", headquarters), count("defense.d1"));
  site.put("basement", "basement", headquarters);
  // What is worth most stands in the middle.
  for (const char* category : {"storage", "commandCenter", "bastion", "herohall", "missilebase", "tower",
                               "techcenter", "barracks", "house", "producer", "landmine"}) {
    for (const std::string& name : at(tables.config, category).getMemberNames()) {
      const int64_t level = allowedLevel(tables, category, name, headquarters);
      for (int64_t i = count(std::string(category) + "." + name); i > 0; --i) site.put(category, name, level);
    }
  }
}

void smallBase(const Tables& tables, Json::Value& info) {
  Site site(tables, info);
  site.putAt("basement", "basement", 1, 20, 20);
  site.putAt("producer", "ra", 1, 15, 20);
  site.putAt("producer", "rb", 1, 26, 20);
  site.putAt("storage", "s1", 1, 20, 26);
  site.putAt("house", "h1", 1, 26, 26);
  site.putAt("barracks", "b1", 1, 20, 15);
  site.putAt("tower", "t1", 1, 16, 26);
  for (int x = 16; x < 26; ++x) site.putAt("defense", "d1", 1, x, 31);
  const std::pair<int, int> cells[] = {{6, 8}, {35, 10}, {9, 33}, {36, 34}, {6, 22}, {30, 5}};
  size_t next = 0;
  for (const std::string& name : at(tables.config, "obstacle").getMemberNames()) {
    if (next == std::size(cells)) break;
    site.putAt("obstacle", name, 1, cells[next].first, cells[next].second)["r"] = next % 2 == 1;
    ++next;
  }
}

// Everything an account's document always has.
Json::Value blank(const Tables& tables, int64_t now) {
  Json::Value info;
  Json::Value& user = into(info, "u");
  user["name"] = "";
  user["pic"] = "1";
  user["level"] = 1;
  user["maxXp"] = tables.xpOfLevel(2);
  user["regDate"] = now;
  user["workers"] = 2;
  user["order"] = user["maxOrder"] = 10;
  user["magic"] = user["maxMagic"] = 20;
  user["firstLogin"] = false;
  for (const char* key : {"xp", "gold", "credit", "ra", "rb", "rc", "protect", "warpoint", "population",
                          "lastUsemagic", "lastUseorder", "loginDay", "loginCount"}) {
    user[key] = 0;
  }
  user["vip"]["level"] = user["vip"]["tradeSum"] = 0;
  user["vip"]["f"] = 1;
  user["vip"]["map"]["use"] = 1;
  user["vip"]["map"]["own"].append(1);
  into(user, "buff");
  for (const char* part : {"x", "z", "g", "s", "b", "attr", "ch", "log"}) into(info, part);
  into(info, "a", "dia");
  into(info, "a", "equipment");
  for (const char* roster : {"h1", "h2"}) into(info, "hero", "d", roster, "data");
  into(info, "hero", "deploy");
  info["hero"]["soul"] = info["hero"]["jf"] = 0;
  info["hero"]["window"]["jf"] = info["hero"]["window"]["yf"] = 0;
  into(info, "missile", "d");
  into(info, "missile", "b");
  info["alliance"]["id"] = info["alliance"]["pic"] = info["alliance"]["po"] = 0;
  info["alliance"]["name"] = "";
  return info;
}

// The switches, calendars and counters that only a player sees.
void addPlayerParts(const Tables& tables, Json::Value& info, int64_t now) {
  info["reg"]["flag"] = 1;
  info["tomb"] = Json::arrayValue;
  info["hero"]["limit"]["c1"] = info["hero"]["limit"]["c2"] = 0;
  info["hero"]["limit"]["m1"] = 5;
  info["hero"]["limit"]["m2"] = 2;
  into(info, "shieldChat", "list");

  Json::Value& fun = into(info, "fun");
  fun["maint"]["flag"] = false;
  for (const char* name : {"buff", "rankingmatch", "movebatch"}) fun["switch"].append(name);
  fun["changename"]["c"] = 0;
  fun["changename"]["gold"] = 100;
  fun["monthcard"]["et"] = 0;
  fun["share"]["num"] = 0;
  into(fun, "protect");
  fun["guide"]["f1"] = fun["guide"]["f2"] = false;
  for (const std::string& key : at(tables.building("basement", "basement", 10), "unlock").getMemberNames()) {
    const size_t point = key.find('.');
    const std::string category = key.substr(0, point), name = key.substr(point + 1);
    fun["buildSwitch"][category][name] = static_cast<Json::Int64>(at(tables.config, category, name).size());
  }

  Json::Value& welcome = into(fun, "dSign");
  welcome["t"] = now;
  welcome["flag"] = true;
  for (const char* day : {"1", "2", "3", "4", "5"}) welcome["info"][day]["f"] = false;

  fun["sysRd"]["flag"] = false;
  Json::Value& mail = into(fun, "sysRd", "d", "1");
  mail["title"] = "Welcome";
  mail["c"] = "A small gift for a good start.";
  mail["tid"] = 1;
  mail["flag"] = 1;
  mail["r"].append(reward("user.gold", 20));

  Json::Value& sign = into(fun, "sign");
  sign["q"] = 0;
  sign["td"] = "1";
  const std::pair<const char*, int> chests[] = {{"7", 50}, {"15", 120}, {"30", 300}};
  for (const auto& [day, gold] : chests) {
    sign["reward"][day]["flag"] = 1;
    sign["reward"]["box"][day]["r"].append(reward("user.gold", gold));
    sign["reward"]["box"][day]["r"].append(reward("order.o1", 2));
  }

  info["ach"]["n"] = 0;
  for (const std::string& key : at(tables.config, "achievements").getMemberNames()) {
    Json::Value& achievement = into(info, "ach", "d", key);
    achievement["f"] = achievement["v"] = 0;
    achievement["p"] = 1;
  }
  const int64_t headquarters = headquartersLevel(info);
  info["dt"]["u"]["blevel"] = headquarters;
  const Json::Value& tasks = at(tables.config, "dailyTask", std::to_string(headquarters));
  for (const std::string& category : tasks.getMemberNames()) {
    info["dt"]["d"][category]["f"] = 0;
    for (const std::string& task : at(tasks, category, "_need").getMemberNames()) {
      info["dt"]["d"][category]["info"][task]["n"] = 0;
    }
  }
  // The first stage of the campaign is open.
  info["ch"]["1"] = openStage(1);
}

void addArmy(const Tables& tables, Json::Value& info, int64_t level, int64_t housing) {
  for (const std::string& kind : at(tables.config, "soilders").getMemberNames()) {
    const int64_t space = toInt(at(tables.config, "soilders", kind, "1", "_data", "h"));
    if (space < 1 || kind[0] == 'd') continue;
    const int64_t count = std::max<int64_t>(kind[0] == 'c' ? 1 : 0, housing / space);
    info["s"]["soilders." + kind] = makeTroop(tables, kind, count, level);
  }
}

void addHeroes(World& world, Json::Value& info, int count, int64_t level) {
  for (const char* roster : {"h1", "h2"}) {
    int64_t first = 0;
    int left = count;
    for (const std::string& type : at(world.tables.config, "hero", "data", roster).getMemberNames()) {
      if (left-- == 0) break;
      const int64_t id = world.newId();
      if (!first) first = id;
      info["hero"]["d"][roster]["data"][std::to_string(id)] = makeHero(world.tables, roster, type, level);
    }
    info["hero"]["d"][roster]["at"]["id"] = first;
    info["hero"]["d"][roster]["at"]["st"] = 1;
  }
}

void addRiches(World& world, Json::Value& info) {
  const Tables& tables = world.tables;
  Json::Value& user = info["u"];
  user["gold"] = 25000;
  user["credit"] = 60000;
  user["workers"] = 5;
  user["warpoint"] = 1840;
  user["order"] = user["maxOrder"] = 18;
  user["vip"]["level"] = 6;
  user["vip"]["tradeSum"] = at(tables.config, "vipConfig", "6", "needCost");
  addExperience(tables, user, tables.xpOfLevel(42));
  settle(world, info);
  for (const char* resource : {"ra", "rb", "rc"}) addResource(user, resource, int64_t{1} << 40);
  for (const char* resource : {"ra", "rb"}) addResource(user, resource, -toInt(user[resource]) / 5);

  addArmy(tables, info, 5, 12);
  addHeroes(world, info, 12, 15);
  info["hero"]["soul"] = 4000;
  info["hero"]["jf"] = 300;
  info["hero"]["window"]["jf"] = info["hero"]["window"]["yf"] = 8;
  for (const char* kind : {"m1", "m2", "m3", "m4", "m5"}) {
    info["missile"]["d"][std::string("missile.") + kind]["l"] = 3;
    info["missile"]["d"][std::string("missile.") + kind]["n"] = 1;
  }

  Json::Value goods = Json::arrayValue;
  for (const std::string& gem : at(tables.config, "diamond").getMemberNames()) {
    for (const int level : {1, 2, 3, 5}) goods.append(reward("diamond." + gem, 10 - level, level));
  }
  for (const char* piece :
       {"sd11", "sd12", "sdf11", "sl11", "ss13", "td12", "tdf11", "tl22", "ad11", "adf12", "al14"}) {
    goods.append(reward(std::string("equipment.") + piece, 1, 2));
  }
  for (const char* item :
       {"protect.prt1",   "protect.prt3",  "order.o1",      "order.o3",       "magic.m1",
        "rename.r1",      "heroXpBook.x1", "heroXpBook.x2", "heroXpBook.x3",  "vipcard.v1",
        "soilderBuff.b1", "towerBuff.b1",  "heroBuff.b1",   "soildercard.c1", "soildercard.c101",
        "herocard.a1",    "herocard.a13",  "herocard.o5",   "heroJfBook.b1",  "rescard.a1",
        "rescard.b2",     "missilecard.m1"}) {
    goods.append(reward(item, 5));
  }
  giveAll(world, info, goods);

  joinAlliance(info, at(world.data, "alliances", "57"), 2);
  info["alliance"]["s"]["c1"]["3"] = 5;
  for (int stage = 2; stage <= 30; ++stage) {
    info["ch"][std::to_string(stage - 1)][1] = 3 - stage % 3;
    info["ch"][std::to_string(stage)] = openStage(stage);
  }

  // Every event runs, so that its screens can be opened.
  const int64_t now = world.now();
  for (const char* event : {"a219", "a225", "a229", "a230", "a233", "a245"}) {
    info["z"][event]["st"] = now - kDay;
    info["z"][event]["et"] = now + 6 * kDay;
  }
  info["z"]["a230"]["minbl"] = 1;
  info["z"]["a230"]["maxbl"] = 10;
  for (int level = 1; level <= 10; ++level) {
    for (const double share : {0.8, 0.8, 0.7})
      info["z"]["a230"]["discount"][std::to_string(level)].append(share);
  }
}

}  // namespace

void joinAlliance(Json::Value& info, const Json::Value& alliance, int post) {
  for (const char* key : {"id", "name", "pic"}) info["alliance"][key] = at(alliance, key);
  info["alliance"]["po"] = post;
}

Json::Value openStage(int64_t level) {
  Json::Value stage = Json::arrayValue;
  stage.append(Json::objectValue);
  stage[0]["ra"] = stage[0]["rb"] = 500 * level * level;
  stage[0]["c"] = 9 + level;
  stage.append(0);
  stage.append(0);
  return stage;
}

Json::Value newBuilding(const Tables& tables, const std::string& category, const std::string& name,
                        int64_t level) {
  Json::Value record;
  record["level"] = level;
  record["life"] = tables.buildingLife(category, name, level);
  record["status"] = record["start"] = record["st"] = 0;
  if (category == "producer") record["lt"] = 0;
  if (category == "barracks") {
    record["pq"] = Json::arrayValue;
    record["pt"] = 0;
  }
  return record;
}

std::vector<Building> buildings(Json::Value& info) {
  std::vector<Building> list;
  Json::Value& all = into(info, "b");
  for (const std::string& category : all.getMemberNames()) {
    for (const std::string& name : into(all, category).getMemberNames()) {
      Json::Value& kind = into(all, category, name, "_ab");
      for (const std::string& bid : kind.getMemberNames())
        list.push_back({category, name, bid, &into(kind, bid)});
    }
  }
  return list;
}

Json::Value* findBuilding(Json::Value& info, const std::string& category, const std::string& name,
                          const std::string& bid) {
  if (!at(info, "b", category, name, "_ab", bid).isObject()) return nullptr;
  return &info["b"][category][name]["_ab"][bid];
}

int64_t headquartersLevel(const Json::Value& info) {
  const Json::Value& found = at(info, "b", "basement", "basement", "_ab");
  return found.empty() ? 1 : std::max<int64_t>(1, toInt(at(*found.begin(), "level")));
}

Json::Value makeAccount(World& world, const std::string& kind, int number) {
  const Tables& tables = world.tables;
  const int64_t now = world.now();
  Json::Value info = blank(tables, now);
  Json::Value& user = info["u"];
  if (kind == "neighbour") {
    static const char* kNames[] = {"Old Jory", "Tamsin", "Bram",  "Ilse",  "Oksana",
                                   "Marlow",   "Wren",   "Dagny", "Corvin"};
    developedBase(tables, info, number, 0.7);
    user["name"] = kNames[(number - 1) % std::size(kNames)];
    user["warpoint"] = 250 * number;
    addExperience(tables, user, tables.xpOfLevel(5 * number));
    settle(world, info);
    for (const char* resource : {"ra", "rb", "rc"}) addResource(user, resource, 2000 * number * number);
    addArmy(tables, info, 1 + number / 2, 2);
    if (number >= 6) addHeroes(world, info, 2, number);
    joinAlliance(info, at(world.data, "alliances", number % 2 ? "57" : "58"), number == 8 ? 2 : number == 7);
  } else if (kind == "rich") {
    developedBase(tables, info, 9, 0.9);
    addRiches(world, info);
    addPlayerParts(tables, info, now);
  } else {
    smallBase(tables, info);
    user["gold"] = 500;
    user["credit"] = 100;
    settle(world, info);
    addResource(user, "ra", 1500);
    addResource(user, "rb", 1500);
    info["s"]["soilders.c1"] = makeTroop(tables, "c1", 5, 1);
    addPlayerParts(tables, info, now);
    if (kind == "beginner") info["rt"]["n1"] = 1;
  }
  settle(world, info);
  return info;
}

Json::Value makeStage(World& world, int64_t stage) {
  Json::Value info = blank(world.tables, world.now());
  const int64_t level = std::clamp<int64_t>(
      toInt(at(world.tables.config, "attackBarrier", std::to_string(stage), "blevel")), 1, 10);
  developedBase(world.tables, info, level, 0.3 + 0.06 * static_cast<double>(stage % 5));
  Json::Value& user = info["u"];
  user["name"] = "Camp " + std::to_string(stage);
  user["level"] = stage;
  settle(world, info);
  for (const char* resource : {"ra", "rb"}) addResource(user, resource, 400 * stage * stage);
  return info;
}

Json::Value makeAlliances() {
  Json::Value alliances;
  const struct {
    int id;
    const char* name;
    int type, points;
  } kRows[] = {{57, "Lantern Watch", 1, 5200}, {58, "Salt Harbour", 2, 4100}, {59, "The Quiet Mill", 1, 300}};
  for (const auto& row : kRows) {
    Json::Value& alliance = alliances[std::to_string(row.id)];
    alliance["id"] = row.id;
    alliance["name"] = row.name;
    alliance["pic"] = row.id % 10 + 1;
    alliance["atype"] = row.type;
    alliance["np"] = 0;
    alliance["anp"] = row.points;
    alliance["desc"] = "We help each other.";
    alliance["csv"] = 5000;
  }
  return alliances;
}

}  // namespace backend
