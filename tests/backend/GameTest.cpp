// What players do is kept, and shown by later replies.
#include <gtest/gtest.h>

#include <atomic>

#include "backend/Json.h"
#include "tests/backend/Client.h"
#include "tests/support/TempFolder.h"

using backend::at;
using backend::Backend;
using backend::into;
using backend::toInt;
using backend::toText;

namespace {

// The figures the tests expect are worked out from these rows: the tower costs 250 ra and takes 20
// seconds, level 2 of the producer costs 400 rb, a soilders.c1 costs 25 rb, and the house has room
// for 10.
const char* const kTables = R"({
  "level": {"1": {"xp": 0}, "2": {"xp": 30}, "3": {"xp": 5000}},
  "basement": {"basement": {"1": {"_data": {"life": 900}, "unlock": {}}}},
  "storage": {"s1": {"1": {"_data": {"life": 400}, "storage": {"ra": 3000, "rb": 3000}}}},
  "house": {"h1": {"1": {"population": 10}}},
  "producer": {"ra": {"1": {"_data": {"ps": 0.5, "mp": 200}},
                      "2": {"_data": {"ps": 1, "mp": 300}, "resource": {"rb": 400}, "time": 60}}},
  "tower": {"t1": {"1": {"_data": {"life": 300}, "resource": {"ra": 250}, "time": 20, "repairTime": 30}}},
  "soilders": {"c1": {"1": {"_data": {"h": 1, "t": 10}, "resource": {"rb": 25}}}},
  "dailyTask": {"1": {"1": {"r": {"1": {"name": "user.credit", "num": 30}}, "_need": {"a1": {"n": 100, "g": 5}}}}},
  "diamond": {"d1": {"2": {"gold": 45}}}
})";

// A resource folder with small tables, a clock to turn, and a player who has logged in.
class Game : public testing::Test {
 public:
  // The settings are copied from the real content, so the two offsets that scramble config.dat
  // here are those in the settings the server is given. Both files lie in the folder before
  // start() builds the server.
  Game() {
    Json::Value values;
    std::ifstream("content/settings.json") >> values;
    folder.put("settings.json", backend::compact(values));
    std::string bytes = kTables;
    for (size_t i = 0; i < bytes.size(); ++i) {
      bytes[i] = static_cast<char>(bytes[i] + values[i % 2 ? "scrambleOdd" : "scrambleEven"].asInt());
    }
    folder.put("config.dat", bytes);
    start();
  }

  // Also serves as a restart within a test: the clock and servers.json stay, while server, client
  // and info are new. The old server goes first, since a plain assignment would build the new one
  // while the old one still ran on the same state file.
  void start() {
    server.reset();
    backend::Options options;
    options.settingsPath = folder.path() + "settings.json";
    options.statePath = folder.path() + "servers.json";
    options.clock = [this] { return now.load(); };
    server = std::make_unique<Backend>(options);
    client = std::make_unique<Client>(*server);
    info = client->logIn().json["d"];
  }

  // Sends an action, then looks at the account as a new log-in shows it.
  Json::Value act(const std::string& action, const std::string& params) {
    Json::Value values;
    EXPECT_TRUE(backend::parse(params, values)) << params;
    const Json::Value reply = client->send(action, values).json;
    EXPECT_EQ(toInt(at(reply, "c")), 1) << action;
    server->withAccount("ada", [this](Json::Value& account) { info = account; });
    return at(reply, "d");
  }

  int64_t user(const char* key) const { return toInt(at(info, "u", key)); }
  std::string bidOf(const char* category, const char* name) const {
    return at(info, "b", category, name, "_ab").getMemberNames().at(0);
  }

  // Members are destroyed from the last to the first, so the client goes before its server, and
  // the server before the clock it reads and the folder it was given.
  support::TempFolder folder;
  std::atomic<int64_t> now{1700000000};
  std::unique_ptr<Backend> server;
  std::unique_ptr<Client> client;
  Json::Value info;
};

}  // namespace

