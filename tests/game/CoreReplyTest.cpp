// No reply of a server, however broken, ends the game: the own base takes that of the log-in again and again,
// each time with another member spoiled.
#include <gtest/gtest.h>

#include <string>
#include <tuple>
#include <vector>

#include "Classes/core/I18N.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/draw/SizesOnly.h"
#include "engine/scene/Scheduler.h"
#include "tests/game/CoreStage.h"
#include "tests/game/NetStage.h"
#include "tests/support/Spoiling.h"

namespace {

// The members of a log-in are dealt out to this many tests, which run side by side.
constexpr size_t kShares = 8;

// Takes the account to log in with and the share of members to spoil. A test logs in once on a
// local backend, then feeds the stored reply to the same base over and over, so whatever a broken
// reply leaves behind is there when the next one arrives.
class ReplyTest : public CoreStage, public testing::WithParamInterface<std::tuple<std::string, size_t>> {
 protected:
  ReplyTest() : CoreStage("") {}  // the game's own tables

  void SetUp() override {
    CoreStage::SetUp();
    readSizesOnly(true);
    base = ownBase();
    // The halls stand before the first reply, as this base's buildings are the test's own and are
    // not made from what the server sends.
    for (const char* hall : {"herohall.h1", "herohall.h2"}) base->build<DVHeroHall>(hall);
  }

  // Fetches the document straight from a backend, without a connection. It is copied into `reply`,
  // so it outlives the backend, which ends with this method.
  void logIn(const std::string& account) {
    backend::Options options;
    options.settingsPath = "build/content/settings.json";
    options.account = account;
    options.clock = [] { return Clock::milliseconds() / 1000; };
    backend::Backend servers(options);
    servers.withAccount("ada", [&](const Json::Value& document) { reply["d"] = document; });
    // Walls and mines are most of a base, and all alike: one of each kind stays.
    for (const char* category : {"defense", "landmine"})
      for (Json::Value& kind : reply["d"]["b"][category]) {
        // A reference, so records are removed from the reply itself. Fewer records mean fewer
        // members to spoil and thus fewer rounds.
        Json::Value& records = kind["_ab"];
        while (records.size() > 1) records.removeMember(records.getMemberNames().back());
      }
  }

  // Gives the base the reply and enough frames to build itself from it. The long last frame lets
  // timers that run once a second fire too, since they read the spoiled values later than the
  // log-in does.
  void take() {
    base->getUserInfoEnd(reply);
    frames(6);
    frame(1);  // the clocks of repairs
    if (scene()->children().empty()) return;
    // A dialog can halt the game. It has to run again with a fresh scene, or the following rounds
    // would test a game that stands still.
    Director::shared().resume();  // a dialog was the end of this log-in
    show();
  }

  RefPtr<OwnBase> base;
  Json::Value reply;
};

TEST_P(ReplyTest, MayHaveAnyMemberSpoiled) {
  const auto [account, share] = GetParam();
  logIn(account);
  take();
  // Without a successful first log-in the rounds below would prove nothing, so the test stops
  // here.
  ASSERT_NE(base->getSoldierConfig(), nullptr);
  const Json::Value whole = reply;
  // Listed from the untouched copy, so the indices stay the same whatever happens to `reply`.
  const std::vector<spoiling::Member> members = spoiling::membersOf(whole);
  // Starting at the share and stepping by kShares gives each member to exactly one test: share 2
  // takes 2, 10, 18 and so on. The index also picks the way of spoiling.
  for (size_t i = share; i < members.size(); i += kShares) {
    // The macro's argument does the work: spoil() damages the reply and returns the text that a
    // failure will show. Without this line nothing would be spoiled.
    SCOPED_TRACE(spoiling::spoil(reply, members[i], i % spoiling::kWays));
    take();
    reply = whole;
  }
  // After all the damage a whole reply must still give a complete army, so no earlier round may
  // have left lasting harm.
  take();
  EXPECT_EQ(base->getSoldierConfig()->getSoilders().size(), 30u) << "whole again";
}

// Two accounts and eight shares make sixteen tests.
INSTANTIATE_TEST_SUITE_P(Accounts, ReplyTest,
                         testing::Combine(testing::Values(std::string("new"), std::string("rich")),
                                          testing::Range(size_t{0}, kShares)),
                         [](const auto& test) {
                           // Gives names such as "new0" or "rich7", which must be unique and made
                           // of letters and digits.
                           return std::get<0>(test.param) + std::to_string(std::get<1>(test.param));
                         });

using LogInTest = NetStage;

// A log-in either builds the base or ends in a dialog, and some dialogs also halt the game. The
// flags come as text, number or truth value, and all forms must be understood; "beingAttack" stops
// the log-in even when it is false.
TEST_F(LogInTest, EndsWhereNobodyMayPlay) {
  const struct {
    const char* info;
    bool built = false, paused = false;
    const char* told = nullptr;
  } cases[] = {
      {.info = R"({"reg": {"flag": "1"}, "fun": {"maint": {"flag": false, "c": "soon"}}})", .built = true},
      {.info = R"({"reg": {"flag": 0}, "fun": {"update": true}})", .paused = true, .told = "newversion"},
      {.info = R"({"reg": {"flag": 0, "lefttime": 2147483647}, "fun": 0})"},
      {.info = R"({"reg": {"flag": 1, "beingAttack": false}, "fun": 0})"},
      {.info = R"({"reg": {"flag": 1}, "fun": {"maint": {"flag": 1, "c": "%s soon"}}})",
       .paused = true,
       .told = "%s soon"},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.info);
    server->withAccount("ada", [&](Json::Value& info) {
      const Json::Value change = json::parse(row.info);
      // The account keeps these changes for the next rows. That does no harm, as each row sets
      // both "reg" and "fun".
      for (const std::string& name : json::members(change)) info[name] = change[name];
    });
    const RefPtr<PlayerBody> base = PlayerBody::create();
    answered();
    EXPECT_EQ(halted(), row.paused);
    EXPECT_EQ(dialogShown().empty(), row.built);
    // The server's clock ticks only after a log-in that succeeded.
    EXPECT_EQ(Scheduler::shared().scheduled(call(net, &NetAPI::timerStamp)), row.built);
    if (row.told) {
      const std::string text = tr(row.told);
      // `told` may be a key of the text table or a message from the server. The latter has no
      // translation and must appear as it came, its "%s" included.
      EXPECT_EQ(dialogShown(), text.empty() ? row.told : text);
    }
    // The game is let go on after the dialog, to show that a refused log-in does not build the
    // base later either. The parts of an accepted one are there after these frames.
    Director::shared().resume();
    show();
    frames(6, 0);
    EXPECT_EQ(base->getItemConfig() != nullptr, row.built);
  }
}

}  // namespace
