// The grid and the path search.
#include "Classes/battle/Pathing.h"

#include <gmock/gmock.h>

#include <random>
#include <set>

#include "Classes/battle/PathingObject.h"
#include "engine/base/Random.h"
#include "tests/game/CoreStage.h"

namespace {

using testing::ElementsAre;
using Names = std::vector<std::string>;

// The grid behind Pathing is shared by the whole process, so SetUp empties it or buildings of one
// test would stand in the next. The helpers take cells and turn them into the map points and
// rectangles that Pathing works with.
class Ground : public CoreStage {
 protected:
  void SetUp() override {
    CoreStage::SetUp();
    otherBase();
    Pathing::clear();
  }

  static Point at(int x, int y) { return Pathing::toISO({static_cast<float>(x), static_cast<float>(y)}); }
  // The rectangle starts one past the cell: a building put at (10, 10) with side 3 covers cells 10
  // to 12 but is passed with origin (11, 11). Without this shift footprints would lie one cell off
  // from at().
  static Rect square(int x, int y, int side) {
    return {static_cast<float>(x + 1), static_cast<float>(y + 1), static_cast<float>(side),
            static_cast<float>(side)};
  }
  static bool put(int bid, const std::string& category, int x, int y, int side, bool own = false) {
    return Pathing::addBlock(square(x, y, side), bid, category, own, category);
  }
  // The bid carries the row, so the piece at y = 21 is 1021. Walls laid over the same rows share
  // their bids.
  static void wallAlongY(int x, int from, int to) {
    for (int y = from; y <= to; ++y) put(1000 + y, "defense", x, y, 1);
  }
  // The two -1 stand for no destination: the search picks a target itself, and the last step of
  // the path names it in targetBid.
  static Path attack(Point from, int range, const Names& wanted = {}, int selector = 0) {
    return Pathing::getPath(static_cast<int>(from.x), static_cast<int>(from.y), range, wanted, -1, -1, true,
                            false, selector);
  }
  static Path walk(Point from, Point to) {
    return Pathing::getPath(static_cast<int>(from.x), static_cast<int>(from.y), 0, {}, static_cast<int>(to.x),
                            static_cast<int>(to.y), false, true, 0);
  }
  static std::vector<Point> cellsOf(const Path& path) {
    std::vector<Point> cells;
    for (const PathingData& step : path) cells.push_back(Pathing::fromISO(step.point));
    return cells;
  }
};

TEST_F(Ground, CellsAndMapPointsGoBothWays) {
  // One cell along either axis lowers the point by 14: 422 + 14 * (43 + 43) = 1626. The axes pull
  // x in opposite directions, so it stays at 1280 where both cells are equal.
  EXPECT_EQ(at(0, 0), (Point{1280, 422}));
  EXPECT_EQ(at(43, 43), (Point{1280, 1626}));
  // Begins at -3 and takes x up to 46, so the round trip must also hold outside the field's cells
  // 0 to 43.
  for (int x = -3; x < 47; x += 7)
    for (int y = -3; y < 47; y += 5)
      EXPECT_EQ(Pathing::toISO(Pathing::fromISOForBuilding(at(x, y))), at(x, y));
  // These pixels count 28 to a cell and mean its middle: 3 * 28 + 14 = 98 and 5 * 28 + 14 = 154.
  EXPECT_EQ(Pathing::fromISOPixel(at(3, 5)), (Point{98, 154}));
  // A point beyond the edge is pulled to the border cell, while one inside keeps even its offset
  // within the cell.
  EXPECT_EQ(Pathing::getThrowSoldierPos(at(-9, 20)), at(0, 20));
  EXPECT_EQ(Pathing::getThrowSoldierPos(at(5, 20) + Point{3, 2}), (at(5, 20) + Point{3, 2}));
  // Casting NaN or a float beyond the range of int is undefined in C++, so such a point has to end
  // in a fixed cell.
  EXPECT_EQ(Pathing::fromISO({3e38f, NAN}), (Point{0, 0}));
}

TEST_F(Ground, FootprintsCollideAndKeepTroopsAway) {
  put(7, "tower", 10, 10, 3);
  put(8, "obstacle", 20, 20, 2);
  // Buildings must stay within cells 2 to 41: side 2 fits at 40 but not at 41, nor at 1. The tower
  // covers 10 to 12, so a square at 12 overlaps it and one at 13 merely touches.
  const std::pair<Rect, bool> kCollisions[] = {{square(1, 5, 2), true},    {square(2, 2, 2), false},
                                               {square(40, 40, 2), false}, {square(41, 5, 2), true},
                                               {square(12, 12, 2), true},  {square(13, 12, 2), false},
                                               {square(21, 21, 1), true}};
  for (const auto& [place, collides] : kCollisions)
    EXPECT_EQ(Pathing::checkIsCollision(place), collides) << place.x;
  // The tower blocks a ring one cell wide, corners included: (9, 13) lies in it and (8, 13) does
  // not. An obstacle has no ring.
  EXPECT_EQ(Pathing::getPlaceInfo(9, 13, false), 1);
  EXPECT_EQ(Pathing::getPlaceInfo(8, 13, false), 0);
  EXPECT_EQ(Pathing::getPlaceInfo(19, 20, false) + Pathing::getPlaceInfo(19, 20, true), 0);

  // In a battle nobody may land on a ruin either.
  Pathing::removeBlock(-1, square(10, 10, 3), false, "tower");
  // The cells are free for the collision check again, yet the ring still refuses troops because
  // the block was removed as not own.
  EXPECT_FALSE(Pathing::checkIsCollision(square(10, 10, 3)));
  EXPECT_EQ(Pathing::getPlaceInfo(9, 13, false), 1);
}

TEST_F(Ground, OnlyARealOverlapIsReportedAndNothingIsCountedTwice) {
  put(7, "tower", 10, 10, 3, true);
  put(7, "tower", 10, 10, 3, true);
  put(8, "obstacle", 20, 20, 2, true);
  put(9, "ornament", 21, 21, 2, true);
  // Putting 7 again in the same place is no overlap, and neither is an obstacle sharing cell (21,
  // 21) with an ornament.
  EXPECT_FALSE(DvGM::shared()->getRepeatCheck());
  put(10, "tower", 30, 30, 3, true);
  for (int twice = 0; twice < 2; ++twice) Pathing::removeBlock(7, square(10, 10, 3), true, "tower");
  // Added twice and removed twice, 7 must leave no trace in the ring, which for an own building
  // goes away with it.
  EXPECT_EQ(Pathing::getPlaceInfo(9, 9, false), 0);
  put(11, "house", 4, 4, 3);
  // If the second removal had also cost tower 10 its place among the targets, the search would
  // fall back to the nearer house 11.
  EXPECT_EQ(attack(at(2, 2), 0, {"tower"}).back().targetBid, 10);

  put(12, "house", 31, 31, 3, true);
  EXPECT_TRUE(DvGM::shared()->getRepeatCheck());
  // Both buildings cover (31, 31); the cell belongs to the one put last.
  EXPECT_EQ(Pathing::getBidFromXY({31, 31}), 12);
}

TEST_F(Ground, WhileABaseLoadsAnOverlappingBuildingIsSentElsewhere) {
  DvGM::shared()->setAutoMove(true);
  put(7, "tower", 2, 2, 3);
  // The house would share cells 3 and 4 with the tower. It is refused as a whole, so cell (5, 5),
  // which it alone would cover, stays empty.
  EXPECT_FALSE(put(8, "house", 3, 3, 3));
  EXPECT_THAT(DvGM::shared()->getGhost()->getBuildingSystem()->getAutoMoveBuilds(), ElementsAre(8));
  EXPECT_EQ(Pathing::getBidFromXY({5, 5}), -1);
  // The tower fills 2 to 4, so the first free place for side 3 starts at (2, 5). The extra 28 is
  // two steps of 14 and leads to the middle cell (3, 6). Side 38 fits nowhere beside the tower.
  EXPECT_EQ(Pathing::getPlaceToAutoMove(3), (at(2, 5) + Point{0, 28}));
  EXPECT_EQ(Pathing::getPlaceToAutoMove(38), (Point{-1, -1}));
}

TEST_F(Ground, RandomPlacesAreFreeAndAlwaysFound) {
  Pathing::getRandPoint(3);  // looks for a place beside a building, and ends although there is none
  // Covers cells 2 to 39 both ways and leaves only a narrow margin, so a place drawn without
  // checking would soon hit it.
  put(7, "basement", 2, 2, 38);
  for (const int mode : {1, 2, 3, 4})
    for (int i = 0; i < 20; ++i)
      EXPECT_EQ(Pathing::getBidFromXY(Pathing::fromISO(Pathing::getRandPoint(mode))), -1);
}

TEST_F(Ground, ABlastTakesTheCellAndItsNearNeighbours) {
  wallAlongY(10, 8, 12);
  put(5, "landmine", 11, 10, 1);
  put(6, "house", 7, 11, 3);
  // The order is part of the result: the struck cell comes first. The landmine next to it is left
  // out at both distances. The house touches (10, 10) only with its corner cell (9, 11), which 56
  // reaches and 40 does not.
  EXPECT_THAT(Pathing::getBidsByDis(40, at(10, 10)), ElementsAre(1010, 1009, 1011));
  EXPECT_THAT(Pathing::getBidsByDis(56, at(10, 10)), ElementsAre(1010, 1009, 6, 1011));
}

TEST_F(Ground, AWalkerGoesStraightWhereHeCanAndAroundWhereHeMust) {
  // Start and goal lie in the same cell, so there is no step to take. On open ground the path
  // holds the goal alone, since cells passed in a straight line are dropped.
  EXPECT_TRUE(walk(at(5, 5), at(5, 5) + Point{3, 1}).empty());
  EXPECT_THAT(cellsOf(walk(at(5, 5), at(30, 9))), ElementsAre(Point{30, 9}));
  put(7, "basement", 10, 10, 4, true);
  // Both ways round cost the same: the cell that was seen last is taken first.
  EXPECT_THAT(cellsOf(walk(at(8, 8), at(15, 15))), ElementsAre(Point{13, 9}, Point{15, 11}, Point{15, 15}));
}

TEST_F(Ground, AttackersChooseTheNearestOfWhatTheyWant) {
  put(1, "house", 10, 10, 3);
  put(2, "tower", 20, 10, 3);
  put(3, "obstacle", 6, 10, 2);
  // The obstacle is closest but is no target. A wanted category that is absent is passed over, and
  // when none of them stands on the base the nearest building is taken.
  for (const int range : {0, 100}) {
    EXPECT_EQ(attack(at(2, 11), range).back().targetBid, 1);
    EXPECT_EQ(attack(at(2, 11), range, {"storage", "tower"}).back().targetBid, 2);
    EXPECT_EQ(attack(at(2, 11), range, {"storage"}).back().targetBid, 1);
  }
  Pathing::clear();
  EXPECT_TRUE(attack(at(2, 11), 100).empty());
}

TEST_F(Ground, UnitsSpreadOutWithinTheirRange) {
  put(1, "house", 20, 20, 3);
  // With range 0 a unit must stand right beside the house, in column 19. With range 100 it stops
  // about three cells away, and one column of play is allowed.
  for (const auto& [range, column] : {std::pair{0, 19}, {100, 17}}) {
    std::set<std::pair<float, float>> places;
    for (int selector = 1; selector <= 6; ++selector) {
      const Point cell = cellsOf(attack(at(5, 21), range, {}, selector)).back();
      EXPECT_NEAR(cell.x, column, range ? 1 : 0) << range;
      places.emplace(cell.x, cell.y);
    }
    EXPECT_GE(places.size(), 2u) << range;
  }

  // A unit already in range stays on its exact point instead of moving to the middle of its cell.
  // The single step is still needed to name the target.
  const Point inRange = at(18, 21) + Point{4, 3};
  const Path stay = attack(inRange, 100, {}, 5);
  ASSERT_EQ(stay.size(), 1u);
  EXPECT_EQ(stay[0].point, inRange);
  EXPECT_EQ(stay[0].targetBid, 1);
}

TEST_F(Ground, AShortWallIsPassedAndALongOneBroken) {
  put(1, "house", 20, 20, 3);
  wallAlongY(12, 19, 23);
  EXPECT_FALSE(attack(at(5, 21), 0).back().wall);

  // Now the wall spans the whole field and cannot be passed. The unit stops before the piece in
  // its own row, at 11 for range 0 and at 9 for range 90, as three cells of 28 make 84. bid names
  // the wall, while targetBid keeps the house behind it.
  wallAlongY(12, 0, 43);
  for (const auto& [range, column] : {std::pair{0, 11}, {90, 9}}) {
    const PathingData last = attack(at(5, 21), range, {}, 5).back();
    EXPECT_TRUE(last.wall);
    EXPECT_EQ(last.point, at(column, 21));
    EXPECT_EQ(last.bid, 1021);
    EXPECT_EQ(last.targetBid, 1);
  }
  // A unit already at the wall still gets a step. When walls are what it wants, the wall itself
  // becomes the target.
  EXPECT_EQ(attack(at(11, 21), 0).back().point, at(11, 21));
  EXPECT_GE(attack(at(5, 21), 20, {"defense"}).back().targetBid, 1000);
}

TEST_F(Ground, OnAnyBaseAPathEndsAtItsTargetOrBeforeAWall) {
  for (int round = 0; round < 30; ++round) {
    Pathing::clear();
    for (int bid = 1; bid < 400; ++bid) {
      const int side = bid % 8 ? 1 : Random::between(2, 4), x = Random::between(2, 41),
                y = Random::between(2, 41);
      if (!Pathing::checkIsCollision(square(x, y, side)))
        put(bid, side == 1 ? "defense" : "tower", x, y, side);
    }
    // The selector only spreads units out, so negative and huge values must give a valid path too.
    for (const int selector : {1, 2, 50, -7, INT_MAX}) {
      const Path path = attack(at(0, Random::between(0, 43)), 0, {}, selector);
      ASSERT_FALSE(path.empty());
      // With range 0 the last cell must border the building to be hit. Neighbours can be null,
      // hence the check before reading bid.
      const PathingObject& end = Grid::shared().nearest(cellsOf(path).back());
      const int wanted = path.back().wall ? path.back().bid : path.back().targetBid;
      EXPECT_TRUE(
          std::ranges::any_of(end.neighbours, [&](auto* next) { return next && next->bid == wanted; }));
    }
  }
}

// Other phones walk our records again: whoever makes the search faster must leave every step as it is.
TEST_F(Ground, EveryTieIsBrokenAsOnOtherPhones) {
  // The standard fixes the output of mt19937 but not that of its distributions, so the numbers are
  // taken by remainder to be equal on every platform.
  std::mt19937 dice(1);
  const auto below = [&](int limit) { return static_cast<int>(dice() % limit); };
  const Names kKinds = {"tower", "house", "storage", "obstacle", "defense"};
  uint32_t digest = 0;
  for (int round = 0; round < 20; ++round) {
    Pathing::clear();
    // The first round has no buildings and the last tries 474, so the digest covers empty and
    // crowded grids alike.
    for (int bid = 1; bid < 25 * round; ++bid) {
      const int side = bid % 9 ? 1 : 2 + below(3), x = below(44), y = below(44);
      if (!Pathing::checkIsCollision(square(x, y, side)))
        put(bid, kKinds[side == 1 ? 4 : below(4)], x, y, side);
    }
    for (int unit = 1; unit < 60; ++unit) {
      const int x = below(2560), y = 400 + below(1250), range = 70 * below(4), wanted = below(5);
      // Each third unit gets a destination. Walkers are the multiples of 6, so they have one, and
      // some attackers get one as well.
      const int toX = unit % 3 ? -1 : below(2560), toY = unit % 3 ? -1 : 400 + below(1250);
      const bool attacks = unit % 6;
      for (const PathingData& step :
           Pathing::getPath(x, y, range, {kKinds[wanted]}, toX, toY, attacks, !attacks, unit))
        for (const int value : {static_cast<int>(step.point.x), static_cast<int>(step.point.y), step.bid,
                                step.targetBid, int{step.wall}})
          digest = digest * 31 + static_cast<uint32_t>(value);
    }
  }
  EXPECT_EQ(digest, 280723404u);
}

}  // namespace
