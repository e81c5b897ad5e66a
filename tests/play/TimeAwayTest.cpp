// The phone sleeps, or an answer is long on its way: the time counts once, and for everything.
#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVMissileBase.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/Platform.h"
#include "Classes/net/NetAPI.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/scene/Director.h"
#include "engine/system/UpdateManager.h"
#include "tests/play/kinds/KindsPlay.h"

namespace {

constexpr int kNeighbour = 10003;

class TimeAway : public KindsPlay {
 protected:
  // The numbers follow the order in which settleWorkshops() puts the buildings up and are the keys
  // of their records: the mine is "2" under _ab, the missile base "3" under missile.
  enum Bid { kBarracks = 1, kMine, kMissileBase };

  // Returns before the game has had a frame in which to notice how long it was away.
  static void nap(double seconds) {
    Director::shared().enterBackground();
    // The clock has to move between the two calls, or the game would see an absence of no length.
    Clock::advance(seconds, true);
    Director::shared().enterForeground();
  }
  static void askForTheStatus() { NetAPI::shareInstance()->updatestatusBySp(true, 0); }
  static int troops(const std::string& kind) { return army()->getSoldierModelWithName(kind)->getC(); }

  static Json::Value orders(const char* kind, int waiting) {
    Json::Value queue;
    queue[0]["_n"] = queue[1]["_n"] = kind;
    // The first entry is the piece in work, the second those behind it: orders(kind, 19) makes
    // twenty in all.
    queue[0]["_c"] = 1, queue[1]["_c"] = waiting;
    return queue;
  }
  void settleWorkshops(const Edit& change) {
    settle({{"barracks", "b1"}, {"producer", "ra"}, {"missilebase", "m1"}});
    withAccount([&](Json::Value& d) {
      // The army is emptied so that later counts show only what the workshops made. change() runs
      // last and can override what is set here.
      sendArmyAway(d);
      d["b"]["barracks"]["b1"]["_ab"]["1"]["level"] = 2;
      d["b"]["producer"]["ra"]["_ab"]["2"]["level"] = 2;
      change(d);
    });
  }
};

}  // namespace

TEST_F(TimeAway, MovesTheClockOnOnce) {
  logIn();
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"nothing else", [] { nap(100); }},
      {"the status is asked for at once", [] { nap(100), askForTheStatus(); }},
      {"the status was asked for before",
       [&] { holdAnswers(true), askForTheStatus(), wait(0.1), nap(100), holdAnswers(false); }},
      {"the line is slow", [&] { holdAnswers(true), askForTheStatus(), wait(15), holdAnswers(false); }},
      {"the player sets out at once", [&] { nap(100), goTo(kNeighbour); }},
      {"he returns meanwhile",
       [&] {
         // The nap falls between the request and its answer, so the absence could be counted at
         // the waking and again with the answer.
         holdAnswers(true), DvGM::shared()->backHome(), wait(4), nap(100), holdAnswers(false);
         waitUntil([] { return ownBaseIsShown() && map() && map()->onStage(); });
       }},
      {"a base was on its way", [&] {
         holdAnswers(true), DvGM::shared()->gotoGhostHouseByFid(kNeighbour, true, 0, 0, 0), wait(4), nap(100);
         holdAnswers(false), waitUntil([] { return !DvGM::shared()->getCurIsPlayer(); });
       }}};
  for (const auto& [what, happens] : ways) {
    happens();
    wait(4);
    EXPECT_NEAR(NetAPI::shareInstance()->getTimeStamp(), now(), 1) << what;
    EXPECT_FALSE(Director::shared().paused()) << what;
  }
}

TEST_F(TimeAway, IsNotWhatThePhonesClockSays) {
  constexpr int kHour = 3600;
  logIn();
  for (const int set : {-kHour, kHour}) {
    // No answer may come in before the check, or it could set right what the game miscounted.
    holdAnswers(true);  // the servers' clock is set as well
    const int before = NetAPI::shareInstance()->getTimeStamp();
    Director::shared().enterBackground();
    Clock::advance(100, true);
    // The phone's clock is set by an hour, in microseconds, while 100 seconds really pass; only
    // those 100 may count.
    Clock::hold(Clock::microseconds() + set * 1'000'000ll);
    Director::shared().enterForeground();
    EXPECT_NEAR(NetAPI::shareInstance()->getTimeStamp(), before + 100, 1) << set;
    EXPECT_FALSE(Director::shared().paused());
    holdAnswers(false);
  }
}

