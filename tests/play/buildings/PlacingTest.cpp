// A new building from the offer on the map to its first day of work.
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/GoldPrices.h"
#include "tests/play/buildings/BuildingPlay.h"

using Placing = BuildingPlay;

// One storage goes the whole way: refused where it collides, dragged to free ground, paid for,
// built and put to use. After the main stages expectNothingLost() checks that the state holds.
TEST_F(Placing, ABuildingIsDraggedPaidBuiltAndKept) {
  logInToVillage();
  DVBuilding* storage = offer("storage", "s1", {21, 26});
  EXPECT_TRUE(storage->getIsCollision());
  shot("buildings/placing-collides");
  press(kOk);
  expect("buildCollide");
  EXPECT_TRUE(sent("user.startBuild").empty());

  drag(inWindow({21, 26}), inWindow(kFree));
  EXPECT_EQ(storage->getUnitPosition(), kFree);
  shot("buildings/placing");
  // Both values are taken before the payment, so that the later checks can tell what the building
  // itself added and when.
  const int capacity = own()->getMaxRa(), xp = own()->getXp();
  press(kOk);
  // The offered object becomes the building; no second one is made in its place. The lines below
  // rely on kNew being there, so the test stops here if it is not.
  ASSERT_EQ(building(kNew), storage);
  const BuildingPrice price = priceOf(kNew, 1);
  EXPECT_EQ(own()->getRa(), 4000 - price.resources.ra);
  EXPECT_EQ(Pathing::getBidFromXY(kFree), kNew);
  EXPECT_EQ(freeBuilders(), 1);
  EXPECT_EQ(own()->getMaxRa(), capacity) << "it holds nothing before it stands";
  wait(8);
  shot("buildings/construction");
  expectNothingLost();

  EXPECT_EQ(freeBuilders(), 1);
  EXPECT_TRUE(hasBar(kNew));
  // Eight seconds have already been waited, so skipping the full building time surely passes the
  // end.
  skip(price.time);
  EXPECT_EQ(building(kNew)->getStatus(), kStateIdle);
  EXPECT_FALSE(hasBar(kNew));
  EXPECT_EQ(freeBuilders(), 2);
  EXPECT_GT(own()->getMaxRa(), capacity);
  EXPECT_EQ(own()->getXp(), xp + price.buildXp());
  expectNothingLost();
}

// Confirming a wall lays it and offers the next one beside it. Three presses fill (19,21), (20,21)
// and (21,21), and the fourth wall is waiting at (22,21). Dragged to (21,22), it turns the row, so
// the one after it lands on (21,23). Cancelling removes just the wall still on offer.
TEST_F(Placing, WallsFollowEachOtherInARow) {
  logInToVillage();
  offer("defense", "d1", {19, 21});
  press(kOk);
  press(kOk);
  const Point underTheFinger = placeOf(kOk);
  press(kOk);
  // The button keeps its place in the window although the wall has moved on by a cell, so the same
  // spot can be tapped again.
  EXPECT_LT(placeOf(kOk).distance(underTheFinger), 1) << "the map follows the row";

  drag(inWindow({22, 21}), inWindow({21, 22}));  // the row turns a corner
  press(kOk);
  press(kOk);
  shot("buildings/row");
  press(kCancel);
  EXPECT_EQ(village()->buildingBeingPlaced(), nullptr);

  int bid = kNew;
  for (Point cell : {Point{19, 21}, {20, 21}, {21, 21}, {21, 22}, {21, 23}}) {
    ASSERT_TRUE(village()->getBuildingsDic().contains(bid));
    EXPECT_EQ(building(bid)->getStatus(), kStateIdle);
    // The number goes up here, as the last use in the round, so the lines above still mean the
    // same wall.
    EXPECT_EQ(Pathing::getBidFromXY(cell), bid++);
  }
  // Walls stand at once and keep no builder.
  EXPECT_EQ(freeBuilders(), 2);
  expectNothingLost();
}

