// The server's clock, the heartbeat, and players who go away.
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scheduler.h"
#include "tests/game/NetStage.h"

class NetClock : public NetStage {
 protected:
  // Runs second by second and takes in the replies after each, since a reply may set the clock for
  // the next. Stops early once the game has halted.
  void seconds(int count) {
    while (count-- > 0 && !halted()) {
      frame(1);
      answered();
    }
  }
};

TEST_F(NetClock, TheLogInSetsItAndHeartbeatsFollowEveryMinute) {
  const int start = static_cast<int>(Clock::seconds());
  EXPECT_TRUE(DvGM::shared()->getIfLogin());
  logIn();
  EXPECT_FALSE(DvGM::shared()->getIfLogin());
  EXPECT_EQ(net->getLoginStamp(), start);
  EXPECT_EQ(net->getLastScreenActionTime(), start);
  EXPECT_EQ(server->countRequests("c.updateStatus"), 0u);
  // The waits add up: beats fall at seconds 1, 62 and 123, one every 61 seconds. The steps of 60
  // show that none comes early.
  const struct {
    int wait;
    size_t beats;
  } steps[] = {{1, 1}, {60, 1}, {1, 2}, {60, 2}, {1, 3}};
  for (const auto& step : steps) {
    seconds(step.wait);
    EXPECT_EQ(server->countRequests("c.updateStatus"), step.beats);
  }
  EXPECT_EQ(net->getTimeStamp(), start + 123);
  for (const auto& beat : sent("c.updateStatus")) EXPECT_EQ(beat.refusal, "");
}

TEST_F(NetClock, RepliesCorrectOnlyALargeDrift) {
  logIn();
  net->setTimeStamp(1000);
  // The cases build on each other, as each starts from the clock the last one left. Ten seconds
  // off is tolerated either way and eleven is not: "1000" as text is taken because the clock
  // stands at 1011 by then. A missing time or a reply that is no object changes nothing.
  const struct {
    const char* reply;
    int clock;
  } cases[] = {{R"({"t": 1010})", 1000},
               {R"({"t": 1011})", 1011},
               {R"({"t": "1000"})", 1000},
               {R"({})", 1000},
               {R"({"t": 990})", 1000},
               {R"({"t": 989})", 989},
               {"7", 989}};
  for (const auto& c : cases) {
    net->handleStatus(json::parse(c.reply));
    EXPECT_EQ(net->getTimeStamp(), c.clock) << c.reply;
  }
}

// An hour ahead would end jobs that still run, and an hour behind ask too much gold for them.
TEST_F(NetClock, OneFalseTimeIsNotBelievedAndASecondOneIsPutRight) {
  logIn();
  const auto beat = [this] { net->updatestatusBySp(false, 0), answered(); };
  for (const int error : {-3600, 3600})
    for (const int times : {1, 2}) {
      SCOPED_TRACE(std::to_string(error) + " told " + std::to_string(times) + " times");
      // Counts as a touch, or the minutes spent in this loop would stop the game as idle.
      net->setLastScreenActionTime(net->getTimeStamp());
      const auto expectError = [&](int seconds) {
        EXPECT_NEAR(net->getTimeStamp() - static_cast<int>(Clock::seconds()), seconds, 3);
      };
      int lies = times;
      // Only the first replies are falsified, and the later ones tell the true time again.
      server->editReplies([&](const std::string&, Json::Value& reply) {
        if (lies > 0) --lies, reply["t"] = json::intAt(reply, "t") + error;
      });
      beat();
      expectError(0);
      seconds(2);
      EXPECT_EQ(lies, 0) << "the clock is asked for again at once";
      // A single false time is contradicted by the second answer and dropped. Two that agree are
      // believed, so the clock is then off by the whole error.
      expectError(times == 1 ? 0 : error);
      // Long enough for the next heartbeat, 61 seconds after the last, to bring the true time
      // back.
      seconds(64);
      expectError(0);
      EXPECT_FALSE(halted());
    }
}

TEST_F(NetClock, OnlyWhatTheServerHasJustSentSetsIt) {
  logIn();
  // A replay shown again keeps the clock at 2000 although it carries a time; a fresh one sets it
  // to 1500. A time of 0 counts as none.
  for (const auto& [again, told, clock] :
       {std::tuple{true, 1500, 2000}, {false, 1500, 1500}, {false, 0, 2000}}) {
    net->setTimeStamp(2000);
    DvGM::shared()->setReplayAgain(again);  // the replay is read from the phone, not from the server
    Json::Value replay = success("user.replayBattle");
    replay["t"] = told;
    hear(replay);
    EXPECT_EQ(net->getTimeStamp(), clock);
  }
}

