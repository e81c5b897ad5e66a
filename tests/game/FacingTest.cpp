/*
 * Checks the arithmetic of facing: the bearing from one point to another, the sector an angle
 * falls into, and the single steps by which a turn goes round a ring of sixteen sectors. The last
 * test leaves directions aside and checks the look-ups between unit names. The tests share no
 * state and run in any order.
 */
#include "Classes/Custom/Soldier/Facing.h"

#include <gtest/gtest.h>

#include "Classes/Custom/Soldier/UnitKind.h"

TEST(Facing, BearingsRunClockwiseFromUp) {
  // Angles run from 0 up to 360, so left is 270 and not -90. Two equal points have no bearing and
  // give 0.
  const std::pair<Point, float> kWays[] = {{{0, 10}, 0},    {{10, 10}, 45},   {{10, 0}, 90}, {{0, -10}, 180},
                                           {{-10, 0}, 270}, {{-10, 10}, 315}, {{0, 0}, 0}};
  for (const auto& [way, angle] : kWays) EXPECT_NEAR(pointAngle({3, 4}, Point{3, 4} + way), angle, 0.001);
}

TEST(Facing, ABoundBelongsToTheNextSector) {
  for (const auto& [angle, sector] : {std::pair{130.f, 1}, {140, 1}, {160, 2}, {100, 15}})
    EXPECT_EQ(sector16(angle, kWalkerFirstBound), sector) << angle;
  // Sectors here are 146.25 - 123.75 = 22.5 degrees wide. Angle 0 lies 236.25 degrees past the
  // first bound, 10.5 sectors on, hence in the eleventh.
  for (const auto& [angle, sector] : {std::pair{123.75f, 1}, {146.25f, 2}, {123.7f, 16}, {0, 11}})
    EXPECT_EQ(sector16(angle, kUnitFirstBound), sector) << angle;
  for (const auto& [angle, sector] : {std::pair{0.f, 21},
                                      {360, 21},
                                      {349, 20},
                                      {11, 22},
                                      {112, 32},
                                      {112.625f, 1},
                                      {121.71f, 2},
                                      {292.625f, 17}})
    EXPECT_EQ(CalculateIndex2(angle), sector) << angle;
}

TEST(Facing, ATurnTakesTheShorterWay) {
  // From 15 to 2 is three steps up through 16 but thirteen down. Opposite sectors are a tie,
  // resolved without crossing the seam: 1 to 9 goes up, 9 to 1 goes down.
  const int kTurns[][3] = {{15, 2, 16}, {16, 2, 1}, {2, 15, 1}, {1, 15, 16}, {1, 9, 2}, {9, 1, 8}, {4, 4, 4}};
  for (const auto& [from, goal, next] : kTurns)
    EXPECT_EQ(sectorToward(from, goal), next) << from << " to " << goal;
}

TEST(UnitKinds, GoldenTroopsHaveTheirOwnNames) {
  EXPECT_STREQ(unitKind("h14").name, "c104");
  EXPECT_EQ(summonedArt("h14"), "h104");
  EXPECT_EQ(summonedArt("c106"), "d106");
  for (const auto& [art, roster] :
       {std::pair{"h11", "h101"}, {"h14", "h104"}, {"h6", "h6"}, {"h1", "h1"}, {"c101", "c101"}}) {
    EXPECT_EQ(rosterName(art), roster);
    EXPECT_EQ(artName(roster), art);
  }
  // An unknown name still yields a kind, one that does not fight.
  for (const char* name : {"", "../c1", "c11", "m1"}) EXPECT_FALSE(unitKind(name).fights()) << name;
}
