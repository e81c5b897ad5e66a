// What an account's document holds: making bases, buildings, troops, heroes and goods, and carrying time on.
#pragma once

#include <json/json.h>

#include <string>
#include <vector>

#include "backend/World.h"

namespace backend {

constexpr int64_t kDay = 86400;  // seconds
constexpr int64_t kTopHeadquarters = 10;
constexpr int kMiddleX = 1280, kMiddleY = 1024;  // the map point of the grid's middle
constexpr const char* kResources[] = {"ra", "rb", "rc"};

struct Neighbour;
struct Receipt;

// The document of a fresh account. kind: "new", "beginner" (new, in the tutorial) or "rich".
Json::Value makePlayer(World& world, const std::string& kind);
Json::Value makeNeighbour(World& world, const Neighbour& neighbour);
// A base of the campaign. loot: {"ra", "rb", "c": credit}, all of which an attacker can take.
Json::Value makeStage(World& world, int64_t stage, const Json::Value& loot);
Json::Value makeAlliances();

Json::Value makeTroop(const Tables& tables, const std::string& kind, int64_t count, int64_t level);
Json::Value makeHero(const Tables& tables, const std::string& roster, const std::string& type, int64_t level,
                     std::string skill = "");
int64_t heroLife(const Tables& tables, const std::string& roster, const Json::Value& hero);
// The life that a hero regains in a second.
double heroHealing(const Tables& tables, const std::string& roster, const Json::Value& hero);

struct Kind {
  std::string category, name;

  std::string key() const { return category + "." + name; }
  // Whether it counts for the share of a base that is destroyed.
  bool isReal() const;
};

struct Building : Kind {
  std::string bid;
  Json::Value* record = nullptr;  // null: there is no such building

  std::string battleKey() const { return key() + "-" + bid; }
};

std::vector<Building> buildings(Json::Value& info);
void removeBuilding(Json::Value& info, const Building& building);
int64_t highestBid(Json::Value& info);
// Sets a mine, or fills up a tower's ammunition.
void arm(const Tables& tables, const Building& building);
// The experience that a finished building brings; `row` is that of its level.
int64_t buildExperience(const Json::Value& row);
// The housing that the bastion has for troops of allies.
int64_t bastionRoom(const Tables& tables, const Json::Value& info);
int64_t missileRoom(const Tables& tables, Json::Value& info);
// Null when there is no such building.
Json::Value* findBuilding(Json::Value& info, const std::string& category, const std::string& name,
                          const std::string& bid);
int64_t headquartersLevel(const Json::Value& info);
// post: 0 member, 1 officer, 2 chairman.
void joinAlliance(Json::Value& info, const Json::Value& alliance, int post);
// A stage of the campaign, open and not yet beaten: [what it holds, stars, 0].
Json::Value openStage(const Tables& tables, int64_t level);
Json::Value newBuilding(const Tables& tables, const std::string& category, const std::string& name,
                        int64_t level);

// Carries everything on to now: finished buildings and research, trained troops, healed and promoted heroes,
// orders; then works out what the account can hold.
void settle(const World& world, Json::Value& info);

// key: "soilders.c1" or "missile.m1".
int64_t secondsToMake(const Tables& tables, const Json::Value& info, const std::string& key);

// The privileges of the account's VIP level; null below the first.
const Json::Value& vipRow(const Tables& tables, const Json::Value& user);

// Daily tasks ("a1" ... "e4") and achievements ("a1" ... "a21").
// Those of the headquarters' level that the base can do today without gold, none begun.
void dealTasks(const Tables& tables, Json::Value& info, int64_t now);
void countTask(const Tables& tables, Json::Value& info, const std::string& task, int64_t amount);
void countAchievement(const Tables& tables, Json::Value& info, const std::string& key, int64_t amount);
void measureAchievements(const Tables& tables, Json::Value& info);  // levels, stars and war points

void addExperience(const Tables& tables, Json::Value& user, int64_t gained);
// Keeps the stock between 0 and what the storages hold. resource: "ra", "rb" or "rc".
void addResource(Json::Value& user, const std::string& resource, int64_t amount);
int64_t resourceLimit(const Json::Value& user, const std::string& resource);
void addNumber(Json::Value& value, int64_t amount);

// Hands out gems, props, cards, equipment and currencies. An entry is {"name": "category.name", "num", "n":
// {"level"}}; those of cards and equipment get the "gtime" and "ids" of what was made written into them.
void giveAll(World& world, Json::Value& info, Json::Value& entries);
Json::Value reward(const std::string& name, int64_t count, int64_t level = 0);
// fun: that part of a log-in document. title, text: as they are shown, or the keys of texts of the game.
// gift: a reward, or a list of them.
void sendMail(Json::Value& fun, const std::string& title, const std::string& text, const Json::Value& gift);
// For what was won and not claimed when the next period takes its place.
void mailUnclaimed(Json::Value& info, const std::string& title, const Json::Value& gift);
// Drops what is used up, and puts cards aside whose time is over.
void tidyGoods(const World& world, Json::Value& info);

void addBoughtGold(const Tables& tables, Json::Value& user, int64_t gold);  // the VIP level rises with it
Receipt sellGold(const World& world, Json::Value& info, const std::string& product);

}  // namespace backend
