// Barracks, missile base and training centre at work. The tests do what their panels do.
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/buildings/kinds/DVMissileBase.h"
#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/core/Platform.h"
#include "Classes/core/Resource.h"
#include "Classes/net/NetAPI.h"
#include "tests/play/kinds/KindsPlay.h"

namespace {

// Runs a production building without its panel. open() builds the base and empties the army and
// the missile stock, order() queues and pays as the panel would, and the tests then move the clock
// and compare troops, remaining time and requests. The helpers all work on the building with bid
// 1, so open() or settle() has to come first.
class Workshops : public KindsPlay {
 protected:
  // Logs in to a base with this workshop, without troops and missiles.
  void open(const std::string& category, const std::string& name, int level = 3) {
    // The workshop comes first in the list and so gets bid 1, which line(), upgrade() and
    // withRecord() count on. Testing barracks gives a base with two of them, and only the first is
    // used.
    settle({{category, name}, {"barracks", "b1"}});
    // Logs in a second time with the changed record and forgets the requests sent so far, so a
    // test counts only its own.
    withAccount([&](Json::Value& d) {
      sendArmyAway(d);
      d["missile"]["b"] = Json::objectValue;
      d["b"][category][name]["_ab"]["1"]["level"] = level;
    });
  }

  // Null if the building with bid 1 has no queue.
  static DVQueueBuilding* line() { return first<DVQueueBuilding>(); }
  static void order(const std::string& kind, int count = 1) {
    for (; count > 0; --count) {
      // putOrderByName() leaves the stock alone, so the price is paid here. The total covers the
      // whole queue: if it grows from 100 to 150, the difference is -50 and the stock loses 50. A
      // refused order ends this helper, not the test.
      const int before = line()->getAllResource();
      ASSERT_TRUE(line()->putOrderByName(kind));
      addStock(ownAccount(), Resource::rb, before - line()->getAllResource());
    }
  }
  static int troops(const std::string& kind) { return army()->getSoldierModelWithName(kind)->getC(); }
  static int secondsOf(const std::string& kind) { return army()->soldierProduceTimeWithName(kind); }
  static int freeRoom() { return ownAccount()->getMaxPopulation() - ownAccount()->getPopulation(); }
  static void upgrade() { shownBuildingSystem()->startUpgradeWithBuilding(building(1), true, false); }
  // Waits for the idle state because callers look at the resumed work straight afterwards.
  void finishUpgrade() {
    shownBuildingSystem()->speedUpBuildByBuilding(building(1));
    waitUntil([] { return building(1)->getStatus() == kStateIdle; });
  }
};

TEST_F(Workshops, TheQueueGoesUpOnceForAllChangesOfSomeSeconds) {
  open("barracks", "b1");
  expect("building_tip_idle");
  order("c4");
  wait(4);
  order("c4", 2);
  order("c2");
  wait(0.5);
  // 4.5 seconds after the first order nothing has gone up; a second later the queue has. The delay
  // therefore runs from the first change, and the later orders do not start it again.
  EXPECT_TRUE(sent("user.addQueue").empty());
  shot("barracks-working");
  wait(1);
  EXPECT_EQ(lastSent("user.addQueue")["f"], true);
  wait(7);
  // These seven seconds would show a second request if the later orders had a delay of their own.
  ASSERT_EQ(sent("user.addQueue").size(), 1u);
  // The c4 in work has the first slot to itself, and the two ordered later share the next. Empty
  // slots are sent too, with false for a name.
  EXPECT_EQ(lastSent("user.addQueue")["qn"], json::parse(R"({
      "0": {"_n": "soilders.c4", "_c": 1}, "1": {"_n": "soilders.c4", "_c": 2}, "2": {"_n": "soilders.c2", "_c": 1},
      "3": {"_n": false, "_c": 0}, "4": {"_n": false, "_c": 0}})"));
}

TEST_F(Workshops, OrdersDoNotWaitWhenTheBaseOrTheGameIsLeft) {
  open("barracks", "b1");
  const std::function<void()> leavings[] = {
      [&] { background(0); }, [&] { reloadGame(), wait(3); },
      [&] { DvGM::shared()->setIsAlliance(true), goTo(0, false), goHome(); }};
  // The queue carries over from round to round, so the population is read anew after each order.
  // Forgetting the requests lets each round expect exactly one.
  for (const auto& leave : leavings) {
    forgetSent();
    order("c4");
    const int ordered = line()->getAllPapulation();
    leave();
    // Far shorter than the usual delay of about five seconds, so a request seen now was caused by
    // the leaving.
    wait(0.3);
    EXPECT_EQ(sent("user.addQueue").size(), 1u);
    EXPECT_EQ(line()->getAllPapulation(), ordered);
  }
  expectNothingLost();
}

TEST_F(Workshops, NothingIsLostHalfWayOrAfterAnHour) {
  open("barracks", "b1");
  order("c1", 4);
  order("c2", 3);
  line()->delayPostWithFirst(false);
  // Two c1 are done and the third is half finished.
  skip(2.5 * secondsOf("c1"));
  EXPECT_EQ(troops("c1"), 2);
  // Kept as a point in time, not a duration, so the seconds spent on the check below do not count
  // as a difference.
  const int end = now() + line()->getAllTime();
  expectNothingLost();
  EXPECT_NEAR(now() + line()->getAllTime(), end, 2);
  comeBackAfter(3600);
  EXPECT_EQ(troops("c1"), 4);
  EXPECT_EQ(troops("c2"), 3);
  EXPECT_EQ(line()->getAllTime(), 0);
}

TEST_F(Workshops, FullHousesHaltTheLineUntilThereIsRoom) {
  open("barracks", "b1");
  const int room = freeRoom();
  // A c1 takes one place, so two more are ordered than fit. The skip is long enough for all of
  // them, which leaves the lack of room as the only reason to stop.
  order("c1", room + 2);
  line()->delayPostWithFirst(false);
  skip((room + 3) * secondsOf("c1"));
  EXPECT_EQ(troops("c1"), room);
  EXPECT_FALSE(line()->getIsWorking());
  expect("! ! ! ");
  const DVHouse* house = shownBuildingSystem()->allOf<DVHouse>().front();
  EXPECT_EQ(textOf(house->child(DVTipsSystem::kSoldierViewTag)), std::to_string(house->getPopulation()));
  shot("houses-full");
  expectNothingLost();

  // Two places for the two troops left over. The line has to start again without a new order.
  ownAccount()->setMaxPopulation(ownAccount()->getMaxPopulation() + 2);
  skip(3 * secondsOf("c1"));
  EXPECT_EQ(troops("c1"), room + 2);
}

TEST_F(Workshops, ASmallTroopFollowsTheLastBigOneThatFits) {
  open("barracks", "b1");
  // Leaves room for one c4 and one place more. With 40 places and a c4 that takes 5, the
  // population is set to 34; the c4 makes it 39 and the c1 fills the last place.
  ownAccount()->setPopulation(ownAccount()->getMaxPopulation() - army()->soldierPopWithName("c4") - 1);
  order("c4");
  order("c1");
  skip(secondsOf("c4") + secondsOf("c1") + 3);
  EXPECT_EQ(troops("c4"), 1);
  EXPECT_EQ(troops("c1"), 1);
}

TEST_F(Workshops, CancellingAndFinishingAtOnce) {
  open("barracks", "b1");
  order("c4", 2);
  order("c1", 3);
  order("c2", 2);
  // Number 0 is the first waiting entry, not the troop in work. This drops the second c4,
  // cancelCurrent() drops the first, and c1 moves up.
  EXPECT_EQ(line()->cancelOrderByQueueNum(0), "c4");
  line()->cancelCurrent();
  EXPECT_EQ(line()->getOrderName(), "c1");
  EXPECT_EQ(line()->getAllTime(), 3 * secondsOf("c1") + 2 * secondsOf("c2"));
  EXPECT_EQ(line()->getAllPapulation(), 5);
  line()->finishOder();
  EXPECT_EQ(std::vector({troops("c1"), troops("c2"), troops("c4")}), std::vector({3, 2, 0}));
  // Each c1 and c2 takes one place, 3 + 2 = 5. The cancelled c4 leave nothing behind.
  EXPECT_EQ(ownAccount()->getPopulation(), 5);
  EXPECT_EQ(line()->getAllPapulation() + line()->getAllTime() + line()->timePercent(), 0);
  EXPECT_FALSE(line()->getIsWorking());
}

TEST_F(Workshops, AnUpgradeHoldsTheOrderWhereItWas) {
  open("barracks", "b1");
  order("c4", 2);
  line()->delayPostWithFirst(false);
  skip(20);
  const int left = line()->surplusProTime();
  upgrade();
  // Enough time to finish both c4 if the line were running, so the zero below shows that the
  // upgrade held it.
  skip(2 * secondsOf("c4"));
  shot("barracks-upgrade");
  logIn();
  EXPECT_EQ(troops("c4"), 0);
  finishUpgrade();
  EXPECT_NEAR(line()->surplusProTime(), left, 2);
  expect("UI/soilders/c4_n.png");
  skip(left + 5);
  EXPECT_EQ(troops("c4"), 1);
  expectNothingLost({"account"});
}

TEST_F(Workshops, AChangeOfTheQueueDoesNotEndARepair) {
  open("barracks", "b1");
  order("c4", 3);
  line()->delayPostWithFirst(false);
  wait(1);
  withRecord([](Json::Value& record) {
    // The repair is written into the record as already begun, with 20 seconds to go.
    record["status"] = kStateRepair, record["start"] = now(), record["st"] = now() + 20;
  });
  // Takes away a waiting order, so there is still work in the queue. That change must not set the
  // line going before the repair ends.
  line()->cancelOrderByQueueNum(0);
  EXPECT_FALSE(line()->getIsWorking());
  skip(25);
  EXPECT_EQ(line()->getStatus(), kStateIdle);
  EXPECT_TRUE(line()->getIsWorking());
}

TEST_F(Workshops, MissilesFillTheStockAndReportTheirCost) {
  open("missilebase", "m1", 2);
  order("m1", 4);
  line()->cancelOrderByQueueNum(0);
  const int cost = army()->misssileProduceResWithName("m1");
  // Cancelling does not pay back by itself, so the price is returned here as the panel would. Four
  // paid less one returned gives the -3 * cost expected below.
  addStock(ownAccount(), Resource::rb, cost);
  wait(6);
  EXPECT_EQ(lastSent("user.addMissileQueue")["res"], -3 * cost);
  EXPECT_EQ(first<DVMissileBase>()->getRes(), 0);
  expectNothingLost();
  skip(line()->surplusProTime() + 2);
  EXPECT_EQ(ownAccount()->getMissileNumber(), 1);
  expectNothingLost();
  comeBackAfter(86400);
  // A day is enough for all three, but the stock is full at two and the third stays in the queue.
  EXPECT_EQ(ownAccount()->getMissileNumber(), 2);
  EXPECT_EQ(line()->getOrderName(), "m1");
  expect("building_tip_full");
}

TEST_F(Workshops, TrainingRestsDuringAnUpgradeAndRaisesTheTroop) {
  open("techcenter", "tc1");
  const auto level = [] { return army()->getSoldierModelWithName("c1")->getLevel(); };
  const auto left = [] { return first<DVTechCenter>()->getTrainNode()->getEndTime() - now(); };
  const int before = level();
  withRecord([](Json::Value& record) {
    // The pair is start and length in seconds: begun 100 seconds ago out of 400, so 300 are left.
    record["uw"]["soilders.c1"] = json::parse(formatText("[%d, 400]", now() - 100));
  });
  wait(1);
  shot("training");
  upgrade();
  // Longer than the 300 seconds left, so the training would be over if the upgrade did not hold
  // it.
  skip(500);
  logIn();
  wait(2);
  EXPECT_FALSE(first<DVTechCenter>()->getIsTraining());
  finishUpgrade();
  EXPECT_NEAR(left(), 300, 4);
  EXPECT_EQ(level(), before);
  skip(305);
  EXPECT_EQ(level(), before + 1);
  EXPECT_FALSE(first<DVTechCenter>()->getIsTraining());
  expectNo("UI/soilders/c1_n.png");
  expectNothingLost({"account"});
}

TEST_F(Workshops, ACentreThatHasNothingLeftToTeachDoesNotCallItselfIdle) {
  settle({{"techcenter", "tc1"}});
  // At level 10 the troops have nothing more to learn and the sign stays away. At level 1 the same
  // centre is idle and says so.
  for (const int level : {10, 1}) {
    withAccount([=](Json::Value& d) {
      for (Json::Value& troop : d["s"])
        if (troop.isObject()) troop["level"] = level;
      d["b"]["techcenter"]["tc1"]["_ab"]["1"]["level"] = 9;
    });
    wait(1);
    EXPECT_EQ(sees("building_tip_idle"), level == 1);
  }
}

}  // namespace