// Ahead of the server, the game would show a job shorter, and its end cheaper, than it is there.
TEST_F(NetClock, ASecondBeginsWhenAServerTellsTheTime) {
  logIn();
  // Leaves a second nine tenths full. If the reply did not start it afresh, the next half second
  // would complete it and the clock would show 1501 too early.
  frame(0.9f);
  Json::Value replay = success("user.replayBattle");
  replay["t"] = 1500;
  hear(replay);
  frame(0.5f);
  EXPECT_EQ(net->getTimeStamp(), 1500);
  // Now 0.5 + 0.6 = 1.1 seconds have passed since the reply, so one tick is due.
  frame(0.6f);
  EXPECT_EQ(net->getTimeStamp(), 1501);
}

TEST_F(NetClock, StatusOnlyTakesAway) {
  logIn();
  NetAccount* account = ownAccount();
  ASSERT_TRUE(account);
  account->setXp(500);
  account->setVipLevel(3);
  // Higher values in a status are ignored and lower ones taken, also when the number comes as
  // text.
  net->handleStatus(json::parse(R"({"s": {"u": {"xp": 600}}, "d": {"vip": {"level": 4}}})"));
  EXPECT_EQ(account->getXp(), 500);
  EXPECT_EQ(account->getVipLevel(), 3);
  net->handleStatus(json::parse(R"({"s": {"u": {"xp": 400}}, "d": {"vip": {"level": "2"}}})"));
  EXPECT_EQ(account->getXp(), 400);
  EXPECT_EQ(account->getVipLevel(), 2);
}

TEST_F(NetClock, FiveMinutesWithoutATouchStopTheGame) {
  logIn();
  // The fifth heartbeat comes 1 + 4 * 61 = 245 seconds after the log-in, too early to find the
  // player idle; the sixth comes at 306.
  const int start = net->getTimeStamp();
  while (!halted() && net->getTimeStamp() < start + 1000) seconds(1);
  // Only the heartbeat checks for idle players, and the sixth is the first after more than 300 seconds.
  EXPECT_EQ(net->getTimeStamp(), start + 1 + 5 * 61);
  EXPECT_TRUE(halted());
  // The clock must stand still once the game has stopped, or heartbeats would go on.
  EXPECT_FALSE(Scheduler::shared().scheduled(call(net, &NetAPI::timerStamp)));
}

TEST_F(NetClock, IdleFrom301SecondsOnButNeverBehindTheDoor) {
  logIn();
  net->setLastScreenActionTime(1000);
  // Exactly 300 seconds without a touch are still allowed.
  net->setTimeStamp(1300);
  EXPECT_FALSE(net->TimeOutDialog());
  net->setTimeStamp(1301);
  Node* door = Node::create();
  // The door is known by its tag, 999. While it is in the scene the dialog is held back, though
  // the player has been idle long enough.
  scene()->add(door, 0, 999);
  EXPECT_FALSE(net->TimeOutDialog());
  door->removeFromParent();
  EXPECT_TRUE(net->TimeOutDialog());
  EXPECT_TRUE(halted());
  EXPECT_EQ(dialogShown(), tr("noScreenAction"));
}

TEST_F(NetClock, TheTimeInTheBackgroundIsCaughtUp) {
  DvGM* game = DvGM::shared();
  net->timeOut();
  EXPECT_EQ(net->getTimeStamp(), 0) << "nobody is logged in";

  logIn();
  const int start = net->getTimeStamp();
  const int64_t left = Clock::sinceStart();
  // The moment of leaving, split into whole seconds and microseconds.
  game->setSwitchTimeOut({left / 1'000'000, left % 1'000'000});
  game->setSwitchServerTimeOut(start);
  Scheduler::shared().unschedule(call(net, &NetAPI::timerStamp));  // or the two seconds below would be added
  Clock::advance(98);
  // Adds the 98 seconds spent away to the server's clock by itself, without waiting for a reply.
  net->checkTimeOut();
  EXPECT_EQ(net->getTimeStamp(), start + 98);
  frame(0);
  // The status follows two seconds after the return: nothing is sent at 1.9, and it is out at 2.1.
  frame(1.9f);
  EXPECT_TRUE(sent("c.updateStatus").empty());
  frame(0.2f);
  answered();
  EXPECT_EQ(net->getTimeStamp(), start + 98);
  const auto beats = sent("c.updateStatus");
  ASSERT_EQ(beats.size(), 1u);
  // The request carries the server time at which the player left. That time is then cleared, so
  // that one absence is reported once.
  EXPECT_EQ(beats[0].params["isIn"], start);
  EXPECT_EQ(game->getSwitchServerTimeOut(), 0);
}
