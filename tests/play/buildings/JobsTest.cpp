// Upgrades, removals and repairs: their builders, their price, and what ends them.
#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/Constants.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/progress/VipInfo.h"
#include "tests/play/buildings/BuildingPlay.h"

namespace {

// Takes jobs from their start to their end, whether by time, gold or cancelling, and checks
// builders, stores and requests on the way. A test usually logs in to the village, starts work
// with upgrade() or clearObstacle(), then moves time on or answers a dialog. Figures the game
// holds are set through own(), and those of the server through editAccount(); a test that compares
// the two has to change both. The last tests do the same in the alliance's base, which needs
// setIsAlliance(true) before goTo().
class Jobs : public BuildingPlay {
 protected:
  // Finds the builder by his target among all workers; null means that nobody is at work there.
  static DVWorker* builderOf(int bid) {
    for (DVWorker* worker : shownWorkers()->getWorkerArray())
      if (worker->getBuildTarget() == building(bid)) return worker;
    return nullptr;
  }
  // Two idle builders are still expected to give one bubble, so this is no count of free builders.
  static int idleBubbles() {
    return std::ranges::count_if(shownWorkers()->getWorkerArray(),
                                 [](DVWorker* worker) { return worker->getStatueTip()->visible(); });
  }
  // The headquarters is on its way to a level beyond the event; the tower's panel is open.
  void openPanelAsTheEventEnds(int builders) {
    given.event = "a230", given.phase = "on";
    logInToVillage([=](Json::Value& d) {
      d["b"]["basement"]["basement"]["_ab"]["1"]["level"] = 3;
      d["u"]["workers"] = builders;
    });
    Json::Value event = DvGM::shared()->getNewSpeedUp();
    // The headquarters starts at 3, the highest level in the event, and is upgraded to 4; once
    // that is done the event no longer applies.
    event["maxbl"] = 3;
    DvGM::shared()->setNewSpeedUp(event);
    // The stores are filled just to pay for the headquarters, then put back to 4000 so that tests
    // can reckon from a known sum.
    own()->setRa(own()->getMaxRa());
    upgrade(kHeadquarters);
    // A failed ASSERT leaves only this helper, and the test calling it goes on.
    ASSERT_TRUE(building(kHeadquarters)->isBeingBuilt());
    own()->setRa(4000);
    press("tower.t1"), press("action_upgrade");
  }
  void clearObstacle() {  // pays too, which the action bar does in the game
    auto* obstacle = dynamic_cast<DVObstacle*>(building(kObstacle));
    own()->setRa(own()->getRa() - obstacle->getCostRa());
    village()->recycleObstacle(obstacle);
    wait(0.3);
  }
};

}  // namespace

TEST_F(Jobs, ABuilderWalksToAnUpgradeSeesItThroughAndGoesHome) {
  logInToVillage([](Json::Value& d) { d["b"]["house"]["h1"]["_ab"]["4"]["level"] = 2; });
  const BuildingPrice price = priceOf(kHouse, 3);
  // Seven more than the price, so that exactly 7 must remain.
  own()->setRa(price.resources.ra + 7);
  // The line above changes the game's figure alone; the server's account has to hold the same sum
  // before the upgrade is paid.
  editAccount([&](Json::Value& d) { d["u"]["ra"] = own()->getRa(); });
  const int room = own()->getMaxPopulation(), xp = own()->getXp();
  EXPECT_EQ(idleBubbles(), 1);
  upgrade(kHouse);
  EXPECT_EQ(own()->getRa(), 7);
  DVWorker* builder = builderOf(kHouse);
  ASSERT_TRUE(builder);
  EXPECT_EQ(idleBubbles(), 1) << "over the other one";
  wait(10);
  EXPECT_LT(builder->position().distance(building(kHouse)->position()), 130);
  shot("buildings/upgrade");

  // With the 10 seconds already waited this stops about 10 short of half time. The next 20 pass
  // the middle, where the new look appears while the level is still 2.
  skip(price.time / 2 - 20);
  EXPECT_EQ(building(kHouse)->currentLook(), "1-normal");
  skip(20);
  EXPECT_EQ(building(kHouse)->currentLook(), "3-normal");
  EXPECT_EQ(building(kHouse)->getLevel(), 2);
  skip(price.time / 2);
  EXPECT_EQ(building(kHouse)->getLevel(), 3);
  EXPECT_GT(own()->getMaxPopulation(), room);
  EXPECT_EQ(own()->getXp(), xp + price.buildXp());
  wait(10);
  // He has to be back on the very spot he calls home, not just near it.
  EXPECT_EQ(builder->position(), builder->getHomeP());
  EXPECT_EQ(idleBubbles(), 1);
  expectNothingLost({"building.box"});  // the chests' event has begun meanwhile
}