TEST_F(Game, aBuildingCostsTakesTimeAndOutlivesTheServers) {
  const int64_t before = user("ra");
  act("user.startBuild",
      R"({"catogory":"tower","name":"t1","bid":900,"x":1300,"y":900,"ifFillRes":false,"useGold":false})");
  EXPECT_EQ(user("ra"), before - 250);
  const auto tower = [this](const char* key) {
    return toInt(at(info, "b", "tower", "t1", "_ab", "900", key));
  };
  EXPECT_EQ(tower("status"), 1);
  EXPECT_EQ(tower("st"), now + 20);

  // One second before st the job still runs, and at st itself it is over. Both looks follow a
  // restart, so the end must have been kept in the state file.
  now += 19;
  start();
  EXPECT_EQ(tower("status"), 1);
  now += 1;
  start();
  EXPECT_EQ(tower("status"), 0);
  EXPECT_EQ(tower("life"), 300);
  EXPECT_EQ(tower("x"), 1300);
  EXPECT_EQ(user("xp"), 15);  // (250 / 20 + 20 / 6)
}

// Level 2 costs 400 rb, so rb falls by 400 and comes back by 200. The second stop still answers
// with c 1 but pays nothing, or repeated stops would make resources.
TEST_F(Game, aStoppedUpgradeGivesHalfBack) {
  const std::string mine = R"({"catogory":"producer","name":"ra","bid":)" + bidOf("producer", "ra") + "}";
  const int64_t before = user("rb");
  act("user.startUpgrade", mine);
  EXPECT_EQ(user("rb"), before - 400);
  act("user.stopUpgrade", mine);
  EXPECT_EQ(user("rb"), before - 200);
  act("user.stopUpgrade", mine);  // nothing runs any more
  EXPECT_EQ(user("rb"), before - 200);
}

TEST_F(Game, troopsAreTrainedOneByOneWhileThereIsRoom) {
  const int64_t troops = toInt(at(info, "s", "soilders.c1", "_c")), rb = user("rb");
  // The third entry has no name and a count of 0, so it costs nothing: 1 + 7 units at 25 rb make
  // 200.
  const std::string order = R"({"name":"b1","f":true,"ifFillRes":false,"qn":{"0":{"_n":"soilders.c1","_c":1},
      "1":{"_n":"soilders.c1","_c":7},"2":{"_n":false,"_c":0}},"bid":)" +
                            bidOf("barracks", "b1") + "}";
  act("user.addQueue", order);
  EXPECT_EQ(user("rb"), rb - 8 * 25);
  // At 10 seconds a unit, 25 seconds finish two and leave the third half done.
  now += 25;
  act("c.updateStatus", "{}");
  EXPECT_EQ(toInt(at(info, "s", "soilders.c1", "_c")), troops + 2);
  // The other 55 seconds of training are long past, so it is the house's population of 10 that
  // holds the count back.
  now += 1000;
  act("c.updateStatus", "{}");
  EXPECT_EQ(toInt(at(info, "s", "soilders.c1", "_c")), 10);  // the house holds no more
}

TEST_F(Game, anAttackMovesLootAndShowsInBothLogs) {
  const int64_t target = toInt(at(act("user.refreshBattle", "{}"), "n", "id"));
  ASSERT_GT(target, 9999);
  const std::string id = std::to_string(target);
  const Json::Value base = act("user.initFriend", R"({"fid":)" + id + "}");
  EXPECT_EQ(toInt(at(base, "u", "id")), target);
  EXPECT_TRUE(at(base, "u", "pId").isNull());
  // This time becomes the battleId that ties both uploads, the end, the log and the replay
  // together.
  const std::string battle = toText(at(act("user.isOnline", R"({"fid":)" + id + "}"), "time"));

  const int64_t ra = user("ra"), troops = toInt(at(info, "s", "soilders.c1", "_c"));
  const std::string upload = R"("battleId":)" + battle + R"(,"target":)" + id;
  // The second upload has no res of its own and repeats the log's 100, so ra must rise by 100 and
  // not 200. Its replay events are added to those under the same key 7, while time is replaced by
  // 200.
  act("user.addBattle", "{" + upload + R"(,"soilder":{"soilders.c1":{"num":"2","lv":"1"}},"res":{"ra":100},
      "log":{"credit":9,"res":{"ra":100}},"replay":{"b":{"7":[[3,100]]},"time":100}})");
  act("user.addBattle", "{" + upload + R"(,"log":{"credit":9,"res":{"ra":100}},
      "replay":{"b":{"7":[[4,200]]},"time":200}})");
  act("user.endBattle", "{" + upload + R"(,"rank":12,"xp":0.5})");
  EXPECT_EQ(user("ra"), ra + 100);
  EXPECT_EQ(user("warpoint"), 12);
  EXPECT_EQ(toInt(at(info, "s", "soilders.c1", "_c")), troops - 2);

  const Json::Value log = at(act("user.getAttacklogs", "{}"), "dm", battle);
  EXPECT_EQ(toInt(at(log, "target")), target);
  const Json::Value replay = act("user.replayBattle", R"({"fid":)" + id + R"(,"battleId":)" + battle + "}");
  EXPECT_EQ(backend::compact(at(replay, "replay", "b", "7")), "[[3,100],[4,200]]");
  EXPECT_EQ(toInt(at(replay, "replay", "time")), 200);
  EXPECT_TRUE(at(replay, "b").isObject());
}

