// Everything the servers remember: the accounts, each with the very document that its log-in reply shows.
#pragma once

#include <json/json.h>

#include <functional>
#include <string>

#include "backend/Tables.h"

namespace backend {

struct World {
  Tables tables;
  std::function<int64_t()> clock;
  std::string newAccount;  // "new" or "rich"
  std::string statePath;   // empty: nothing is written
  Json::Value data;        // {"accounts": {pid: {"id", "stamps", "info"}}}

  int64_t now() const { return clock(); }

  // A file that cannot be read is kept beside the new one, and play starts afresh.
  void load();
  void save() const;

  // The account of a player, made at the first log-in.
  Json::Value& account(const std::string& pid);
  // Null when nobody has that number.
  Json::Value* accountById(int64_t id);

 private:
  void addAccount(const std::string& pid, const std::string& kind);
};

// The document of a fresh account; kind: "new", "rich" or "neighbour".
Json::Value makeBase(const World& world, const std::string& kind);

// Carries everything on to now: finished buildings, trained troops, research.
void settle(const World& world, Json::Value& info);

// One building record; the cell is the middle of its footprint.
Json::Value& putBuilding(const World& world, Json::Value& info, const std::string& category,
                         const std::string& name, int level, int cellX, int cellY);
// Null when there is no such building.
Json::Value* findBuilding(Json::Value& info, const std::string& category, const std::string& name,
                          const std::string& bid);

}  // namespace backend