TEST_F(Jobs, JobsGoOnOverALogInAndWhileThePlayerIsAway) {
  logInToVillage();
  upgrade(kTower);
  clearObstacle();
  wait(3);
  expectNothingLost();
  // Tower and obstacle hold one builder each, and the village has two.
  EXPECT_EQ(freeBuilders(), 0);
  EXPECT_TRUE(hasBar(kTower));
  EXPECT_TRUE(hasBar(kObstacle));

  // An hour outlasts both jobs, so they must be settled when the player returns.
  comeBackAfter(3600);
  EXPECT_EQ(building(kTower)->getLevel(), 2);
  EXPECT_EQ(building(kObstacle), nullptr);
  EXPECT_EQ(freeBuilders(), 2);
}

TEST_F(Jobs, AWallRisesAtOnceAndKeepsItsExperience) {
  logInToVillage();
  const int xp = own()->getXp();
  upgrade(kWall);
  // No time is skipped: the short wait inside upgrade() is enough for a wall.
  EXPECT_EQ(building(kWall)->getLevel(), 2);
  EXPECT_EQ(freeBuilders(), 2);
  EXPECT_EQ(own()->getXp(), xp + priceOf(kWall, 2).buildXp());
  expectNothingLost();
}

TEST_F(Jobs, WhatStandsInAnUpgradesWayIsSaidAndCostsNothing) {
  logInToVillage([](Json::Value& d) {
    // Level 5 is already above the headquarters at 4, so the tower is held back by that and not by
    // its price.
    d["b"]["tower"]["t1"]["_ab"]["3"]["level"] = 5;
    d["b"]["defense"]["d1"]["_ab"]["5"]["level"] = 11;
    // With gold at zero as well, the offer to fill up the price can only lead on to the shop.
    d["u"]["ra"] = d["u"]["gold"] = 0;
  });
  upgrade(kWall);  // this wall has no next level
  upgrade(kTower);
  expect("basementLvNotEnough");
  upgrade(kHouse);
  payGold();
  expect("buyGoldInShop");
  // Checked after all three attempts, so none of them may have reached the server.
  EXPECT_TRUE(sent("user.startUpgrade").empty());
  EXPECT_EQ(freeBuilders(), 2);
}

TEST_F(Jobs, GoldFillsUpThePriceAndFinishesTheWork) {
  logInToVillage([](Json::Value& d) { d["u"]["ra"] = 10; });
  upgrade(kHouse);
  payGold();
  EXPECT_EQ(lastSent("user.startUpgrade")["ifFillRes"], true);
  EXPECT_EQ(own()->getRa(), 0);
  // The 10 in store are used up first and gold covers the rest: a price of 200 would mean buying
  // 190.
  EXPECT_EQ(own()->getGold(), 100 - goldForResource(priceOf(kHouse, 2).resources.ra - 10));

  // speedUpBuildByBuilding() is called without a dialog, so the test takes the gold off itself,
  // and does so while the job still has time left to price.
  own()->setGold(own()->getGold() - goldForBuildSpeedUp(building(kHouse)->surplusTime()));
  village()->speedUpBuildByBuilding(building(kHouse));
  EXPECT_EQ(building(kHouse)->getLevel(), 2);
  wait(0.4);
  shot("buildings/finished");
  expectNothingLost();
}

