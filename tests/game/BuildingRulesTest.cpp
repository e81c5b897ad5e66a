// Prices, clocks and frames of buildings, without a base.
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVAnimSprite.h"
#include "Classes/buildings/JobClock.h"
#include "Classes/core/GoldPrices.h"
#include "engine/base/Text.h"
#include "engine/draw/Pictures.h"
#include "tests/game/CoreStage.h"

namespace {

// Checks the arithmetic and display rules of buildings: gold prices, refunds, job clocks, life
// during repair, and the order of animation frames. Prices and clocks are tested as plain values;
// the life tests use the house from makeHouse(), whose two levels differ in life and in whether
// they have a repair time.
class BuildingRules : public CoreStage {};

DVBuilding* makeHouse() {
  DVBuilding* house = DVBuilding::create(kStateIdle, "house", "h1", 1);
  house->setBuildConfig(json::parse(R"({"1": {"_data": {"life": 50000}, "repairTime": 100000},
                                        "2": {"_data": {"life": 60000}}})"));
  house->setLevel(1);
  return house;
}

}  // namespace

TEST_F(BuildingRules, GoldForTimeAndResources) {
  // A part of a gold piece is rounded up: one second more than an hour costs 20 instead of 19.
  for (auto [seconds, gold] : {std::pair{0, 1}, {60, 1}, {600, 5}, {3600, 19}, {3601, 20}, {86400, 299}})
    EXPECT_EQ(goldForTime(seconds), gold) << seconds;
  for (auto [amount, gold] : {std::pair{0, 0}, {-5, 1}, {400, 1}, {1000, 3}, {5000, 9}, {100000, 77}})
    EXPECT_EQ(goldForResource(amount), gold) << amount;
}

TEST_F(BuildingRules, ExperienceAndRefund) {
  EXPECT_EQ((BuildingPrice{.resources = {30, 5, 3}, .time = 8}.buildXp()), 3 + 15);

  NetAccount* account = ownBase()->getAccount();
  for (Resource resource : kResources) setCapacity(account, resource, 10000);
  // Half of 1001 is rounded down to 500. The expected total of the second resource leaves no room
  // for half of the 300 here; its 2500 are 10000 times the share 0.5, halved.
  BuildingPrice{.resources = {1001, 300, 0}}.refundHalf(account);
  BuildingPrice{.resources = {0, 10000, 0}}.withShare(0.5).refundHalf(account);
  BuildingPrice{}.refundHalf(account);
  EXPECT_EQ((Resources{account->getRa(), account->getRb(), account->getRc()}), (Resources{500, 2500, 0}));
}

TEST_F(BuildingRules, AnInterruptedJobGoesOnWithWhatWasLeft) {
  EXPECT_EQ(JobClock::at(1010, 1000, 1100).left(), 90);
  // A negative last argument is the time that was left at the interruption: 30 seconds less the 10
  // since the start leave 20, so 80 of 100 are done.
  EXPECT_EQ(JobClock::at(1010, 1000, 1100, -30).left(), 20);
  EXPECT_FLOAT_EQ(JobClock::at(1010, 1000, 1100, -30).percent(), 80);
  EXPECT_TRUE(JobClock::at(1000, 1000, 1000).done());
  // The difference of these two does not fit an int.
  EXPECT_TRUE(JobClock::at(1000, INT_MAX, INT_MIN).done());
}

TEST_F(BuildingRules, TheLookFollowsTheLife) {
  DVBuilding* house = makeHouse();
  // Exactly half of 50000 still looks normal; one point less is damaged.
  for (auto [life, look] : {std::pair{25000, "1-normal"}, {24999, "1-damaged"}, {0, "1-destroyed"}}) {
    house->setLife(life);
    house->uiStatusByLife();
    EXPECT_EQ(house->currentLook(), look);
  }
}

TEST_F(BuildingRules, RepairsWithLargeNumbersAndWithoutATime) {
  DVBuilding* house = makeHouse();
  house->setStart(kNow - 50000);
  house->setSt(kNow + 50000);
  house->setStatus(kStateRepair);
  // Half the repair time has passed, so half the life is back. The product 50000 * 50000 is 2.5
  // billion, too large for an int.
  EXPECT_EQ(house->rawLife(), 25000);
  // Level 2 has no repair time to divide by.
  house->setLevel(2);
  EXPECT_EQ(house->rawLife(), 25000);
  house->repairSchedule();
  EXPECT_EQ(house->rawLife(), 60000);
}

TEST_F(BuildingRules, FramesRunEitherWayRoundTheEndsAndSkipWhatIsMissing) {
  makeHouse();
  DVAnimSprite* sprite = DVAnimSprite::create("house_h1_anim_%d.png", 4, 0.1f, false);
  const auto frames = [](std::initializer_list<int> numbers) {
    std::vector<RefPtr<Frame>> list;
    for (int n : numbers) list.emplace_back(Pictures::shared().frame(formatText("house_h1_anim_%d.png", n)));
    return list;
  };
  EXPECT_EQ(sprite->animArrayWithIndex(3, 1), frames({2, 1}));
  // The start is left out and the end included. Numbers wrap round four frames, so 5 is frame 1;
  // below, 0 is frame 4 and -1 is frame 3.
  EXPECT_EQ(sprite->animArrayWithIndex(3, 5), frames({4, 1}));
  EXPECT_EQ(sprite->animArrayWithIndex(2, -1), frames({1, 4, 3}));
  sprite->setFrameCount(9);
  EXPECT_EQ(sprite->animArrayWithIndex(7, 9), frames({8}));
  // Asking for a missing frame falls back to the first.
  sprite->showFrameAtIndex(9);
  EXPECT_EQ(sprite->frame(), frames({1})[0]);
}
