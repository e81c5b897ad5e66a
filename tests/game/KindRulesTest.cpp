// The rules behind producers, queues and unlocks, without a base.
#include "Classes/buildings/kinds/ProduceQueue.h"
#include "Classes/buildings/kinds/Production.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "tests/game/CoreStage.h"

namespace {

using KindRules = CoreStage;

TEST_F(KindRules, AProducerHoldsWhatItMadeUpToItsCap) {
  // A positive origin is the second production began: 101 seconds at 0.5 make 50.5, cut to 50. A
  // negative one is an amount already held, so -70 means 70. An origin in the future gives 0, and
  // the extreme last case must end at the cap instead of overflowing.
  const struct {
    Output output;
    int held;
  } cases[] = {{{kNow - 101, 0.5f, 1000}, 50}, {{kNow - 9999, 0.5f, 1000}, 1000},
               {{-70, 0.5f, 1000}, 70},        {{0, 0.5f, 1000}, 0},
               {{kNow + 50, 0.5f, 1000}, 0},   {{INT_MIN, 1e30f, 1000}, 1000}};
  for (const auto& [output, held] : cases) EXPECT_EQ(output.amount(kNow), held) << output.origin;
  const Output mine{0, 0.5f, 1000};
  EXPECT_FALSE(mine.worthCollecting(14));
  EXPECT_TRUE(mine.worthCollecting(15));
  // Works backwards from an amount to an origin: 70 at 0.5 a second takes 140 seconds.
  EXPECT_EQ(mine.originHolding(70, kNow), kNow - 140);
  EXPECT_EQ(Output().originHolding(70, kNow), kNow) << "without a rate";
}

TEST_F(KindRules, ACollectionEndsAtTheLimitAndMakesNothingUp) {
  // In the first case 100 plus a bonus of 50 doubled by the buff gives 200. With 880 in stock the
  // whole 100 still fits and only the bonus is cut, so no remainder stays behind; at 960 just 40
  // fit and 60 remain.
  const struct {
    int stock = 0, amount = 100, bonus = 0;
    float buff = 1;
    Collection expected;
  } cases[] = {
      {.bonus = 50, .buff = 2, .expected = {.result = kCollectedAll, .stock = 300, .collected = 200}},
      {.stock = 960,
       .expected = {.result = kCollectedToLimit, .stock = 1000, .collected = 40, .remainder = 60}},
      {.stock = 880, .bonus = 50, .expected = {.result = kCollectedToLimit, .stock = 1000, .collected = 120}},
      {.stock = 1000, .expected = {.result = kCollectedNothing, .stock = 1000}},
  };
  const auto parts = [](const Collection& c) {
    return std::tuple(c.result, c.stock, c.collected, c.remainder);
  };
  for (const auto& c : cases)
    EXPECT_EQ(parts(collectInto(c.stock, 1000, c.amount, c.bonus, c.buff)), parts(c.expected));
}

// Writes the queue as text, name and count for a taken slot and a dash for a free one, so that one
// comparison covers order, counts and gaps.
std::string slotsOf(const OrderQueue& queue) {
  std::string text;
  for (const ProduceQueue* slot : queue.slots())
    text += slot->getIsLeisure() ? "-" : slot->getName() + std::to_string(slot->getOrderCount());
  return text;
}

TEST_F(KindRules, FourKindsWaitAndEmptySlotsGoToTheEnd) {
  OrderQueue queue;
  // The second "a" joins the first, so five orders fill four slots. A fifth kind is then refused,
  // while one more of a waiting kind is accepted.
  for (const char* kind : {"a", "b", "a", "c", "d"}) EXPECT_TRUE(queue.add(kind));
  EXPECT_FALSE(queue.add("e"));
  EXPECT_TRUE(queue.add("d"));
  EXPECT_EQ(slotsOf(queue), "a2b1c1d2");
  EXPECT_EQ(queue.take(1), "b");
  // After the first take, slot 3 is the empty one; -1 and 4 lie outside the queue. None of these
  // calls may change it.
  for (int nowhere : {-1, 3, 4}) EXPECT_EQ(queue.take(nowhere), "");
  EXPECT_EQ(slotsOf(queue), "a2c1d2-");
}

TEST_F(KindRules, AQueueFromTheServerLosesOnlyItsBadEntries) {
  // The first entry is the one in production, which fromJson returns instead of queueing. If its
  // count is 0, the valid entry behind it is not queued either. In the third case "c" is the fifth
  // entry and gets in, "d" is the sixth and does not.
  const struct {
    const char *entries, *inProduction, *slots;
  } cases[] = {
      {R"([{"_n": "m.a", "_c": 1}, {"_n": "m.b", "_c": "3"}, {"_n": false}, {"_n": "m.c", "_c": 1}])", "a",
       "b3---"},
      {R"([{"_n": "m.a", "_c": 0}, {"_n": "m.b", "_c": 3}])", "", "----"},
      {R"([{"_n": "m.a", "_c": 1}, {"_n": "x", "_c": 3}, 7, {"_n": "m.b", "_c": -1}, {"_n": "m.c", "_c": 2},
          {"_n": "m.d", "_c": 2}])",
       "a", "c2---"},
      {R"("nonsense")", "", "----"},
  };
  for (const auto& c : cases) {
    OrderQueue queue;
    EXPECT_EQ(queue.fromJson("m.", json::parse(c.entries)), c.inProduction);
    EXPECT_EQ(slotsOf(queue), c.slots);
  }
}

const char* const kLevels = R"({
    "1": {"unlock": {"producer.ra": 1, "tower.t1": 2, "house.h1": 2}},
    "2": {"unlock": {"producer.ra": 2, "producer.rb": 3, "tower.t1": 2, "house.h1": 1, "defense.d1": 20, "x.y": 1}},
    "3": {"unlock": {"tower.t1": 3}}})";

TEST_F(KindRules, AFullKindNamesTheLevelThatAllowsMore) {
  // Level 2 allows no more t1 towers than level 1, so the answer has to come from level 3, the
  // first to allow a third.
  EXPECT_EQ(fullBuildingCode(json::parse(kLevels), 1, "tower.t1", 2), 53);
  EXPECT_EQ(fullBuildingCode(json::parse(kLevels), 3, "tower.t1", 3), kNoMoreCode);
}

TEST_F(KindRules, TheShopMarksWhatALevelBringsUntilItIsSeen) {
  const Json::Value levels = json::parse(kLevels);
  // Level 2 adds one ra and three rb, 4 for group 1, and 20 d1 for group 5. The t1 count stays, h1
  // falls and x.y has no group, so none of them counts.
  EXPECT_EQ(shopBadges(levels, 2, true, {}), json::parse(R"({"total": 24, "1": {"total": 4, "producer": 3},
      "3": {"total": 0}, "5": {"total": 20, "defense": 20}, "7": {"total": 0}})"));
  EXPECT_EQ(shopBadges(levels, 2, false, {})["total"], 0);
  // Only groups marked true in the record still count, here the 4 of group 1.
  EXPECT_EQ(shopBadges(levels, 2, false, json::parse(R"({"1": true, "5": false})"))["total"], 4);
}

}  // namespace