TEST_F(Jobs, TheJobThatEndsFirstMakesWayAndIsFreeOnceItHasEnded) {
  logInToVillage([](Json::Value& d) { d["u"]["ra"] = 9000; });
  upgrade(kTower);
  upgrade(kHouse);
  // Which of the two ends first depends on their build times, so it is read from the jobs instead
  // of being assumed.
  const int first = building(kHouse)->getSt() < building(kTower)->getSt() ? kHouse : kTower;
  // A wall takes no time but still needs a free builder, and both are busy.
  upgrade(kWall);
  expect("comepleteBuidingUseGold");
  // The dialog stays open while the first job runs out, so the button pressed next must no longer
  // cost anything.
  skip(building(first)->surplusTime() + 1);
  payGold();
  EXPECT_EQ(own()->getGold(), 100);
  EXPECT_EQ(building(kWall)->getLevel(), 2);
  expectNothingLost();
}

TEST_F(Jobs, CancellingGivesHalfBack) {
  logInToVillage();
  const int upgradePrice = priceOf(kTower, 2).resources.ra;
  upgrade(kTower);
  answer(SmallDialog::creatUICtrlCancel(building(kTower)));
  EXPECT_EQ(building(kTower)->getStatus(), kStateIdle);
  EXPECT_EQ(building(kTower)->getLevel(), 1);
  EXPECT_FALSE(hasBar(kTower));
  // The halving rounds down: with a price of 101, 4000 becomes 3899 and then 3949.
  const int ra = 4000 - upgradePrice + upgradePrice / 2;
  EXPECT_EQ(own()->getRa(), ra);

  // The job is gone by now; a second cancel must be refused and must not refund again.
  answer(SmallDialog::creatUICtrlCancel(building(kTower)));
  expect("levelUpAlready");
  EXPECT_EQ(own()->getRa(), ra);

  offer("tower", "t1");
  press(kOk);
  // The price can be read only once the tower is placed, since it is looked up through the
  // building.
  const int price = priceOf(kNew, 1).resources.ra;
  // Counted with the new tower in place, so cancelling it must leave one fewer.
  const size_t targets = village()->getFlyTargetBuilding().size();
  answer(SmallDialog::creatUICtrlCancel(building(kNew)));
  EXPECT_EQ(building(kNew), nullptr);
  // Here -1 stands for a cell without a building: the ground is given back along with the tower.
  EXPECT_EQ(Pathing::getBidFromXY(kFree), -1);
  EXPECT_EQ(village()->getFlyTargetBuilding().size(), targets - 1);
  EXPECT_EQ(village()->getBuildingInfoWithCatogoryName("tower.t1")->getC(), 1);
  EXPECT_EQ(own()->getRa(), ra - price + price / 2);
  EXPECT_EQ(freeBuilders(), 2);

  answer(SmallDialog::creatUICtrlRemoveBuilding(building(kWall)));
  EXPECT_TRUE(village()->getBuildingsDic().empty());
  // Selecting still has to work after a building has been removed.
  press("house.h1");
  EXPECT_EQ(lit(), building(kHouse));
  expectNothingLost();
}

TEST_F(Jobs, AQuestionPromisesNoMoreThanComesBack) {
  logInToVillage([](Json::Value& d) { d["u"]["gold"] = 1000; });
  upgrade(kTower);
  for (const bool full : {true, false}) {
    // Full stores leave no room for the refund, and the question must say so; empty ones have
    // room, and the warning must be missing.
    own()->setRa(full ? own()->getMaxRa() : 0);
    // The panel may still be open from the round before, and then the tower needs no press.
    if (!canPress("action_cancel")) press("tower.t1");
    press("action_cancel"), expect("building.cancle");
    EXPECT_EQ(sees("refundNoRoom"), full);
    closeWindow();
  }
  offer("ornament", "d4"), press(kOk);  // for gold
  press("ornament.d4"), press("action_remove");
  expect("removeForNothing");
}

