/*
 * Gives a wall its life under the owner's buff, brings it into battle with that life, and finds
 * the unbroken row in which it stands. Counting the row and gathering it for a joint move both
 * rest on the same walk over the grid.
 */
#include "Classes/battle/defences/DVWall.h"

#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/Json.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/PlayerBody.h"

namespace {
// Per side, so a row counts at most 81 walls with this one.
constexpr int kLongestSide = 40;
}

// Expects the plain life: 1000 under a factor of 1.5 gives 1500, and passing in the result of
// getLife() would apply the buff twice.
int DVWall::strengthened(int life) const {
  const DVBuffInfo* buffs = currentBuffInfo(getBelongPlayer());
  return json::toInt(static_cast<float>(life) * (buffs ? buffs->gettowerBuffWallLifeAdd() : 1));
}

int DVWall::getLife() const { return strengthened(DVBuilding::getLife()); }
int DVWall::getlifeMaxCf() const { return strengthened(DVBuilding::getlifeMaxCf()); }

void DVWall::enterBattlefield() {
  DVBuilding::enterBattlefield();
  const auto life = static_cast<float>(getLife());
  setbattleBase(BattleBaseBuilding::create(this, getCategory(), getName(), life, life, 0, getBid()));
}

// The cells of the other walls in its row.
std::vector<Point> DVWall::cellsInLine(int direction) const {
  std::vector<Point> cells;
  if (direction != kWallAlongX && direction != kWallAlongY) return cells;
  const Point firstSide = direction == kWallAlongX ? Point{-1, 0} : Point{0, 1};
  // Walks one way until the first gap, then the other. With walls at 3, 4, 5 and 7 on the axis and
  // this one at 4, it finds 3 and 5; the gap at 6 cuts off 7.
  for (Point step : {firstSide, firstSide * -1}) {
    Point cell = getUnitPosition() + step;
    for (int found = 0; found < kLongestSide && checkHasWallHere(cell); ++found, cell = cell + step)
      cells.push_back(cell);
  }
  return cells;
}

int DVWall::getLineWallNumber(int direction) const {
  return 1 + static_cast<int>(cellsInLine(direction).size());
}

int DVWall::getLineWall(int direction) {
  if (PlayerBody* home = DvGM::shared()->getPlayer()) {
    const auto& walls = home->getBuildingSystem()->getBuildingsDic();
    // Nothing here empties the list, so a second call adds the row again. This wall goes in last.
    for (Point cell : cellsInLine(direction))
      if (const auto wall = walls.find(Pathing::getBidFromXY(cell)); wall != walls.end())
        home->getBatchWall().push_back(wall->second);
    home->getBatchWall().emplace_back(this);
  }
  return getLineWallNumber(direction);
}
