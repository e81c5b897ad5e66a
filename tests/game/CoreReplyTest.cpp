// No reply of a server, however broken, ends the game: the log-in's goes through the own base with each of
// its members in turn gone or of another kind.
#include <gtest/gtest.h>

#include <map>
#include <vector>

#include "Classes/core/I18N.h"
#include "Classes/ui/common/SmallDialog.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "tests/game/CoreStage.h"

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

  // Each member of `value` in turn, and theirs. Of records that look alike, one stands for all.
  void spoil(Json::Value& value, const std::string& path) {
    std::map<std::vector<std::string>, int> alike;
    for (const std::string& name : json::members(value)) {
      if (json::size(value[name]) > 0 && ++alike[json::members(value[name])] > 1) continue;
      Json::Value& member = value[name];
      spoil(member, path + "/" + name);
      const Json::Value original = member;
      for (const Json::Value& other : kOthers) {
        SCOPED_TRACE(path + "/" + name + " = " + json::compact(other));
        member = other;
        take();
      }
      value.removeMember(name);
      take();
      value[name] = original;
    }
  }

  void spoilAll(const std::string& account) {
    logIn(account);
    take();
    ASSERT_NE(base->getSoldierConfig(), nullptr);
    spoil(reply, "");
    take();
    EXPECT_EQ(base->getSoldierConfig()->getSoilders().size(), 30u) << "whole again";
  }

  const std::vector<Json::Value> kOthers{
      Json::Value(), "x1", -7, 1e300, json::parse("[1, {}]"), json::parse(R"({"1": 0})")};
  RefPtr<OwnBase> base;
  Json::Value reply;
};

TEST_F(ReplyTest, OfANewPlayer) { spoilAll("new"); }
TEST_F(ReplyTest, OfADevelopedPlayer) { spoilAll("rich"); }

TEST_F(ReplyTest, WhatEndsALogIn) {
  const struct {
    const char* info;
    bool built, paused;
    const char* told;
  } cases[] = {
      {R"({"reg": {"flag": "1"}, "fun": {"maint": {"flag": false, "c": "soon"}}})", true, false, nullptr},
      {R"({"reg": {"flag": 0}, "fun": {"update": true}})", false, true, "newversion"},
      {R"({"reg": {"flag": 0, "lefttime": 2147483647}})", false, false, nullptr},
      {R"({"reg": {"flag": 1, "beingAttack": false}})", false, false, nullptr},
      {R"({"reg": {"flag": 1}, "fun": {"maint": {"flag": 1, "c": "%s back soon"}}})", false, true,
       "%s back soon"},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.info);
    base = ownBase();
    reply["d"] = json::parse(row.info);
    base->getUserInfoEnd(reply);
    EXPECT_EQ(Director::shared().paused(), row.paused);
    auto* dialog =
        scene()->children().empty() ? nullptr : dynamic_cast<SmallDialog*>(scene()->children()[0].get());
    EXPECT_EQ(dialog != nullptr, !row.built);
    if (dialog && row.told) {
      const std::string told = tr(row.told);
      EXPECT_EQ(dialog->getSmallLabel()->text(), told.empty() ? row.told : told);
    }
    Director::shared().resume();
    show();
    frames(6);
    EXPECT_EQ(base->getItemConfig() != nullptr, row.built);
  }
}

}  // namespace