TEST_F(Jobs, AClearedObstacleGivesItsGoldAndItsGround) {
  logInToVillage();
  // Read beforehand, because the obstacle is gone by the time its gold is compared.
  const int award = dynamic_cast<DVObstacle*>(building(kObstacle))->getAwardGold();
  press("obstacle.o1");
  clearObstacle();
  // The tower is offered on the obstacle's own cell. It collides at first and must become free to
  // place when the obstacle goes, without being moved.
  const DVBuilding* waiting = offer("tower", "t1", {17, 17});
  EXPECT_TRUE(waiting->getIsCollision());
  expect("obstackeAward", 12);
  EXPECT_EQ(building(kObstacle), nullptr);
  EXPECT_FALSE(waiting->getIsCollision());
  EXPECT_EQ(own()->getGold(), 100 + award);
  EXPECT_EQ(freeBuilders(), 2);
  expectNothingLost();
}

TEST_F(Jobs, TheOnlyBuilderIsBoughtFreeForAnObstacle) {
  logInToVillage([](Json::Value& d) { d["u"]["workers"] = 1; });
  upgrade(kTower);
  press("obstacle.o1");
  press("action_remove");
  payGold();
  EXPECT_EQ(building(kTower)->getLevel(), 2);
  // Paying does two things: it completes the tower and sends the freed builder to the obstacle
  // that was asked for.
  EXPECT_TRUE(builderOf(kObstacle));
  expectNothingLost();
}

TEST_F(Jobs, GoldBuysNoMoreThanTheStoragesHold) {
  logInToVillage([](Json::Value& d) { d["u"]["ra"] = 10; });
  // The stores hold one less than the price, so no amount of gold could make the upgrade payable.
  own()->setMaxRa(priceOf(kHouse, 2).resources.ra - 1);
  upgrade(kHouse);
  expect("goldTurnLackResource");
  EXPECT_EQ(own()->getGold(), 100);
  EXPECT_TRUE(sent("user.startUpgrade").empty());
}

TEST_F(Jobs, EachRefusalForSmallStoragesPointsAtOne) {
  logInToVillage([](Json::Value& d) { d["u"]["ra"] = 10; });
  own()->setMaxRa(priceOf(kStorage, 5).resources.ra - 1);
  // The second round shows that the arrow comes back after it has been dismissed by selecting the
  // storage.
  for (int refusal = 1; refusal <= 2; ++refusal) {
    upgrade(kStorage);
    EXPECT_TRUE(building(kStorage)->child(kTagGuideArrow)) << refusal;
    press("storage.s1"), press("house.h1"), press("storage.s1");
    EXPECT_FALSE(building(kStorage)->child(kTagGuideArrow));
  }
}

TEST_F(Jobs, ARefusalBeforeThereIsAStorageKeepsNoLaterOneFromPointingAtIt) {
  logInToVillage([](Json::Value& d) { d["b"].removeMember("storage"); });
  const auto refuse = [&] {
    // The limit is one below the price of the house, so the refusal is about the size of the
    // stores and not about what is in them.
    own()->setRa(0), own()->setMaxRa(priceOf(kHouse, 2).resources.ra - 1);
    upgrade(kHouse);
    expect("goldTurnLackResource");
  };
  refuse();
  // Room and metal are given back for a moment, or the storage itself could not be paid for.
  own()->setMaxRa(4000), own()->setRa(4000);
  // Ten seconds beyond the build time make sure the storage stands before the next refusal looks
  // for one.
  offer("storage", "s1"), press(kOk), skip(priceOf(kNew, 1).time + 10);
  refuse();
  EXPECT_TRUE(building(kNew)->child(kTagGuideArrow));
}

