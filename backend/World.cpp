/*
 * Keeps the state of the servers in one JSON document and mirrors it in one file. load() takes
 * over what the file holds or else founds a world: alliances, then the neighbours' accounts, then
 * their past. The counters for new numbers stand in the same document, so they last as long as the
 * accounts that use them.
 */
#include "backend/World.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "backend/Base.h"
#include "backend/Chronicle.h"
#include "backend/Json.h"
#include "backend/Neighbours.h"

namespace backend {

constexpr int64_t kFirstId = 10001;  // the game enters no base with a lower number

void World::load() {
  // A missing file is no error: only one that exists and does not parse, or has no "accounts", is
  // put aside.
  if (std::filesystem::exists(statePath) &&
      (!parse(readFile(statePath), data) || !at(data, "accounts").isObject())) {
    std::fprintf(stderr, "backend: %s cannot be read; kept as %s.bad, and all accounts begin anew\n",
                 statePath.c_str(), statePath.c_str());
    std::rename(statePath.c_str(), (statePath + ".bad").c_str());
    data = Json::nullValue;
  }
  if (data.isObject()) return;
  into(data, "accounts");
  data["alliances"] = makeAlliances();
  data["founded"] = now();
  for (size_t i = 0; i < std::size(kNeighbours); ++i)
    addAccount(neighbourPid(i + 1), makeNeighbour(*this, kNeighbours[i]));
  inventThePast(*this);
}

void World::save() const {
  if (statePath.empty()) return;
  // Hidden, so that no file of an update can stand in its place.
  const std::filesystem::path path = statePath;
  // The new text goes to a file in the same directory and then replaces the old one by renaming,
  // so a write that breaks off leaves the last good state.
  const std::string fresh = path.parent_path() / ("." + path.filename().string() + ".new");
  std::ofstream file(fresh, std::ios::binary | std::ios::trunc);
  file << compact(data) << '\n';
  file.close();
  if (!file || std::rename(fresh.c_str(), statePath.c_str()) != 0) {
    std::fprintf(stderr, "backend: cannot write %s\n", statePath.c_str());
  }
}

int64_t World::newId() {
  const int64_t id = std::max<int64_t>(toInt(at(data, "lastId")), 1000) + 1;
  data["lastId"] = id;
  return id;
}

int64_t World::newBattleId() {
  // A second battle within second 500 gets 501, and so does one after the clock has gone back.
  const int64_t id = std::max(now(), toInt(at(data, "lastBattle")) + 1);
  data["lastBattle"] = id;
  return id;
}

void World::addAccount(const std::string& pid, Json::Value info) {
  const int64_t id = std::max(kFirstId, toInt(at(data, "lastPlayer")) + 1);
  data["lastPlayer"] = id;
  Json::Value made;
  made["id"] = id;
  made["info"] = std::move(info);
  Json::Value& user = made["info"]["u"];
  user["id"] = id;
  user["pId"] = pid;
  if (toText(user["name"]).empty()) user["name"] = "player" + std::to_string(id);
  data["accounts"][pid] = std::move(made);
}

Json::Value& World::account(const std::string& pid) {
  if (!at(data, "accounts", pid).isObject()) addAccount(pid, makePlayer(*this, newAccount));
  return data["accounts"][pid];
}

Json::Value* World::accountById(int64_t id) {
  for (Json::Value& account : data["accounts"]) {
    if (toInt(at(account, "id")) == id) return &account;
  }
  return nullptr;
}

}  // namespace backend