TEST_F(Placing, ARowOfWallsGrowsAsFastAsTheTapsCome) {
  logInToVillage();
  offer("defense", "d1", {10, 21});
  // The place is read once and tapped five times, a tenth of a second apart. A tap that was
  // swallowed while the next wall was being offered would show as a missing request.
  const Point ok = placeOf(kOk);
  for (int taps = 0; taps < 5; ++taps) tap(ok), wait(0.1);
  EXPECT_EQ(sent("user.startBuild").size(), 5u);
}

TEST_F(Placing, WhatIsCancelledReplacedOrTooManyLeavesNoTrace) {
  // One bastion already stands, so the one offered below is one too many.
  logInToVillage([](Json::Value& d) { d["b"]["bastion"]["b1"]["_ab"]["7"] = record({14, 20}); });
  const size_t nodes = map()->children().size();
  offer("tower", "t1");
  // This offer replaces the tower without a cancel. The tower's nodes must go with it, which the
  // count at the end would reveal.
  offer("house", "h1");
  press(kCancel);
  // There is no such kind, so no offer is made.
  EXPECT_EQ(offer("castle", "c1"), nullptr);
  offer("missilebase", "m1");  // allowed only from the next headquarters on
  press(kOk);
  expect("tip2");
  offer("bastion", "b1");  // no headquarters allows a second one
  press(kOk);
  expect("allBuilt");

  // Counted after two offers that were refused and two that were replaced or cancelled: whatever
  // one of them left on the map would show here.
  EXPECT_EQ(map()->children().size(), nodes);
  EXPECT_EQ(lit(), nullptr);
  EXPECT_TRUE(sent("user.startBuild").empty());
  EXPECT_EQ(own()->getRa(), 4000);
  press("house.h1");
  EXPECT_EQ(lit(), building(kHouse)) << "the base answers to taps again";
}

TEST_F(Placing, GoldMakesUpForWhatIsMissing) {
  logInToVillage([](Json::Value& d) { d["u"]["ra"] = 1000; });
  DVBuilding* tower = offer("tower", "t3");
  press(kOk);
  expect("goldTurnResource");
  payGold();
  ASSERT_EQ(building(kNew), tower);
  // With 1000 in store, gold pays for the price less 1000. The 1000 are spent too, so the first
  // resource ends at 0 and the second is untouched.
  EXPECT_EQ(own()->getGold(), 100 - goldForResource(priceOf(kNew, 1).resources.ra - 1000));
  EXPECT_EQ(own()->getRa(), 0);
  EXPECT_EQ(own()->getRb(), 4000);
  EXPECT_EQ(village()->getFlyTargetBuilding().back(), tower);
  expectNothingLost();
}

// Gold is no way out when the storages could not hold the price at all. The offer is withdrawn, no
// gold is taken, and an arrow points to the storage as the thing to improve.
TEST_F(Placing, GoldCannotMakeUpForStoragesThatAreTooSmall) {
  logInToVillage([](Json::Value& d) { d["b"]["storage"]["s1"]["_ab"]["2"]["level"] = 1; });
  offer("tower", "t4");
  press(kOk);
  expect("goldTurnLackResource");
  EXPECT_TRUE(building(kStorage)->child(kTagGuideArrow));
  EXPECT_EQ(village()->buildingBeingPlaced(), nullptr);
  EXPECT_EQ(own()->getGold(), 100);
}

TEST_F(Placing, WithAllBuildersBusyOnlyAMineIsLaidForFree) {
  logInToVillage();
  // The two upgrades take both of the village's builders.
  upgrade(kTower);
  upgrade(kHouse);
  offer("landmine", "l1", {19, 19});
  press(kOk);
  EXPECT_EQ(building(kNew)->getStatus(), kStateIdle);

  offer("producer", "ra");
  press(kOk);
  expect("comepleteBuidingUseGold");
  shot("buildings/no-builder");
  payGold();
  // The mine took kNew, so the producer is the number after it.
  EXPECT_EQ(building(kNew + 1)->getStatus(), kStateConstruction);
  // Both began at level 1, a sum of 2. Finishing one of the upgrades makes it 3, whichever of the
  // two was chosen.
  EXPECT_EQ(building(kTower)->getLevel() + building(kHouse)->getLevel(), 3);
  EXPECT_LT(own()->getGold(), 100);
  expectNothingLost();
}

