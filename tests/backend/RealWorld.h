// The servers with the game's real tables and a clock that the test holds; "ada" plays.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <set>

#include "backend/Base.h"
#include "backend/Json.h"
#include "tests/backend/Client.h"

namespace backend {

// Tests call start() before anything else, as server, client and tables hold nothing until then.
// The fixture loads its own tables from the settings that the server gets, so expected prices and
// times can be read from the same rows.
class RealWorld : public testing::Test {
 public:
  void start(const char* account, int64_t turnSeconds = 0) {
    Options options;
    options.settingsPath = "build/content/settings.json";
    options.account = account;
    options.turnSeconds = turnSeconds;
    options.clock = [this] { return now.load(); };
    tables.load(options.settingsPath);
    server = std::make_unique<Backend>(options);
    client = std::make_unique<Client>(*server);
    logIn();
  }

  void logIn(int64_t secondsLater = 0) {
    // The clock moves first, so the answer already shows what those seconds brought.
    now += secondsLater;
    info = client->logIn().json["d"];
  }

  // Sends an action; `info` then shows the account.
  Json::Value act(const std::string& action, Json::Value params, const std::string& more = "{}") {
    Json::Value values;
    EXPECT_TRUE(parse(more, values)) << more;
    // Members of more win over those in params: the techcenter's parameters with a catogory and
    // name for soilders.c1 keep just its bid.
    for (const std::string& key : keysOf(values)) params[key] = values[key];
    const Json::Value reply = client->send(action, params).json;
    EXPECT_EQ(toInt(at(reply, "c")), 1) << action;
    server->withAccount("ada", [this](Json::Value& account) { info = account; });
    return at(reply, "d");
  }

  // The record points into base, so base must outlive the result, and a write through it changes
  // base.
  static Building first(Json::Value& base, const std::string& key) {
    for (const Building& building : buildings(base)) {
      if (building.key() == key) return building;
    }
    throw std::runtime_error("no " + key);
  }

  // The parameters that name the first building of a kind.
  Json::Value the(const std::string& key) {
    const Building building = first(info, key);
    Json::Value params;
    params["catogory"] = building.category;
    params["name"] = building.name;
    params["bid"] = building.bid;
    return params;
  }

  int64_t of(const std::string& key, const char* member) {
    return toInt(at(*first(info, key).record, member));
  }
  int64_t user(const char* key) const { return toInt(at(info, "u", key)); }
  Json::Value visit(int64_t id) {
    return act("user.initFriend", {}, R"({"fid":)" + std::to_string(id) + "}");
  }
  Json::Value stage(int n) {
    return act("user.initAttackBarrier", {}, R"({"wid":)" + std::to_string(100000 + n) + "}");
  }

  void expectAllStandFree(Json::Value& base) {
    std::set<std::pair<int64_t, int64_t>> taken;
    for (const Building& building : buildings(base)) {
      const int side = tables.side(building.category, building.name);
      // Turns a place back into cells: x is 1280 + 28 * (cx - cy) and y is 408 + 14 * (cx + cy +
      // side). With side 1, x 1308 and y 492 give across 1 and up 5, so cell (3, 2).
      const int64_t across = (toInt(at(*building.record, "x")) - 1280) / 28;
      const int64_t up = (toInt(at(*building.record, "y")) - 408) / 14 - side;
      for (int cell = 0; cell < side * side; ++cell) {
        const int64_t x = (up + across) / 2 + cell % side, y = (up - across) / 2 + cell / side;
        // Both cell numbers must lie in 2 to 41, and insert() reports false where an earlier
        // building has taken the cell.
        EXPECT_TRUE(std::min(x, y) >= 2 && std::max(x, y) <= 41 && taken.insert({x, y}).second)
            << building.battleKey() << " of " << toText(at(base, "u", "name"));
      }
    }
  }

  std::atomic<int64_t> now{1700000000};
  Tables tables;
  std::unique_ptr<Backend> server;
  std::unique_ptr<Client> client;
  Json::Value info;
};

}  // namespace backend
