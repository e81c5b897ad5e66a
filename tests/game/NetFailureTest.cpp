// Servers that drop, delay, cut off or garble their answers, or are not there.
#include <chrono>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "engine/system/HttpClient.h"
#include "tests/game/NetStage.h"

using NetFailure = NetStage;

// Each case sends one request that meets the bad reply and then a second one that meets a normal
// reply. Only "late" is a reply the game can use, so it neither halts nor logs. "dropped" halts
// without a log. The other four halt and also send one fun.clientLogs.
TEST_F(NetFailure, EachIsToldOnceAndTheNextRequestGoesThrough) {
  logIn();
  // A complete, good reply. "dropped", "late" and "cut" keep this body, so what the game sees
  // differs only by the way it is delivered.
  const backend::HttpReply ok = {.body = R"({"c": 1, "s": {"u": {"action": "user.buyWorker"}}})"};
  backend::HttpReply dropped = ok, late = ok, cut = ok, garbled = ok, missing = ok, empty = ok;
  dropped.drop = true;
  late.delayMs = 300;
  cut.cutAt = 20;
  // The zero bytes are added as a std::string of three characters, because a literal converted to
  // a string would end at the first of them.
  garbled.body = "\xff\xfe<html>" + std::string(3, '\0');
  missing.status = 404;
  missing.body = "not found";
  empty.body = "";
  const struct {
    const char* name;
    backend::HttpReply reply;
    bool halts = false, logs = false;
  } cases[] = {
      {.name = "dropped", .reply = dropped, .halts = true},
      {.name = "late", .reply = late},
      {.name = "cut", .reply = cut, .halts = true, .logs = true},
      {.name = "garbled", .reply = garbled, .halts = true, .logs = true},
      {.name = "missing", .reply = missing, .halts = true, .logs = true},
      {.name = "empty", .reply = empty, .halts = true, .logs = true},
  };
  for (const auto& c : cases) {
    // The counts below are per case, so what the server received in earlier cases must go first.
    server->clearRequests();
    server->misbehave("user.buyWorker", c.reply);
    net->request("user.buyWorker");
    answered();
    EXPECT_EQ(halted(), c.halts) << c.name;
    Director::shared().resume();  // the dialog's button would start afresh
    // answered() stops as soon as the game is halted. After resume() this second call lets a log
    // report, or an unwanted repeat of the request, reach the server before they are counted.
    answered();
    EXPECT_EQ(server->countRequests("user.buyWorker"), 1u) << c.name << ": sent again by itself";
    EXPECT_EQ(server->countRequests("fun.clientLogs"), c.logs ? 1u : 0u) << c.name;

    net->request("user.buyWorker");
    answered();
    const auto requests = sent("user.buyWorker");
    ASSERT_EQ(requests.size(), 2u) << c.name;
    // An empty refusal means that the server accepted the request, so the failure before it has
    // not upset the signing or numbering of the next one.
    EXPECT_EQ(requests[1].refusal, "") << c.name;
    EXPECT_FALSE(halted()) << c.name;
  }
}

// The report of an unreadable reply may itself be answered with one.
TEST_F(NetFailure, AnUnreadableServerIsReportedOnce) {
  logIn();
  // The four bad replies have to be used up inside the loop, because the request after it counts
  // on a readable answer.
  server->misbehave("", {.body = "<html>busy</html>"}, 4);
  for (int i = 0; i < 3; ++i) {
    net->request("user.buyWorker");
    // Each halt ends answered() early, so several rounds of waiting and resuming are needed until
    // the report and its own reply are through as well.
    for (int round = 0; round < 3; ++round) {
      answered();
      Director::shared().resume();
    }
  }
  EXPECT_EQ(server->countRequests("fun.clientLogs"), 1u);
  EXPECT_EQ(sent("fun.clientLogs")[0].params["logs"], "<html>busy</html>");

  net->request("user.buyWorker");  // readable again
  answered();
  // One readable reply in between is enough to make the next unreadable one worth a report again,
  // even though its text is the same: the count goes from 1 to 2.
  server->misbehave("user.buyWorker", {.body = "<html>busy</html>"});
  net->request("user.buyWorker");
  answered();
  Director::shared().resume();
  answered();
  EXPECT_EQ(server->countRequests("fun.clientLogs"), 2u);
}

