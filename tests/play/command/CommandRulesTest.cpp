// What the battle HUD works out.
#include <gtest/gtest.h>

#include <climits>

#include "Classes/ui/battle/BattlePoints.h"
#include "Classes/ui/battle/LootOnOffer.h"
#include "Classes/ui/common/UnitKeys.h"

TEST(CommandRules, WarPointsFollowResultGapAndStanding) {
  const struct {
    int own, other, headquarters;
    float result;
    int attacker, defender;
  } kCases[] = {{1000, 1000, 9, 1.5f, 24, -10},
                {1000, 750, 9, 1.5f, 0, 0},
                {1000, 1250, 9, 1.5f, 72, -30},
                {1000, 900, 9, 1.5f, 8, -4},
                {1000, 1100, 9, 1.5f, 40, -17},
                {1000, 1000, 9, 0.5f, 0, 0},
                {750, 750, 9, 0, -5, 10},
                {3000, 3000, 9, 0.49f, -1, 1},
                {3000, 3000, 9, 1.5f, 12, -15},
                {3000, 2800, 9, 0, -30, 15},
                {1000, 1200, 9, 0, 0, 0},
                {20, 20, 9, 0, -1, 10},
                {0, 0, 9, 0, 0, 10},
                {740, 740, 3, 1.5f, 10, -8},
                {760, 760, 3, 1.5f, 0, -8},
                {INT_MAX, INT_MIN, 9, 0, -30, 0}};
  for (const auto& [own, other, headquarters, result, attacker, defender] : kCases) {
    SCOPED_TRACE(testing::Message() << own << " against " << other << ", result " << result);
    EXPECT_EQ(attackerWarPoints({own, other, headquarters, 1.6f}, result), attacker);
    EXPECT_EQ(defenderWarPoints({own, other, headquarters, 1.6f}, result), defender);
  }
}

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

TEST(CommandRules, APlayerLosesAShareOfHisStockAndAStageAllOfIt) {
  const Resources stock{12000, 1000, 400};
  EXPECT_EQ(lootInStock(stock, 1, BattleMode::Player), (Resources{4000, 1000, 20}));
  EXPECT_EQ(lootInStock(stock, 0.5f, BattleMode::Player), (Resources{2000, 500, 10}));
  EXPECT_EQ(lootInStock(stock, 2, BattleMode::Player), (Resources{6000, 1000, 40}));
  EXPECT_EQ(lootInStock(stock, 0.5f, BattleMode::Stage), (Resources{12000, 1000, 0}));
  EXPECT_EQ(lootInStock(stock, 0.5f, BattleMode::AllianceWar), stock);
}

TEST(CommandRules, AKindFromOutsideNamesNoOtherFile) {
  EXPECT_EQ(unitIconPath("h14"), "UI/soilders/h104_s.png");
  for (const char* kind : {"", "../c1", "c1.png", "c/1"}) EXPECT_EQ(unitIconPath(kind), "") << kind;
}