TEST_F(Game, aDamagedStateFileIsKeptAside) {
  server.reset();
  folder.put("servers.json", "{\"accounts\": ");
  start();
  EXPECT_GT(client->id, 0);
  EXPECT_EQ(folder.read("servers.json.bad"), "{\"accounts\": ");
}

// Whatever a client sends, with whatever types, the server answers and goes on.
TEST_F(Game, strangeParametersDoNoHarm) {
  // The first set gives wrong types, the second mostly right shapes with odd contents, such as a
  // bid of -1, empty lists and a num beyond 32 bits.
  const char* const kStrange[] = {
      R"({"bid":[],"name":{"a":1},"catogory":7,"num":-5,"qn":[1],"move":[[1],[2,3,4],5],"type":null,"bds":[3]})",
      R"({"bid":"-1","name":"","catogory":"b","num":99999999999,"qn":{"0":3},"move":{},"type":"h1","hid":"x",
          "bds":{"c1":3},"ids":{"h1":[[],{}]},"lock":[1,null],"b":"::-1-2:a-b-c-d:","soilder":{"x":[]},"log":[],
          "build":[],"res":[],"resp":{"-.":1,".-":2},"replay":{},"hero":{"h1":3},"params":1,"target":"10001"})",
  };
  // The actions run on one account, so each meets what the earlier ones left behind. A refusal is
  // as good as a success here, as c need only be an integer.
  for (const backend::Action& action : backend::allActions()) {
    if (std::string(action.name) == "init.getUserinfo") continue;
    for (const char* params : kStrange) {
      Json::Value values;
      ASSERT_TRUE(backend::parse(params, values));
      EXPECT_TRUE(at(client->send(action.name, values).json, "c").isInt()) << action.name;
    }
  }
  EXPECT_EQ(toInt(at(client->logIn().json, "c")), 1);
}

TEST_F(Game, dailyTasksAreCountedAndRewardedOnce) {
  const auto state = [this](const char* key) { return toInt(at(info, "dt", "d", "1", key)); };
  const auto count = [this] { return toInt(at(info, "dt", "d", "1", "info", "a1", "n")); };
  const std::string mine = R"("catogory":"producer","name":"ra","bid":)" + bidOf("producer", "ra");
  // The task needs 100: the first 60 count in full, and the second 60 stop at 100 rather than 120
  // and set f.
  act("user.takeResource", "{" + mine + R"(,"res":60})");
  EXPECT_EQ(count(), 60);
  EXPECT_EQ(state("f"), 0);
  act("user.takeResource", "{" + mine + R"(,"res":60})");
  EXPECT_EQ(count(), 100);
  EXPECT_EQ(state("f"), 1);

  const int64_t credit = user("credit");
  for (int i = 0; i < 2; ++i) act("user.getDailyTaskReward", R"({"rewardid":1})");
  EXPECT_EQ(user("credit"), credit + 30);

  now += 86400;
  start();
  EXPECT_EQ(count(), 0);
  EXPECT_EQ(state("f"), 0);
}