TEST_F(NetFailure, WithoutANetworkTheGameStops) {
  logIn();
  server->refuseConnections(true);
  // This action puts up the spinner, so the check below shows that a failed request takes it down
  // again.
  net->request("fun.getRankerInfo");
  answered();
  EXPECT_FALSE(halted()) << "the network is there, the server will be";
  EXPECT_FALSE(scene()->child(NetAPI::kSpinnerTag));
  phone.java["Dovrane.isNetworkAvailble"] = "false";
  net->request("user.buyWorker");
  answered();
  EXPECT_EQ(dialogShown(), tr("lostConnection"));
  EXPECT_TRUE(halted());
}

// PlayerBody::create() is called directly, because logIn() asserts that an answer came. A refused
// log in shows the dialog under the same conditions in which a refused fun.getRankerInfo does not
// halt.
TEST_F(NetFailure, AnUnansweredLogInLeadsOn) {
  server->refuseConnections(true);
  PlayerBody::create();
  answered();
  EXPECT_EQ(dialogShown(), tr("lostConnection"));
}

TEST_F(NetFailure, NobodyWaitsForEverBehindAClosedDoor) {
  logIn();
  const struct {
    backend::HttpReply reply;
    const char* text;
  } cases[] = {{{.drop = true}, "lostConnection"},
               {{.body = R"({"c": 1, "d": {"eid": 1}})"}, "allianceErrorTip1"}};
  for (const auto& c : cases) {
    // The bad reply is arranged before the visit starts, since the request goes out some frames
    // later, while the door is closing.
    server->misbehave("user.initFriend", c.reply);
    DvGM::shared()->gotoGhostHouseByFid(10001, true, 0, 0, 0);
    while (!DVLoadingDoor::waiting()) frame();
    while (!HttpClient::shared().awaited()) frame();
    net->updatestatusBySp(false, 0);  // a heartbeat follows it, and is answered
    answered();
    EXPECT_EQ(dialogShown(), tr(c.text));
    // The next case waits until a request is awaited. One left over from this case would end that
    // wait too early.
    HttpClient::shared().dropAll();
    Director::shared().resume();
    show();
    frame();
  }
}

TEST_F(NetFailure, AHaltInTheFrameOfASceneChangeIsSeen) {
  logIn();
  const std::function<void()> halts[] = {[] { hear(json::parse(R"({"c": -1})")); },
                                         [this] { net->TimeOutDialog(); }};
  net->setLastScreenActionTime(0);
  for (const auto& halt : halts) {
    // The visit is started first and the halt follows before any frame runs, so the dialog has to
    // end up as the last child, in front, although the scene changes in the same frame.
    DvGM::shared()->gotoGhostHouseByFid(10001, true, 0, 0, 0);
    halt();
    frame();
    ASSERT_TRUE(halted());
    EXPECT_TRUE(dynamic_cast<SmallDialog*>(scene()->children().back().get())) << "in front of the door";
    Director::shared().resume();
  }
}

TEST_F(NetFailure, ABlockingRequestGivesUp) {
  logIn();
  EXPECT_EQ(net->request("user.isOnline", {{"fid", 10001}}, true)["c"], 1);

  // The game waits 10 s: an answer after 12 s comes too late on any machine, however busy it is.
  server->misbehave("user.isOnline", {.delayMs = 12000});
  const auto start = std::chrono::steady_clock::now();
  // Code 10000 is what the caller gets when no answer came in time. The server's own answer would
  // have had code 1.
  EXPECT_EQ(net->request("user.isOnline", {}, true), json::parse(R"({"c": 10000})"));
  EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::seconds(9));
  // The two are the answered request at the start and the one given up, which is therefore not
  // sent again.
  EXPECT_EQ(server->countRequests("user.isOnline"), 2u);

  EXPECT_EQ(net->request("user.isOnline", {}, true)["c"], 1) << "the next one is answered";
  server->misbehave("user.isOnline", {.body = "garbage"});
  // An answer that can't be read gives a null value, while no answer at all gives code 10000, so
  // callers can tell the two apart.
  EXPECT_TRUE(net->request("user.isOnline", {}, true).isNull());
  server->refuseConnections(true);
  EXPECT_EQ(net->request("user.isOnline", {}, true)["c"], 10000);
}
