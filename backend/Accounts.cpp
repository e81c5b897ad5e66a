// The bases that accounts start with, and those of the computer players.
#include <algorithm>

#include "backend/Base.h"
#include "backend/Json.h"
#include "backend/Layouts.h"
#include "backend/Neighbours.h"
#include "backend/Records.h"

namespace backend {

namespace {

// The features that the game asks about.
constexpr struct {
  const char* word;
  bool on;
} kSwitches[] = {
    {"buff", true},          // buffs in the shop, the HUD and the attack menu
    {"cdkey", true},         // gift codes
    {"gold", true},          // gold can be bought
    {"movebatch", true},     // a row of walls moves as one
    {"rankingmatch", true},  // the individual contest
    {"discuss", false},      // asks for a rating at headquarters 3 to 6
    {"review", false},       // asks for a rating at every log-in
    {"zelborPay", false},    // the publisher's own payment page
};

// "buildSwitch" names the highest level of every kind of building; a kind without one cannot be built.
void addSwitches(const Tables& tables, Json::Value& fun) {
  // Only words that are on enter the list; one that is off is simply absent from it.
  for (const auto& [word, on] : kSwitches) {
    if (on) fun["switch"].append(word);
  }
  for (const std::string& category : keysOf(tables.config)) {
    for (const std::string& name : keysOf(tables.config[category])) {
      // A kind counts as buildable when its first level has a "_need" object and a "repairTime".
      // The number of its entries is then taken as its highest level, so the levels must be
      // numbered from 1 without gaps.
      if (at(tables.building(category, name, 1), "_need").isObject() &&
          !at(tables.building(category, name, 1), "repairTime").isNull())
        fun["buildSwitch"][category][name] = tables.config[category][name].size();
    }
  }
  // The shop asks the same table about maps and buffs.
  for (const char* goods :
       {"basementMap", "landmineBuff", "soilderBuff", "towerBuff", "heroBuff", "baseBuff"}) {
    for (const std::string& name : keysOf(at(tables.config, goods))) fun["buildSwitch"][goods][name] = 1;
  }
}

// Sets every producer as if it had been at work for so many seconds.
void runProducers(Json::Value& info, int64_t now, int64_t seconds) {
  for (const Building& building : buildings(info)) {
    // Only the time stamp "lt" is moved back; nothing is added to a stock here. With 600 seconds a
    // producer looks as if it was last emptied ten minutes ago, with 0 as if just now.
    if (building.category == "producer") (*building.record)["lt"] = now - seconds;
  }
}

void armAll(const Tables& tables, Json::Value& info) {
  for (const Building& building : buildings(info)) arm(tables, building);
}

// Everything an account's document always has.
Json::Value blank(const Tables& tables, int64_t now) {
  Json::Value info;
  Json::Value& user = into(info, "u");
  user["name"] = "";
  user["pic"] = "1";
  user["level"] = 1;
  // The account starts at level 1, so the bar ends at the experience that level 2 needs.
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
  // The results of these calls are not used: they are made so that the branches are in the
  // document even while nothing is in them.
  for (const char* part : {"x", "z", "g", "s", "b", "attr", "ch", "log"}) into(info, part);
  into(info, "a", "dia");
  into(info, "a", "equipment");
  for (const char* roster : kRosters) into(info, "hero", "d", roster, "data");
  into(info, "hero", "deploy");
  info["hero"]["soul"] = info["hero"]["jf"] = 0;
  info["hero"]["window"]["jf"] = info["hero"]["window"]["yf"] = 0;
  into(info, "missile", "d");
  into(info, "missile", "b");
  info["alliance"]["id"] = info["alliance"]["pic"] = info["alliance"]["po"] = 0;
  info["alliance"]["name"] = "";
  return info;
}

// The gifts of the first days, a welcome mail, and the sign-in calendar.
void addGifts(Json::Value& fun, int64_t now) {
  Json::Value& welcome = into(fun, "dSign");
  welcome["t"] = now;
  welcome["flag"] = true;
  // Five days are laid out, each with its flag down; "t" holds the moment at which the account was
  // made.
  for (const char* day : {"1", "2", "3", "4", "5"}) welcome["info"][day]["f"] = false;

  sendMail(fun, "Welcome", "A small gift for a good start.", reward("user.gold", 20));

  Json::Value& sign = into(fun, "sign");
  sign["q"] = 0;
  sign["td"] = "1";
  const std::pair<const char*, std::vector<Json::Value>> chests[] = {
      {"7", {reward("user.gold", 50), reward("user.credit", 300)}},
      {"15", {reward("user.gold", 120), reward("user.credit", 800), reward("protect.prt1", 1)}},
      {"30",
       {reward("user.gold", 300), reward("user.credit", 2000), reward("protect.prt2", 1),
        reward("baseBuff.b1", 1)}}};
  // The flag of a chest lies under its day, but its contents lie under "box" and the day, so a new
  // chest needs both entries.
  for (const auto& [day, contents] : chests) {
    sign["reward"][day]["flag"] = 1;
    for (const Json::Value& item : contents) sign["reward"]["box"][day]["r"].append(item);
  }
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
  // The rich player already has a "fun" part with "firstDoubleSpent" in it, so keys are added here
  // one by one and the part is not replaced.
  fun["maint"]["flag"] = false;
  addSwitches(tables, fun);
  fun["changename"]["c"] = 0;
  fun["changename"]["gold"] = 100;
  fun["monthcard"]["et"] = 0;
  fun["share"]["num"] = 0;
  into(fun, "protect");
  fun["guide"]["f1"] = fun["guide"]["f2"] = false;

  addGifts(fun, now);

  info["ach"]["n"] = 0;
  for (const std::string& key : at(tables.config, "achievements").getMemberNames()) {
    Json::Value& achievement = into(info, "ach", "d", key);
    // Every achievement in the tables gets an entry, so that progress can be counted on it without
    // asking first whether it is there.
    achievement["f"] = achievement["v"] = 0;
    achievement["p"] = 1;
  }
  dealTasks(tables, info, now);
  // A rich player comes here with thirty stages from addRiches, and they must stay. For the other
  // kinds "ch" is still empty and the first stage is opened.
  if (info["ch"].empty()) info["ch"]["1"] = openStage(tables, 1);
}

void addArmy(const Tables& tables, Json::Value& info, int64_t level, int64_t housing) {
  for (const std::string& kind : at(tables.config, "soilders").getMemberNames()) {
    const int64_t space = housingOf(tables, kind);
    // Kinds that take no housing are left out, which also keeps the division below from dividing
    // by zero. Kinds whose name begins with d get no troop at all.
    if (space < 1 || kind[0] == 'd') continue;
    // As many as fit into the housing, rounded down: with housing 9 and space 2 it is 4. With
    // space 10 it would be 0, but kinds that begin with c get at least one.
    const int64_t count = std::max<int64_t>(kind[0] == 'c' ? 1 : 0, housing / space);
    info["s"]["soilders." + kind] = makeTroop(tables, kind, count, level);
  }
}

// Gives each roster up to count heroes, one of each type in the order of the table's keys. The
// first one made is noted under "at"; with an empty roster that id stays 0.
void addHeroes(World& world, Json::Value& info, int count, int64_t level) {
  for (const char* roster : kRosters) {
    int64_t first = 0;
    int left = count;
    for (const std::string& type : at(world.tables.config, "hero", "data", roster).getMemberNames()) {
      // Tested before a hero is made: with a count of 2 the first two types pass and the third
      // ends the loop. A roster with fewer types just ends sooner.
      if (left-- == 0) break;
      const int64_t id = world.newId();
      if (!first) first = id;
      info["hero"]["d"][roster]["data"][std::to_string(id)] = makeHero(world.tables, roster, type, level);
    }
    info["hero"]["d"][roster]["at"]["id"] = first;
    info["hero"]["d"][roster]["at"]["st"] = 1;
  }
}

// Some of every kind of goods.
Json::Value richGoods(const Tables& tables) {
  Json::Value goods = Json::arrayValue;
  for (const std::string& gem : at(tables.config, "diamond").getMemberNames()) {
    // The higher the level, the fewer the stones: 9 of level 1, but 5 of level 5.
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
  return goods;
}

// Order matters here. Experience comes first, then settle, and only after that are orders and
// resources filled, because they are measured against the limits the user has by then. The base
// must already be laid out.
void addRiches(World& world, Json::Value& info) {
  const Tables& tables = world.tables;
  Json::Value& user = info["u"];
  user["gold"] = 25000;
  user["credit"] = 60000;
  user["workers"] = 5;
  user["warpoint"] = 1840;
  user["vip"]["level"] = 6;
  user["vip"]["tradeSum"] = at(tables.config, "vipConfig", "6", "needCost");
  info["fun"]["firstDoubleSpent"] = true;
  addExperience(tables, user, tables.xpOfLevel(42));
  settle(world, info);
  user["order"] = user["maxOrder"];
  // Four fifths of the limit, which leaves room to collect more. The product is formed before the
  // division so that little is lost to rounding: a limit of 1000 gives 800.
  for (const char* resource : kResources) user[resource] = resourceLimit(user, resource) * 4 / 5;

  addArmy(tables, info, 5, 9);
  addHeroes(world, info, 12, 15);
  info["hero"]["soul"] = 4000;
  info["hero"]["jf"] = 300;
  info["hero"]["window"]["jf"] = info["hero"]["window"]["yf"] = 8;
  int64_t missiles = missileRoom(tables, info);
  for (const char* kind : {"m1", "m2", "m3", "m4", "m5"}) {
    missileOf(info, kind)["l"] = 3;
    // All five kinds get level entry 3, but only as many as there is room for get a missile. With
    // room for 3, m1 to m3 have one each and m4 and m5 none.
    missileOf(info, kind)["n"] = missiles > 0 ? 1 : 0;
    --missiles;
  }

  Json::Value goods = richGoods(tables);
  giveAll(world, info, goods);

  joinAlliance(info, at(world.data, "alliances", "57"), 2);
  info["alliance"]["s"]["c1"]["3"] = 5;
  constexpr int kReached = 30;
  for (int stage = 1; stage <= kReached; ++stage) {
    Json::Value& entry = info["ch"][std::to_string(stage)] = openStage(tables, stage);
    // Stars go round with the stage number: stage 1 has 2, stage 2 has 1, stage 3 has 3. The last
    // stage is open but not yet beaten, so it has 0.
    const int stars = stage == kReached ? 0 : 3 - stage % 3;
    entry[1] = stars;
    // Each star has taken a third of the loot. Of 900, a stage with 2 stars keeps 300, one with 3
    // stars nothing, and the unbeaten one all of it.
    for (Json::Value& loot : entry[0]) loot = toInt(loot) * (3 - stars) / 3;
  }
}

}  // namespace

void sendMail(Json::Value& fun, const std::string& title, const std::string& text, const Json::Value& gift) {
  fun["sysRd"]["flag"] = false;  // not all are claimed
  // Ids are counted on from the number of mails: with two there the new one is 3. This holds only
  // while mails stay in the list after they are claimed; removing one would let a later mail
  // overwrite another.
  const auto id = static_cast<int>(into(fun, "sysRd", "d").size()) + 1;
  Json::Value& mail = into(fun, "sysRd", "d", std::to_string(id));
  mail["title"] = title;
  mail["c"] = text;
  mail["tid"] = id;
  mail["flag"] = 1;
  // "r" must end up as a list either way: a list of gifts is taken as it is, a single gift becomes
  // the only item of a new one.
  gift.isArray() ? mail["r"] = gift : mail["r"].append(gift);
}

void mailUnclaimed(Json::Value& info, const std::string& title, const Json::Value& gift) {
  sendMail(into(info, "fun"), title, "unclaimedPrize", gift);
}

// Sets only who the alliance is and the member's post. Other keys under "alliance" are left alone,
// so a change of alliance does not clear them.
void joinAlliance(Json::Value& info, const Json::Value& alliance, int post) {
  for (const char* key : {"id", "name", "pic"}) info["alliance"][key] = at(alliance, key);
  info["alliance"]["po"] = post;
}

// A stage is a list: the loot at index 0, then the stars at index 1, then one more number.
// addRiches relies on these positions.
Json::Value openStage(const Tables& tables, int64_t level) {
  Json::Value stage = Json::arrayValue;
  Json::Value& loot = stage.append(Json::objectValue);
  for (const char* key : {"ra", "rb", "c"})
    loot[key] = toInt(at(tables.config, "attackBarrier", std::to_string(level), "loot", key));
  stage.append(0);
  stage.append(0);
  return stage;
}

// Any kind other than "rich" and "beginner" gets the first base. Each branch lays out the base
// before it touches the producers, since runProducers walks the buildings in the document. The
// player parts and settle then follow for all kinds.
Json::Value makePlayer(World& world, const std::string& kind) {
  const Tables& tables = world.tables;
  const int64_t now = world.now();
  Json::Value info = blank(tables, now);
  Json::Value& user = info["u"];
  if (kind == "rich") {
    layOutGrownBase(tables, info, 9, 0);
    runProducers(info, now, 2 * 3600);
    armAll(tables, info);
    addRiches(world, info);
  } else if (kind == "beginner") {
    layOutTutorialBase(tables, info);
    runProducers(info, now, kDay);
    user["workers"] = 1;
    user["gold"] = 750;  // a third of it goes to the second builder
    user["credit"] = 100;
    user["ra"] = user["rb"] = 500;
    // A troop of none: the entry for c1 exists, with a count of 0.
    info["s"]["soilders.c1"] = makeTroop(tables, "c1", 0, 1);
    info["s"]["soilders.c7"] = makeTroop(tables, "c7", 3, 1);  // one for each tap of the guiding hand
    info["rt"]["n1"] = 1;
  } else {
    layOutFirstBase(tables, info);
    runProducers(info, now, 600);
    user["gold"] = 500;
    user["credit"] = 100;
    user["ra"] = user["rb"] = 1500;
    info["s"]["soilders.c1"] = makeTroop(tables, "c1", 5, 1);
  }
  addPlayerParts(tables, info, now);
  settle(world, info);
  return info;
}

// Built like a player, but without addPlayerParts, so a neighbour has no switches, mails,
// calendars or tasks.
Json::Value makeNeighbour(World& world, const Neighbour& neighbour) {
  const Tables& tables = world.tables;
  const int level = neighbour.headquarters;
  Json::Value info = blank(tables, world.now());
  // Adding the alliance's number makes the last argument differ between neighbours of equal level:
  // level 7 in alliance 57 passes 64, in alliance 58 it passes 65.
  layOutGrownBase(tables, info, level, level + neighbour.alliance);
  runProducers(info, world.now(), 3600);
  Json::Value& user = info["u"];
  user["name"] = neighbour.name;
  user["warpoint"] = 250 * level;
  // Five player levels for each level of the headquarters: level 8 brings the experience of player
  // level 40. Heroes join from headquarters 6 on.
  addExperience(tables, user, tables.xpOfLevel(5 * level));
  if (level >= 6) addHeroes(world, info, 2, level);
  if (neighbour.alliance)
    joinAlliance(info, at(world.data, "alliances", std::to_string(neighbour.alliance)), neighbour.post);
  settle(world, info);
  refill(world, info);
  return info;
}

Json::Value makeStage(World& world, int64_t stage, const Json::Value& loot) {
  Json::Value info = blank(world.tables, world.now());
  layOutStage(world.tables, info, stage);
  runProducers(info, world.now(), 0);  // empty: the game does not report what it takes from them in a stage
  armAll(world.tables, info);
  settle(world, info);
  Json::Value& user = info["u"];
  user["name"] = "Camp " + std::to_string(stage);
  // Set after settle, and simply the number of the stage; no experience stands behind it.
  user["level"] = stage;
  user["credit"] = toInt(at(loot, "c"));
  // The loot comes from the caller and not from the tables, so a stage that was partly looted can
  // be built with only what is left in it.
  for (const char* resource : {"ra", "rb"}) addResource(user, resource, toInt(at(loot, resource)));
  return info;
}

Json::Value makeAlliances() {
  Json::Value alliances;
  const struct {
    int id;
    const char* name;
    int type;
  } kRows[] = {{.id = 57, .name = "Lantern Watch", .type = 1},
               {.id = 58, .name = "Salt Harbour", .type = 2},
               {.id = 59, .name = "The Quiet Mill", .type = 1}};
  for (const auto& row : kRows) {
    // The key is the id as text, which is how joinAlliance's callers look an alliance up. The
    // picture follows from the last digit: 57 gives 8, 59 gives 10.
    Json::Value& alliance = alliances[std::to_string(row.id)];
    alliance["id"] = row.id;
    alliance["name"] = row.name;
    alliance["pic"] = row.id % 10 + 1;
    alliance["atype"] = row.type;
    alliance["np"] = 0;
    alliance["desc"] = "We help each other.";
    alliance["csv"] = 5000;
  }
  return alliances;
}

}  // namespace backend