TEST_F(Jobs, AClearingStopsOnlyWhenTheServerAgrees) {
  logInToVillage();
  const int price = priceOf(kObstacle, 1).resources.ra;
  clearObstacle();
  // The request to stop gets lost, so the clearing must still be running after the restart, with
  // one builder on it.
  server().spoil("user.stopRecycleObstacle", backend::Trouble::Dropped);
  answer(SmallDialog::creatUICtrlCancel(building(kObstacle)));
  expect("lostConnection");
  press("confirm");  // the game starts anew
  expect("mainui_btn_attack.png", 30);
  EXPECT_EQ(freeBuilders(), 1);
  answer(SmallDialog::creatUICtrlCancel(building(kObstacle)));
  EXPECT_EQ(freeBuilders(), 2);
  // Long enough for the clearing to have ended if it were still running. That the obstacle stands
  // and the gold is still 100 shows that it really stopped.
  skip(20);
  EXPECT_EQ(building(kObstacle)->getStatus(), kStateIdle);
  EXPECT_EQ(own()->getRa(), 4000 - price + price / 2);
  EXPECT_EQ(own()->getGold(), 100);
  expectNothingLost();
}

TEST_F(Jobs, ARuinKeepsItsPlaceIsRepairedAndGoesOnWithItsUpgrade) {
  logInToVillage([](Json::Value& d) {
    Json::Value& house = d["b"]["house"]["h1"]["_ab"]["4"];
    house["life"] = 0;
    house["status"] = kStateRepair;
    house["start"] = now();
    house["st"] = now() + 10;
    // The pair holds the interrupted state and, as a negative number, the seconds it had left: an
    // upgrade with 30 to go.
    house["lastStatus"] = json::parse("[2, -30]");
  });
  // A building with no life left still has to hold its cells.
  EXPECT_EQ(Pathing::getBidFromXY({17, 25}), kHouse);
  wait(3);
  EXPECT_EQ(building(kHouse)->currentLook(), "1-damaged");
  shot("buildings/repair");
  wait(8);
  EXPECT_EQ(building(kHouse)->getStatus(), kStateUpgrade);
  EXPECT_EQ(building(kHouse)->rawLife(), building(kHouse)->getMaxLiftCfg());
  // 3 + 8 seconds have passed and the repair took 10, so about 1 of the upgrade's 30 is used up.
  EXPECT_NEAR(building(kHouse)->surplusTime(), 29, 2);
  EXPECT_EQ(freeBuilders(), 1);
  skip(32);
  EXPECT_EQ(building(kHouse)->getLevel(), 2);
  expectNothingLost();
}

TEST_F(Jobs, FinishingAnInterruptedUpgradeCostsWhatIsLeftOfIt) {
  logInToVillage([](Json::Value& d) {
    Json::Value& house = d["b"]["house"]["h1"]["_ab"]["4"];
    house["level"] = 3;
    house["status"] = kStateRepair;
    house["start"] = now(), house["st"] = now() + 2;
    house["lastStatus"] = json::parse("[2, -400]");
  });
  wait(5);
  // The whole upgrade has to be far longer than the 400 seconds left, or a price for the full time
  // could pass unnoticed.
  ASSERT_GT(priceOf(kHouse, 4).time, 2000);
  press("house.h1"), press("action_complete"), payGold();
  EXPECT_EQ(building(kHouse)->getLevel(), 4);
  // The repair takes 2 of the 5 seconds waited and the upgrade 3, which leaves 400 - 3 = 397; the
  // margin of 1 allows for time spent on the presses.
  EXPECT_NEAR(own()->getGold(), 100 - goldForBuildSpeedUp(397), 1);
  expectNothingLost();
}

TEST_F(Jobs, WhatTakesNoTimeIsDoneAtOnce) {
  given.event = "a230", given.phase = "on";
  logInToVillage();
  Json::Value event = DvGM::shared()->getNewSpeedUp();
  // The second share applies to the time, so zero leaves an upgrade that lasts no time at all.
  event["discount"]["4"][1] = 0;
  DvGM::shared()->setNewSpeedUp(event);
  upgrade(kTower);
  EXPECT_EQ(building(kTower)->getLevel(), 2);
  EXPECT_EQ(freeBuilders(), 2);
}

