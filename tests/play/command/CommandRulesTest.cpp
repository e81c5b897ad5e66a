// What the battle HUD works out.
#include <gtest/gtest.h>

#include <climits>

#include "Classes/battle/BattlePoints.h"
#include "Classes/ui/common/UnitKeys.h"

// A row names only the fields it sets, so an omitted expectation means zero points: 1000 against
// 750 with result 1.5 gives neither side anything. The other rows vary around the even fight,
// where 1000 against 1000 gives 24 and -10; against 1250 the same result gives 72 and -30. The
// last row takes the widest gap two ints can have, whose difference does not fit an int, and still
// expects -30 and 0.
TEST(CommandRules, WarPointsFollowResultGapAndStanding) {
  const struct {
    int own, other, headquarters = 9;
    float result = 0;
    int attacker = 0, defender = 0;
  } kCases[] = {
      {.own = 1000, .other = 1000, .result = 1.5f, .attacker = 24, .defender = -10},
      {.own = 1000, .other = 750, .result = 1.5f},
      {.own = 1000, .other = 1250, .result = 1.5f, .attacker = 72, .defender = -30},
      {.own = 1000, .other = 900, .result = 1.5f, .attacker = 8, .defender = -4},
      {.own = 1000, .other = 1100, .result = 1.5f, .attacker = 40, .defender = -17},
      {.own = 1000, .other = 1000, .result = 0.5f},
      {.own = 750, .other = 750, .attacker = -5, .defender = 10},
      {.own = 3000, .other = 3000, .result = 0.49f, .attacker = -1, .defender = 1},
      {.own = 3000, .other = 3000, .result = 1.5f, .attacker = 12, .defender = -15},
      {.own = 3000, .other = 2800, .attacker = -30, .defender = 15},
      {.own = 1000, .other = 1200},
      {.own = 20, .other = 20, .attacker = -1, .defender = 10},
      {.own = 0, .other = 0, .defender = 10},
      {.own = 740, .other = 740, .headquarters = 3, .result = 1.5f, .attacker = 10, .defender = -8},
      {.own = 760, .other = 760, .headquarters = 3, .result = 1.5f, .defender = -8},
      {.own = INT_MAX, .other = INT_MIN, .attacker = -30},
  };
  for (const auto& [own, other, headquarters, result, attacker, defender] : kCases) {
    SCOPED_TRACE(testing::Message() << own << " against " << other << ", result " << result);
    EXPECT_EQ(attackerWarPoints({own, other, headquarters, 1.6f}, result), attacker);
    EXPECT_EQ(defenderWarPoints({own, other, headquarters, 1.6f}, result), defender);
  }
}

// The loser gives up no more than he has: at 5 points a defeat costs 5, while at 500 it costs 10.
// Results next to the middle, 0.51 and 0.49, still move the score by one.
TEST(CommandRules, ContestPointsAreAtLeastOneAndNeverLeadBelowZero) {
  const struct {
    int own, other;
    float result;
    int points;
  } kCases[] = {{500, 500, 1.5f, 15},  {500, 500, 0, -10},   {5, 5, 0, -5},         {500, 500, 0.51f, 1},
                {500, 500, 0.49f, -1}, {1500, 500, 1.5f, 0}, {500, 1500, 1.5f, 45}, {1000, 500, 0, -16}};
  for (const auto& [own, other, result, points] : kCases)
    EXPECT_EQ(contestPoints(own, other, result), points)
        << own << " against " << other << ", result " << result;
}

// Besides the empty kind, those with a slash or a dot give an empty path, so a kind cannot lead
// out of the icon folder.
TEST(CommandRules, AKindFromOutsideNamesNoOtherFile) {
  EXPECT_EQ(unitIconPath("h14"), "UI/soilders/h104_s.png");
  for (const char* kind : {"", "../c1", "c1.png", "c/1"}) EXPECT_EQ(unitIconPath(kind), "") << kind;
}
