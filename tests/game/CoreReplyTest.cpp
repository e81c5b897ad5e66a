// No reply of a server, however broken, ends the game: the log-in's goes through the own base with each of
// its members in turn spoiled.
#include <gtest/gtest.h>

#include <chrono>
#include <vector>

#include "Classes/core/I18N.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scheduler.h"
#include "tests/game/CoreStage.h"
#include "tests/game/NetStage.h"
#include "tests/support/Spoiling.h"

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

  void spoilAll(const std::string& account) {
    logIn(account);
    take();
    ASSERT_NE(base->getSoldierConfig(), nullptr);
    const Json::Value whole = reply;
    const std::vector<spoiling::Member> members = spoiling::membersOf(whole);
    // Round after round, each with other ways, for as long as there is time.
    for (size_t i = 0; i < members.size() * spoiling::kWays && std::chrono::steady_clock::now() < end; ++i) {
      const size_t index = i % members.size(), way = (index + i / members.size()) % spoiling::kWays;
      SCOPED_TRACE(spoiling::spoil(reply, members[index], way));
      take();
      reply = whole;
    }
    take();
    EXPECT_EQ(base->getSoldierConfig()->getSoilders().size(), 30u) << "whole again";
  }

  const std::chrono::steady_clock::time_point end =
      std::chrono::steady_clock::now() + std::chrono::seconds(25);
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