TEST_F(TimeAway, LeavesALongDownloadAlone) {
  logIn();
  server().setUpdatePackage("8", {{"new", "x"}});
  server().misbehave("/updatePackage", {.delayMs = 60'000});
  reloadGame();
  const auto frames = [] {
    // Thirty frames of a tenth make three seconds of the game's time, well within the delay of 60
    // seconds, so the download is still under way.
    for (int i = 0; i < 30; ++i) Director::shared().frame(0.1f);
  };
  frames();
  const MainLoadingLayer* loading = MainLoadingLayer::instance();
  nap(400);
  frames();
  EXPECT_FALSE(Director::shared().paused());
  EXPECT_TRUE(loading && MainLoadingLayer::instance() == loading);
  EXPECT_TRUE(UpdateManager::busy());
}

TEST_F(TimeAway, ProductionGoesOnAndTheNextOrderTakesNothingBack) {
  settleWorkshops([](Json::Value& d) {
    d["b"]["barracks"]["b1"]["_ab"]["1"]["pt"] = now() - 9;
    d["b"]["barracks"]["b1"]["_ab"]["1"]["pq"] = orders("soilders.c1", 19);
    d["missile"]["b"]["3"]["pt"] = now() - 400;
    d["missile"]["b"]["3"]["pq"] = orders("missile.m1", 1);
  });
  const int end = now() + first<DVBarrack>()->getAllTime();
  background(120);
  // The counts in these tests fit about ten seconds a troop: 9 before and 120 away make 129, so
  // twelve or thirteen are ready, and one more or less is let pass.
  EXPECT_NEAR(troops("c1"), 13, 1);
  EXPECT_NEAR(now() + first<DVBarrack>()->getAllTime(), end, 2);
  EXPECT_EQ(army()->getMissileModelWithName("m1")->getC(), 1);
  const int missileEnd = now() + dynamic_cast<DVMissileBase*>(building(kMissileBase))->getAllTime();
  const int ordered = first<DVBarrack>()->getAllResource();
  first<DVBarrack>()->putOrderByName("c2");
  // The growth of the total is the price of the new order. It is taken off by hand here, so that
  // the comparison after the new log-in finds the same Rb on both sides.
  ownAccount()->setRb(ownAccount()->getRb() + ordered - first<DVBarrack>()->getAllResource());
  expectNothingLost();
  EXPECT_NEAR(now() + dynamic_cast<DVMissileBase*>(building(kMissileBase))->getAllTime(), missileEnd, 3);
}

TEST_F(TimeAway, WhatWaitedForAJobBeginsWithItsEnd) {
  const auto work = [](Json::Value& record, tBuildingState state, int seconds) {
    record["status"] = state, record["start"] = now() - 10, record["st"] = now() + seconds;
  };
  for (const tBuildingState state : {kStateUpgrade, kStateRepair}) {
    SCOPED_TRACE(state);
    settleWorkshops([&](Json::Value& d) {
      Json::Value& barracks = d["b"]["barracks"]["b1"]["_ab"]["1"];
      work(barracks, state, 50), work(d["b"]["producer"]["ra"]["_ab"]["2"], state, 40);
      // A negative mark keeps the progress made before the job, here five seconds. The job ends 50
      // seconds into the absence, so 200 - 50 + 5 leaves 155 seconds, enough for fifteen troops.
      barracks["pt"] = -5, barracks["pq"] = orders("soilders.c1", 19);
      d["b"]["producer"]["ra"]["_ab"]["2"]["lt"] = -3;
    });
    background(200);
    EXPECT_NEAR(troops("c1"), 15, 1);
    expectNothingLost();
  }
}