TEST_F(Jobs, AnInterruptedUpgradeEndsThoughAllBuildersGotOtherWork) {
  logInToVillage([](Json::Value& d) {
    d["u"]["workers"] = 1;
    Json::Value& house = d["b"]["house"]["h1"]["_ab"]["4"];
    house["status"] = kStateRepair;
    house["start"] = now();
    house["st"] = now() + 3;
    house["lastStatus"] = json::parse("[2, -5]");
  });
  // This takes the one builder while the house is under repair, so its upgrade goes on with nobody
  // assigned to it.
  upgrade(kTower);
  // Repair and remaining upgrade take 3 + 5 = 8 seconds, which 11 cover.
  skip(11);
  EXPECT_EQ(building(kHouse)->getLevel(), 2);
  EXPECT_TRUE(builderOf(kTower));
  expectNothingLost();
}

TEST_F(Jobs, ThePictureOfALookThatIsGoneIsLetGo) {
  logInToVillage();
  // A weak pointer does not keep the texture alive, so it turns null once the last owner lets go.
  const WeakPtr<Texture> picture = building(kHouse)->child<Sprite>(kTagLookStill)->frame()->texture.get();
  building(kHouse)->showDestroyed();
  wait(1);
  EXPECT_FALSE(picture);
}

TEST_F(Jobs, GoldBuysWhatADonationLacksOnlyWhileThereIsEnough) {
  logInToVillage([](Json::Value& d) { d["u"]["rb"] = 0, d["u"]["gold"] = 5; });
  for (int offers = 0; offers < 2; ++offers)
    answer(SmallDialog::creatWithLackResInAllianceTech(1000, 2, {}), "button_yellow.png");
  EXPECT_EQ(own()->getRb(), 1000);
  EXPECT_EQ(own()->getRa(), 4000);
  // The first offer takes 3 of the 5 pieces. The 2 left cannot pay for the same again, which is
  // why the other store stops at 1000.
  EXPECT_EQ(own()->getGold(), 2);
}

TEST_F(Jobs, TheEventLowersPriceTimeAndRefundOfUpgradesOnly) {
  given.event = "a230";
  given.phase = "on";
  logInToVillage();
  const Json::Value shares = DvGM::shared()->getNewSpeedUp()["discount"]["4"];
  // A share of 0 or 1 would make the figures below say nothing about the event.
  ASSERT_TRUE(shares[0].asDouble() > 0 && shares[0].asDouble() < 1);
  const BuildingPrice usual = priceOf(kTower, 2);
  // The fraction is cut off, so three quarters of 1001 make 750. The refund below is half of this
  // lowered price, not of the usual one.
  const int price = static_cast<int>(usual.resources.ra * shares[0].asDouble());
  upgrade(kTower);
  EXPECT_EQ(building(kTower)->upgradeTime(), static_cast<int>(usual.time * shares[1].asDouble()));
  answer(SmallDialog::creatUICtrlCancel(building(kTower)));
  EXPECT_EQ(own()->getRa(), 4000 - price + price / 2);
  offer("tower", "t1");
  press(kOk);
  // Putting up a new building takes its usual time, even with the event on.
  EXPECT_EQ(building(kNew)->upgradeTime(), priceOf(kNew, 1).time);
  expectNothingLost();
}

TEST_F(Jobs, AnOpenUpgradePanelAsksForWhatIsPaid) {
  openPanelAsTheEventEnds(2);
  const int usual = priceOf(kTower, 2).resources.ra;
  expect(amountText(usual * 3 / 4));
  // The place is kept because the tap has to land where the button was when the lower price was on
  // show.
  const Point button = placeOf("button_yellow.png");
  village()->speedUpBuildByBuilding(building(kHeadquarters));  // its next level is beyond the event
  tap(button);
  // The one request is that of the headquarters; the tap must have sent none for the tower.
  EXPECT_EQ(sent("user.startUpgrade").size(), 1u) << "the player has not seen this price";
  expect(amountText(usual)), expectNo(amountText(usual * 3 / 4));
  payGold();
  EXPECT_EQ(own()->getRa(), 4000 - usual);
}

