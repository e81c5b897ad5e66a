// No reply of a server, however broken, ends the game: the log-in's goes through the own base with each of
// its members in turn gone or of another kind.
#include <gtest/gtest.h>

#include <chrono>
#include <map>
#include <vector>

#include "Classes/core/I18N.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scheduler.h"
#include "tests/game/CoreStage.h"
#include "tests/game/NetStage.h"

namespace {

class ReplyTest : public CoreStage {
 protected:
  ReplyTest() : CoreStage("") {}  // the game's own tables

  void SetUp() override {
    CoreStage::SetUp();
    base = ownBase();
    for (const char* hall : {"herohall.h1", "herohall.h2"}) base->build<DVHeroHall>(hall);
  }

  void logIn(const std::string& account) {
    backend::Options options;
    options.settingsPath = "build/content/settings.json";
    options.account = account;
    options.clock = [] { return Clock::milliseconds() / 1000; };
    backend::Backend servers(options);
    servers.withAccount("ada", [&](const Json::Value& document) { reply["d"] = document; });
  }

  void take() {
    base->getUserInfoEnd(reply);
    frames(6);
    frame(1);  // the clocks of repairs
    if (scene()->children().empty()) return;
    Director::shared().resume();  // a dialog was the end of this log-in
    show();
  }

  // Each member so deep below `value` in turn; of records that look alike, one stands for all. False when
  // there is none, or no time left.
  bool spoil(Json::Value& value, int depth, const std::string& path) {
    std::map<std::vector<std::string>, int> alike;
    bool found = false;
    for (const std::string& name : json::members(value)) {
      if (std::chrono::steady_clock::now() > end) return false;
      if (json::size(value[name]) > 0 && ++alike[json::members(value[name])] > 1) continue;
      Json::Value& member = value[name];
      if (depth > 1) {
        found |= spoil(member, depth - 1, path + "/" + name);
        continue;
      }
      const Json::Value original = member;
      for (const Json::Value& other : kOthers) {
        SCOPED_TRACE(path + "/" + name + " = " + json::compact(other));
        member = other;
        take();
      }
      value.removeMember(name);
      take();
      value[name] = original;
      found = true;
    }
    return found;
  }

  void spoilAll(const std::string& account) {
    logIn(account);
    take();
    ASSERT_NE(base->getSoldierConfig(), nullptr);
    for (int depth = 1; spoil(reply, depth, "");) ++depth;
    take();
    EXPECT_EQ(base->getSoldierConfig()->getSoilders().size(), 30u) << "whole again";
  }

  const std::chrono::steady_clock::time_point end =
      std::chrono::steady_clock::now() + std::chrono::seconds(25);
  const std::vector<Json::Value> kOthers{
      Json::Value(), "x1", -7, 1e300, json::parse("[1, {}]"), json::parse(R"({"1": 0})")};
  RefPtr<OwnBase> base;
  Json::Value reply;
};

TEST_F(ReplyTest, OfANewPlayer) { spoilAll("new"); }
TEST_F(ReplyTest, OfADevelopedPlayer) { spoilAll("rich"); }

using LogInTest = NetStage;

TEST_F(LogInTest, EndsWhereNobodyMayPlay) {
  const struct {
    const char* info;
    bool built, paused;
    const char* told;
  } cases[] = {
      {R"({"reg": {"flag": "1"}, "fun": {"maint": {"flag": false, "c": "soon"}}})", true, false, nullptr},
      {R"({"reg": {"flag": 0}, "fun": {"update": true}})", false, true, "newversion"},
      {R"({"reg": {"flag": 0, "lefttime": 2147483647}, "fun": 0})", false, false, nullptr},
      {R"({"reg": {"flag": 1, "beingAttack": false}, "fun": 0})", false, false, nullptr},
      {R"({"reg": {"flag": 1}, "fun": {"maint": {"flag": 1, "c": "%s soon"}}})", false, true, "%s soon"},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.info);
    server->withAccount("ada", [&](Json::Value& info) {
      const Json::Value change = json::parse(row.info);
      for (const std::string& name : json::members(change)) info[name] = change[name];
    });
    const RefPtr<PlayerBody> base = PlayerBody::create();
    answered();
    EXPECT_EQ(halted(), row.paused);
    EXPECT_EQ(dialogShown().empty(), row.built);
    EXPECT_EQ(Scheduler::shared().scheduled(call(net, &NetAPI::timerStamp)), row.built);
    if (row.told) {
      const std::string text = tr(row.told);
      EXPECT_EQ(dialogShown(), text.empty() ? row.told : text);
    }
    Director::shared().resume();
    show();
    frames(6, 0);
    EXPECT_EQ(base->getItemConfig() != nullptr, row.built);
  }
}

}  // namespace
