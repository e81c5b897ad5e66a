// What an account's document holds: making bases, buildings, troops, heroes and goods, and carrying time on.
#pragma once

#include <json/json.h>

#include <string>
#include <vector>

#include "backend/World.h"

namespace backend {

constexpr int64_t kDay = 86400;  // seconds

// The document of a fresh account. kind: "new", "beginner" (new, in the tutorial), "rich" or "neighbour"; the
// number tells neighbours apart.
Json::Value makeAccount(World& world, const std::string& kind, int number);
// A base of the campaign.
Json::Value makeStage(World& world, int64_t stage);
Json::Value makeAlliances();

Json::Value makeTroop(const Tables& tables, const std::string& kind, int64_t count, int64_t level);
Json::Value makeHero(const Tables& tables, const std::string& roster, const std::string& type, int64_t level);
int64_t heroLife(const Tables& tables, const std::string& roster, const Json::Value& hero);

struct Building {
  std::string category, name, bid;
  Json::Value* record;
};
std::vector<Building> buildings(Json::Value& info);
// Null when there is no such building.
Json::Value* findBuilding(Json::Value& info, const std::string& category, const std::string& name,
                          const std::string& bid);
int64_t headquartersLevel(const Json::Value& info);
// post: 0 member, 1 officer, 2 chairman.
void joinAlliance(Json::Value& info, const Json::Value& alliance, int post);
// A stage of the campaign, open and not yet beaten: [what it holds, stars, 0].
Json::Value openStage(int64_t level);
Json::Value newBuilding(const Tables& tables, const std::string& category, const std::string& name,
                        int64_t level);

// Carries everything on to now: finished buildings and research, trained troops, healed and promoted heroes;
// then works out what the account can hold.
void settle(const World& world, Json::Value& info);

// Daily tasks ("a1" ... "e4") and achievements ("a1" ... "a21").
void countTask(const Tables& tables, Json::Value& info, const std::string& task, int64_t amount);
void countAchievement(const Tables& tables, Json::Value& info, const std::string& key, int64_t amount);

void addExperience(const Tables& tables, Json::Value& user, int64_t gained);
// Never beyond what the storages hold, never below 0. resource: "ra", "rb" or "rc".
void addResource(Json::Value& user, const std::string& resource, int64_t amount);
int64_t resourceLimit(const Json::Value& user, const std::string& resource);
void addNumber(Json::Value& value, int64_t amount);

// A stock entry of the goods: gems, props, cards, equipment, currencies. Entries are {"name":
// "category.name", "num", "n": {"level"}}; cards and equipment get their "gtime" and "ids" written into them.
void giveAll(World& world, Json::Value& info, Json::Value& entries);
Json::Value reward(const std::string& name, int64_t count, int64_t level = 0);

}  // namespace backend