TEST_F(Jobs, ABuilderWhoseWorkEndsTheEventIsNotSetToADearerJobUnasked) {
  for (const bool forGold : {true, false}) {
    SCOPED_TRACE(forGold);
    openPanelAsTheEventEnds(1);
    const int usual = priceOf(kTower, 2).resources.ra;
    payGold();
    expect("comepleteBuidingUseGold");
    // In the unpaid round the headquarters finishes by itself while the question is open; either
    // way the event is over when the builder is free.
    if (!forGold) skip(building(kHeadquarters)->surplusTime() + 1);
    payGold();
    // Freeing the builder must stop short of the tower's upgrade, which now costs more; only the
    // next press, with the usual price in sight, pays.
    EXPECT_EQ(own()->getRa(), 4000);
    expect(amountText(usual));
    payGold();
    EXPECT_EQ(own()->getRa(), 4000 - usual);
  }
}

TEST_F(Jobs, InTheEventABuilderIsFreedForWhatTheServerCharges) {
  given.event = "a230", given.phase = "on";
  for (const auto& [left, costs] :
       {std::pair{3000, true}, {30, false}}) {  // seconds; three quarters of 1 is 0
    SCOPED_TRACE(left);
    logInToVillage([](Json::Value& d) { d["u"]["ra"] = 9000, d["u"]["workers"] = 1; });
    upgrade(kTower);
    const int end = now() + left;
    building(kTower)->setSt(end);
    // The game and the server each hold an end for this job, and both must be moved or they would
    // reckon different prices.
    editAccount([&](Json::Value& d) { d["b"]["tower"]["t1"]["_ab"][std::to_string(kTower)]["st"] = end; });
    upgrade(kHouse);
    payGold();
    EXPECT_EQ(own()->getGold() < 100, costs);
    EXPECT_EQ(own()->getGold(), account()["u"]["gold"].asInt());
  }
}

// Meanwhile another officer has ended the job, and perhaps begun the next level.
TEST_F(Jobs, InTheAllianceBaseGoldEndsOnlyTheLevelThatWasShown) {
  const std::string headquarters = "abasement.abasement";
  for (const bool goesOn : {false, true}) {
    SCOPED_TRACE(goesOn);
    // Dropping the base lets each round start from a fresh one instead of the levels reached in
    // the round before.
    server().withAlliance(57, [](Json::Value& alliance) { alliance.removeMember("base"); });
    editAccount([](Json::Value& d) { d["alliance"]["ctv"] = 500; });
    logIn();
    DvGM::shared()->setIsAlliance(true);
    goTo(0, false);
    const int bid = village()->getBuildArrayByCategory("abasement").at(0)->getBid();
    const int level = building(bid)->getLevel(), before = gold();
    shownAccount()->setAllianceCsv(1000000);
    upgrade(bid);
    // Only the server's record changes here, after the game has shown the upgrade, so the game
    // still believes in the old job.
    server().withAlliance(57, [&](Json::Value& alliance) {
      Json::Value& record = alliance["base"]["abasement"]["abasement"]["_ab"][std::to_string(bid)];
      record["level"] = level + 1, record["status"] = goesOn ? 2 : 0,
      record["st"] = goesOn ? now() + 500000 : 0;
    });
    const auto finish = [&] {
      if (!canPress("action_complete")) press(headquarters);
      press("action_complete"), payGold();
    };
    // The level on show is out of date, so this must cost nothing and send nothing, and must bring
    // the building up to the server's state.
    finish();
    expect("AllianceSkillErrorTip1");
    EXPECT_EQ(gold(), before);
    EXPECT_TRUE(sent("alliance.speedAllianceUpgrade").empty());
    EXPECT_EQ(building(bid)->getLevel(), level + 1);
    EXPECT_EQ(building(bid)->isBeingBuilt(), goesOn);
    // Without a further level under way there is nothing left to finish.
    if (!goesOn) continue;
    // Now the running level is the one on show, so the same presses go through and gold is taken.
    finish();
    EXPECT_EQ(building(bid)->getLevel(), level + 2);
    EXPECT_EQ(gold(), account()["u"]["gold"].asInt());
  }
}