TEST_F(Placing, AnOrnamentIsFinishedWhateverItsBuilderDoesNext) {
  logInToVillage();
  const int gold = BuildingPrice::of(offer("ornament", "d4")->levelEntry(1)).gold;
  ASSERT_GT(gold, 0);
  // The price is known only once the ornament is on offer, after the login. The gold is therefore
  // added in the game and in the account, so that the two agree.
  own()->setGold(100 + gold);
  editAccount([&](Json::Value& d) { d["u"]["gold"] = 100 + gold; });
  village()->ok();
  EXPECT_EQ(freeBuilders(), 2);
  // The worker is sent on to the wall and then to the tower while the ornament is still new. Its
  // completion must not depend on him staying there.
  shownWorkers()->upLevel(building(kWall));
  shownWorkers()->upLevel(building(kTower));
  wait(2);
  EXPECT_EQ(building(kNew)->getStatus(), kStateIdle);
  EXPECT_EQ(building(kTower)->getStatus(), kStateUpgrade);
  // The ornament's price has been taken exactly once.
  EXPECT_EQ(own()->getGold(), 100);
  expectNothingLost();
}

TEST_F(Placing, OrnamentsAreSeenAlsoWhereTheStillPictureIsHidden) {
  const char* const names[] = {"d13", "d14", "d15", "d16", "d17"};
  logInToVillage([&](Json::Value& d) {
    for (int bid = kNew; const char* name : names) {
      d["b"]["ornament"][name]["_ab"][std::to_string(bid)] =
          record({21, 3.0f * static_cast<float>(bid) - 10});
      // Each ornament gets its own number, and with it a place three cells after the one before.
      ++bid;
    }
  });
  shot("buildings/ornaments");
  for (int bid = kNew; const char* name : names) {
    const DVBuilding* ornament = building(bid++);
    const Node* moving = ornament->child(kTagLookAnimation);
    // An ornament with an animation may hide its still picture, so the animation is what has to be
    // visible. Without one, the still picture has to be.
    EXPECT_TRUE((moving ? moving : ornament->child(kTagLookStill))->visible()) << name;
  }
}

TEST_F(Placing, AProducerMakesNothingBeforeItStands) {
  logInToVillage();
  const auto* mine = dynamic_cast<DVProducer*>(offer("producer", "ra"));
  // Ten minutes pass while the producer is merely on offer, and none of them may count as
  // production.
  skip(600);
  EXPECT_EQ(mine->producerResAmount(), 0);
  press(kOk);
  skip(priceOf(kNew, 1).time + 600);
  EXPECT_GT(mine->producerResAmount(), 0);
  expectNothingLost();
}

// The prize belongs to the building on offer when it was set. Cancelling the tower gives up prize
// 7, so the wall laid afterwards claims nothing. Prize 8 goes to the first wall of its row, and
// the second wall does not claim it again.
TEST_F(Placing, APrizeIsClaimedOnceAndOnlyForTheBuildingThatWasOffered) {
  logInToVillage();
  village()->setTId(7);
  offer("tower", "t1");
  press(kCancel);
  offer("defense", "d1", {19, 19});
  press(kOk);
  press(kCancel);
  EXPECT_TRUE(sent("active.getA104Build").empty());

  village()->setTId(8);
  offer("defense", "d1");
  press(kOk);
  press(kOk);
  ASSERT_EQ(sent("active.getA104Build").size(), 1u);
  EXPECT_EQ(lastSent("active.getA104Build")["tid"], 8);
  // The earlier wall holds kNew, so the first wall of this row is kNew + 1.
  EXPECT_EQ(lastSent("active.getA104Build")["bid"], kNew + 1);
}
