#include "backend/World.h"

#include <cstdio>
#include <fstream>
#include <sstream>

#include "backend/Json.h"

namespace backend {

void World::load() {
  if (!statePath.empty()) {
    std::ifstream file(statePath, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    if (!text.str().empty() && (!parse(text.str(), data) || !at(data, "accounts").isObject())) {
      std::fprintf(stderr, "backend: %s cannot be read; kept as %s.bad\n", statePath.c_str(),
                   statePath.c_str());
      std::rename(statePath.c_str(), (statePath + ".bad").c_str());
      data = Json::nullValue;
    }
  }
  if (data.isObject()) return;
  into(data, "accounts");
  addAccount("neighbour", "neighbour");
}

void World::save() const {
  if (statePath.empty()) return;
  const std::string fresh = statePath + ".new";
  std::ofstream file(fresh, std::ios::binary | std::ios::trunc);
  file << compact(data) << '\n';
  file.close();
  if (!file || std::rename(fresh.c_str(), statePath.c_str()) != 0) {
    std::fprintf(stderr, "backend: cannot write %s\n", statePath.c_str());
  }
}

void World::addAccount(const std::string& pid, const std::string& kind) {
  const int64_t id = 10001 + static_cast<int64_t>(at(data, "accounts").size());
  Json::Value made;
  made["id"] = id;
  made["info"] = makeBase(*this, kind);
  Json::Value& user = made["info"]["u"];
  user["id"] = id;
  user["pId"] = pid;
  if (toText(user["name"]).empty()) user["name"] = "player" + std::to_string(id);
  data["accounts"][pid] = made;
}

Json::Value& World::account(const std::string& pid) {
  if (!at(data, "accounts", pid).isObject()) addAccount(pid, newAccount);
  return data["accounts"][pid];
}

Json::Value* World::accountById(int64_t id) {
  for (Json::Value& account : data["accounts"]) {
    if (toInt(at(account, "id")) == id) return &account;
  }
  return nullptr;
}

Json::Value& putBuilding(const World& world, Json::Value& info, const std::string& category,
                         const std::string& name, int level, int cellX, int cellY) {
  int64_t bid = toInt(at(info, "nextBid"));
  info["nextBid"] = ++bid;
  Json::Value& record = into(info, "b", category, name, "_ab", std::to_string(bid));
  // The map point of the cell's middle: 28 points a cell, drawn as a diamond twice as wide as high.
  record["x"] = 1280 + 28 * (cellX - cellY);
  record["y"] = 408 + 14 * (cellX + cellY + 1);
  record["level"] = level;
  record["life"] = world.tables.buildingLife(category, name, level);
  record["status"] = record["start"] = record["st"] = 0;
  return record;
}

Json::Value* findBuilding(Json::Value& info, const std::string& category, const std::string& name,
                          const std::string& bid) {
  if (!at(info, "b", category, name, "_ab", bid).isObject()) return nullptr;
  return &info["b"][category][name]["_ab"][bid];
}

void settle(const World& world, Json::Value& info) {
  const int64_t now = world.now();
  Json::Value& buildings = into(info, "b");
  for (const std::string& category : buildings.getMemberNames()) {
    for (const std::string& name : buildings[category].getMemberNames()) {
      for (Json::Value& record : into(buildings, category, name, "_ab")) {
        const int64_t status = toInt(record["status"]);
        if (status < 1 || status > 3 || toInt(record["st"]) > now) continue;
        if (status == 2) record["level"] = toInt(record["level"]) + 1;
        record["life"] = world.tables.buildingLife(category, name, toInt(record["level"]));
        record["status"] = record["start"] = record["st"] = 0;
        record.removeMember("lastStatus");
      }
    }
  }
}

}  // namespace backend