TEST_F(Jobs, InTheAllianceBaseOneLevelFollowsTheOther) {
  editAccount([](Json::Value& d) { d["alliance"]["ctv"] = 500; });
  logIn();
  DvGM::shared()->setIsAlliance(true);
  goTo(0, false);
  const int bid = village()->getBuildArrayByCategory("abasement").at(0)->getBid();
  const int level = building(bid)->getLevel();
  shownAccount()->setAllianceCsv(10000000);
  upgrade(bid);
  press("abasement.abasement"), press("action_complete"), payGold();
  upgrade(bid);
  // The first level was ended with gold and this one runs out by itself; after either, the next
  // must start without a complaint about an outdated state.
  skip(building(bid)->surplusTime() + 2);
  upgrade(bid);
  expectNo("AllianceSkillErrorTip1");
  EXPECT_EQ(building(bid)->getLevel(), level + 2);
  EXPECT_TRUE(building(bid)->isBeingBuilt());
}

TEST_F(Jobs, TheAllianceBaseHasOneBuilderAndPaysWithItsContribution) {
  logIn();
  const int xp = own()->getXp(), ra = own()->getRa();
  DvGM::shared()->setIsAlliance(true);
  goTo(0, false);
  ASSERT_EQ(shownWorkers()->getWorkerArray().size(), 1u);
  for (const char* kind : {"abattlebase", "acreditbase", "aherobase", "ahouse", "amissilebase", "aproducer"})
    EXPECT_TRUE(village()->getBuildArrayByCategory(kind).at(0)->child(kTagLookStill)) << kind;
  const int bid = village()->getBuildArrayByCategory("abasement").at(0)->getBid();
  const int level = building(bid)->getLevel(), price = priceOf(bid, level + 1).csv;
  // One short of the price, to be refused; the next attempt has 5 more than it, and exactly these
  // must remain.
  shownAccount()->setAllianceCsv(price - 1);
  upgrade(bid);
  expect("AllianceSkillCsvNotEnough");

  shownAccount()->setAllianceCsv(price + 5);
  upgrade(bid);
  EXPECT_EQ(shownAccount()->getAllianceCsv(), 5);
  EXPECT_EQ(lastSent("alliance.upgradeAllianceBuild")["bid"], bid);
  village()->speedUpBuildByBuilding(building(bid));
  wait(0.3);
  EXPECT_EQ(sent("alliance.speedAllianceUpgrade").size(), 1u);
  EXPECT_EQ(village()->getABasementLevel(), level + 1);
  // Work on the alliance's base must leave the player's own experience and metal as they were.
  EXPECT_EQ(own()->getXp(), xp);
  EXPECT_EQ(own()->getRa(), ra);

  // The last minutes are free with a VIP level, here as at home.
  const int gold = account()["u"]["gold"].asInt(), free = VipInfo::getVipAddNumberValue(kVipSpeedBuild);
  shownAccount()->setAllianceCsv(1000000);
  upgrade(bid);
  // Leaves 60 seconds less than the free span: with 300 free, 240 are still to go, so finishing
  // must cost no gold.
  skip(building(bid)->surplusTime() - free + 60);
  village()->speedUpBuildByBuilding(building(bid));
  wait(0.3);
  EXPECT_EQ(village()->getABasementLevel(), level + 2);
  EXPECT_EQ(account()["u"]["gold"], gold);
}
