// Producers, storages, chests and tombstones, by touch.
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVBox.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "backend/Backend.h"
#include "backend/Upkeep.h"
#include "tests/play/kinds/KindsPlay.h"

namespace {

// Collects from mines, chests and tombstones by touch or by direct calls and compares stock,
// remaining output and requests with each other. mine and settle build a small base around the
// building under test, which then has the number 1, and withAccount or withRecord changes the data
// behind it. Amounts are read before a collection, because it empties the building. The waits of
// about a second let the bubbles and the model catch up. Where chance decides, a test repeats
// until luck has had room to show, and reads from the request or the collected report whether it
// came.
class Collecting : public KindsPlay {
 protected:
  // Logs in to a metal mine that has worked that long, with that much room for its metal.
  void mine(int seconds, int room) {
    // Comes first, because the limit below is read from the account of the base it sets up.
    settle({{"producer", "ra"}});
    const int limit = ownAccount()->getMaxRa();
    withAccount([&](Json::Value& d) {
      d["u"]["ra"] = limit - room;
      // At this level the collections bring no luck, so the amounts can be foretold; the tests
      // about luck raise it to 10.
      d["u"]["vip"]["level"] = 0;
      d["b"]["producer"]["ra"]["_ab"]["1"]["lt"] = now() - seconds;
    });
    wait(1.1);
  }
  static DVProducer* producer() { return first<DVProducer>(); }
  static bool shows(int tag) { return building(1)->child(tag); }
  static int room() { return ownAccount()->getMaxRa() - ownAccount()->getRa(); }
  // Gives empty text when the building shows no goods, so a test can tell that from an empty
  // store's picture.
  static std::string fill(int bid) {
    const auto* goods = building(bid)->child<Sprite>(kTagStorageFill);
    return goods ? goods->frame()->name : "";
  }
};

TEST_F(Collecting, ATapOnTheBubbleOrTheMineBringsItsMetal) {
  // An hour's output goes into plenty of room, so neither the mine's limit nor the store's comes
  // into it.
  mine(3600, 100000);
  for (const char* target : {"mainui_tip_metal.png", "producer.ra"}) {
    const int before = room(), held = producer()->producerResAmount();
    ASSERT_GT(held, 0);
    press(target);
    const int reported = lastSent("user.takeResource")["res"].asInt();
    // The mine may go on working between the reading and the tap, so the request can name a little
    // more than was held. The stock must still grow by exactly what was reported.
    EXPECT_GE(reported, held);
    EXPECT_EQ(room(), before - reported);
    EXPECT_FALSE(shows(DVTipsSystem::kCollectTag));
    EXPECT_FALSE(lit()) << "the tap is used up";
    expectNothingLost();
    // Fills the mine again for the second target.
    comeBackAfter(3600);
    wait(1.1);
  }
  EXPECT_EQ(sent("user.takeResource").size(), 2u);
}

TEST_F(Collecting, WhatDoesNotFitStaysInTheMine) {
  // The long time brings the mine to its limit while just 10 units fit, so the full sign stands
  // where the usual bubble would.
  mine(1000000, 10);
  EXPECT_TRUE(shows(DVTipsSystem::kFullTag));
  EXPECT_FALSE(shows(DVTipsSystem::kCollectTag));
  press("mainui_tip_metal.png");
  EXPECT_EQ(lastSent("user.takeResource")["res"], 10);
  EXPECT_EQ(room(), 0);
  // The 10 that fitted are taken off the full amount; the allowance of 3 is for what the mine
  // makes meanwhile.
  EXPECT_NEAR(producer()->producerResAmount(), producer()->getmp() - 10, 3);
  expect("FullTip");

  wait(1);
  press("mainui_tip_metal.png");
  EXPECT_EQ(sent("user.takeResource").size(), 1u) << "nothing fits";
  expectNothingLost();
  EXPECT_NEAR(producer()->producerResAmount(), producer()->getmp(), 12);
}

TEST_F(Collecting, AMineOpensWhileItsStorageIsFull) {
  mine(3600, 0);
  for (const char* target : {"mainui_tip_metal.png", "producer.ra"}) {
    SCOPED_TRACE(target);
    press(target);
    expect("FullTip");
    EXPECT_EQ(lit(), producer());
    expect("action_upgrade");
    // A second tap closes the mine again, so the next round starts with nothing selected.
    press(target);
    EXPECT_FALSE(lit());
  }
  EXPECT_TRUE(sent("user.takeResource").empty());
}

TEST_F(Collecting, AllAtOnceLeavesItsReportAndCountsForNoTask) {
  mine(3600, 100000);
  const auto progress = [] {
    return DailyTaskInfo::shareInstance()->getAllTaskDic()["a"]->task("a1")->getCurP();
  };
  const int before = room();
  EXPECT_EQ(producer()->collect(true), kCollectedAll);
  // The report joins the building's number, the resource, the amount and a flag for luck: 500
  // units without luck would read "1-ra-500-0".
  EXPECT_EQ(DvGM::shared()->getCollectAllData(), Texts{"1-ra-" + std::to_string(before - room()) + "-0"});
  skip(600);
  // Collecting with true leaves the report and sends no request by itself, even after ten minutes.
  EXPECT_TRUE(sent("user.takeResource").empty());
  EXPECT_EQ(progress(), 0);
  producer()->collect(false);
  EXPECT_GT(progress(), 0);
}

TEST_F(Collecting, TheAllianceAndLuckAddToIt) {
  mine(0, 200000);
  server().withAlliance(57, [](Json::Value& alliance) { alliance["skill"]["s1"]["level"] = 1; });
  withAccount([](Json::Value& d) { d["u"]["vip"]["level"] = 10; });
  // Must be above 1, or the amounts below would be right without the alliance's help.
  const float factor = AllianceTechInfo::shareInstance()->getAllianceBuff(kTechRaOutput);
  ASSERT_GT(factor, 1);
  int luckyTimes = 0;
  for (int round = 0; round < 30; ++round) {
    wait(1, 1);
    producer()->setLt(-1000);
    const int before = room(), amount = static_cast<int>(1000 * factor);
    producer()->collect(true);
    const bool lucky = DvGM::shared()->getCollectAllData().back().ends_with("-1");
    // Luck adds half by whole division after the factor has been rounded down: 1101 would become
    // 1101 + 550 = 1651.
    EXPECT_EQ(before - room(), lucky ? amount + amount / 2 : amount);
    luckyTimes += lucky;
  }
  EXPECT_GT(luckyTimes, 0);
  // The bounds are loose because luck is drawn: in 30 rounds it has to come at least once and in
  // fewer than half.
  EXPECT_LT(luckyTimes, 15);
}

TEST_F(Collecting, TheServerRoundsLuckUnderABuffAsTheGameDoes) {
  mine(0, 200000);
  withAccount([&](Json::Value& d) {
    d["u"]["vip"]["level"] = 10;
    d["u"]["buff"]["baseBuff"] = now() + 3600;
  });
  int luckyTimes = 0;
  // Forty amounts in a row, one unit apart, so that the factor leaves different fractions to
  // round. The two stocks are compared after each one, so the first difference stops the test.
  for (int held = 1000; held < 1040; ++held) {
    wait(1, 1);
    producer()->setLt(-held);
    producer()->collect(false);
    wait(0.2, 0.1);
    luckyTimes += lastSent("user.takeResource")["crit"].asBool();
    ASSERT_EQ(account()["u"]["ra"].asInt(), ownAccount()->getRa()) << held;
  }
  // Makes sure that some of the comparisons were made with luck, where rounding happens once more.
  EXPECT_GT(luckyTimes, 3);
}

TEST_F(Collecting, LuckIsAnnouncedAsItIsGiven) {
  settle({{"producer", "rc"}});
  withAccount([](Json::Value& d) { d["u"]["vip"]["level"] = 10, d["u"]["rc"] = 0; });
  for (int tries = 0; tries < 200; ++tries) {
    wait(1, 1);
    producer()->setLt(-100);
    const int before = ownAccount()->getRc();
    producer()->collect(false);
    if (!lastSent("user.takeResource")["crit"].asBool()) continue;
    // What is announced is the extra alone: of a gain of 150, 100 were held and "+50" is shown.
    // The first lucky round ends the test.
    return expect("+" + std::to_string(ownAccount()->getRc() - before - 100));
  }
  FAIL() << "never lucky";
}

TEST(Output, IsRoundedAlikeByGameAndServer) {
  backend::Tables tables;
  tables.load("build/content/settings.json");
  Json::Value record = json::parse(R"({"lt": 1})");
  // Holds a pointer to the record, so the level set in the loop reaches the server's side without
  // building this anew.
  const backend::Building mine{{"producer", "ra"}, "1", &record};
  for (int level = 1; level <= 10; ++level) {
    record["level"] = level;
    const Json::Value& data = tables.building("producer", "ra", level)["_data"];
    const Output output{1, data["ps"].asFloat(), data["mp"].asInt()};
    // With a limit of 0 the loop below would not run and nothing would be compared.
    ASSERT_GT(output.cap, 0);
    for (int now = 1; output.amount(now) < output.cap; now += 5)
      ASSERT_EQ(backend::output(tables, mine, now), output.amount(now)) << level << ": " << now;
  }
}

TEST_F(Collecting, BubblesStandOnTheOwnBaseOnly) {
  settle({{"producer", "rc"}, {"producer", "rb"}, {"producer", "ra"}, {"storage", "s2"}});
  // Having worked since second 1, each producer has something to show a sign for.
  withRecord([](Json::Value& record) { record["level"] = 5, record["lt"] = 1; });
  for (const char* sign : {"metal", "oil", "uranium"}) expect(formatText("mainui_tip_%s.png", sign));
  shot("producers");
  const int cost = ownAccount()->getBattleCost();
  goTo(10005);
  wait(1);
  const std::vector<DVProducer*> theirs = shownBuildingSystem()->allOf<DVProducer>();
  // Without this an enemy base with no producers would pass, as the loop would find nothing to
  // look at.
  ASSERT_FALSE(theirs.empty());
  for (const DVProducer* mine : theirs)
    EXPECT_FALSE(mine->child(DVTipsSystem::kCollectTag) || mine->child(DVTipsSystem::kFullTag));
  EXPECT_EQ(shownAccount()->getBasementLevel(), 5);
  // Looking at another base must not change the figures of the player's own account.
  EXPECT_EQ(ownAccount()->getBattleCost(), cost);
}

TEST_F(Collecting, AnUpgradeKeepsWhatTheMineHeld) {
  mine(3600, 0);
  withRecord([](Json::Value& record) { record["level"] = 4; });
  wait(1.1);
  // Read just before the upgrade begins; this is the amount that the rest of the test follows.
  const int held = producer()->producerResAmount();
  shownBuildingSystem()->startUpgradeWithBuilding(producer(), false, false);
  skip(120);
  EXPECT_FALSE(shows(DVTipsSystem::kCollectTag));
  EXPECT_EQ(producer()->collect(false), kCollectedNothing);
  // Two minutes of building have passed and the mine must not have worked during them.
  EXPECT_EQ(producer()->producerResAmount(), held);
  logIn();
  EXPECT_NEAR(producer()->producerResAmount(), held, 1);
  shownBuildingSystem()->speedUpBuildByBuilding(producer());
  waitUntil([] { return producer()->getLevel() == 5; });
  EXPECT_NEAR(producer()->producerResAmount(), held, 3);
  skip(600);
  // After the upgrade it goes on from what it held, at the rate of the new level, for the 600
  // seconds skipped.
  EXPECT_NEAR(producer()->producerResAmount(), held + 600 * producer()->ps(), 5);
}

TEST_F(Collecting, StoragesShowHowFullTheyAre) {
  settle({});
  constexpr int kStore = 2, kTank = 3;
  NetAccount* own = ownAccount();
  // The tank's picture changes with every second level: levels 1 and 2 give 1, levels 3 and 4 give
  // 2.
  const std::string tank = "producer6_" + std::to_string((building(kTank)->getLevel() + 1) / 2) + "_anim_";
  const struct {
    double share;
    std::string store, tank;
  } steps[] = {{0, "1", "1"}, {0.4, "1", "2"}, {0.8, "2", "3"}, {1, "3", "3"}};
  for (const auto& step : steps) {
    // The resources move together, so the same share holds for both buildings whichever of them
    // they store.
    own->setRa(own->getMaxRa() * step.share);
    own->setRb(own->getMaxRb() * step.share);
    own->setRc(own->getMaxRc() * step.share);
    EXPECT_EQ(fill(kStore), "producer5_1_anim_1_" + step.store + ".png");
    EXPECT_EQ(fill(kTank), tank + step.tank + ".png");
  }
  building(kStore)->setuiStatus(kLookDamaged);
  // The change of stock comes while the store is damaged, and must not bring its goods back into
  // sight.
  own->setRa(0);
  EXPECT_EQ(fill(kStore), "");
  building(kStore)->setuiStatus(kLookNormal);
  EXPECT_NE(fill(kStore), "") << "repaired";
}

TEST_F(Collecting, AChestOpensOnceOnTheEventsLastDay) {
  given.event = "a225", given.phase = "open";
  settle({{"producer", "ra"}});
  withAccount([](Json::Value& d) {
    // The chest borrows the mine's record and with it the number 1, so this has to happen before
    // the producer is removed.
    d["b"]["box"]["b1"]["_ab"] = d["b"]["producer"]["ra"]["_ab"];
    d["b"]["box"]["b1"]["_ab"]["1"]["level"] = 1;
    d["b"].removeMember("producer");
  });
  // The last day begins in 5 seconds: after the first 2 the chest still waits, and after 7 it can
  // be opened.
  DvGM::shared()->setChestET(now() + 86400 + 5);
  wait(2);
  expectNo("mainui_opt_box.png");
  shot("chest-waits");
  wait(5);
  shot("chest-ready");
  press("mainui_opt_box.png");
  // A second opening straight after the tap, which must not send another request.
  first<DVBox>()->collect();
  const Point house = placeOf("house.h1");
  press("house.h1");
  // The house is selected and moved while the chest vanishes, so clearing the chest away must not
  // end the selection of another building.
  drag(house, house + Point{0, 90});
  wait(2);
  EXPECT_FALSE(building(1));
  ASSERT_TRUE(lit()) << "of the house, and not the chest's";
  EXPECT_EQ(sent("user.recycleBox").size(), 1u);
  EXPECT_TRUE(sent("user.recycle").empty());
  expectNothingLost();
}

TEST_F(Collecting, EveryPrizeOfAChestIsShownAndKept) {
  settle({{"producer", "ra"}});
  // Kept outside the loop, as the first round removes the producer it comes from.
  const Json::Value record = account()["b"]["producer"]["ra"]["_ab"];
  for (int prize = 0; prize < 5; ++prize) {
    SCOPED_TRACE(prize);
    withAccount([&](Json::Value& d) {
      d["b"]["box"]["b1"]["_ab"] = record;
      d["b"]["box"]["b1"]["_ab"]["1"]["level"] = 1;
      d["b"].removeMember("producer");
    });
    // An hour before the end lies within the last day, so the chest can be opened at once.
    DvGM::shared()->setChestET(now() + 3600);
    wait(2);
    while (now() % 5 != prize) wait(0.1);  // the server draws by the second
    first<DVBox>()->collect();
    expect("gain");
    wait(2);
    expectNothingLost();
  }
}

TEST_F(Collecting, OneTombstoneClearsThemAll) {
  settle({});
  static constexpr Point kCells[] = {
      {32, 30} /* before the headquarters */, {22, 20}, {29, 29} /* under them */};
  withAccount([](Json::Value& d) {
    d["u"]["rb"] = 0;
    for (Point cell : kCells) {
      Json::Value& tomb = d["tomb"].append(Json::objectValue);
      tomb["x"] = Pathing::toISO(cell).x, tomb["y"] = Pathing::toISO(cell).y;
    }
  });
  shot("tombstones");
  // The tombstones bring 75 together and 74 fit. One unit too few refuses the whole, and nothing
  // is sent.
  ownAccount()->setRb(ownAccount()->getMaxRb() - 74);
  tap(inWindow(kCells[0]));
  expect("fulltipforget");
  ASSERT_TRUE(lit());
  EXPECT_EQ(lit()->getCategory(), "basement") << "the tap is left to them";
  ownAccount()->setRb(0);
  tap(inWindow(kCells[0]));
  // A tap on another stone before the first has faded must not pay again, so the stock stays at
  // 75.
  tap(inWindow(kCells[1]));  // while it fades
  EXPECT_EQ(ownAccount()->getRb(), 75);
  wait(1);
  expectNo("tom.png");
  EXPECT_EQ(sent("user.recycleTombstone").size(), 1u);
  expectNothingLost();
}

}  // namespace
