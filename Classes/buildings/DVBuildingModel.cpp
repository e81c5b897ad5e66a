/*
 * Keeps a building's cell, its point on the map and the grid rectangle that it covers in step. A
 * drag enters through moving, which snaps to a cell and has checkCollision test the rectangle and
 * colour the footprint. settleAt makes a cell the current, old and start position at once.
 * findFirstBuildPosition chooses where a row of buildings goes on from this one.
 */
#include "Classes/buildings/DVBuildingModel.h"

#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/DvGM.h"
#include "engine/nodes/Canvas.h"

namespace {

constexpr float kHalfCell = 14;  // of its height on the map
constexpr ColorFloats kCollidingShadow{1, 0, 0, 0.7f}, kCollidingLine{255, 0, 0, 255};
constexpr int kVeilTag = 4107, kVeilZ = 100;

// A building's picture covers its footprint, so the red of a collision lies over the picture as well.
Node* makeVeil(Point corner) {
  return Canvas::create([corner](Renderer& renderer, const Transform& world) {
    renderer.drawPolygon({{0, corner.y}, {-corner.x, 0}, {0, -corner.y}, {corner.x, 0}}, world,
                         {255, 0, 0, 130});
  });
}

}  // namespace

Point stepTowards(tBuildDirection direction) {
  // The steps follow the order of the enum from kBuildRight to kBuildUp; a direction outside it
  // gives (0, 0), which stays on the cell.
  constexpr Point kSteps[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  return direction >= kBuildRight && direction <= kBuildUp ? kSteps[direction - kBuildRight] : Point();
}

// A footprint with an even side has its middle on a corner of the cell.
Point DVBuildingModel::mapPointOf(Point cell) const {
  return Pathing::toISO(cell) - Point{0, BulkCol_ % 2 == 0 ? kHalfCell : 0};
}

void DVBuildingModel::setUnitPosition(Point cell) {
  cell_ = cell;
  setPosition(mapPointOf(cell));
}

void DVBuildingModel::settleAt(Point cell) {
  setUnitPosition(cell);
  OldUnitPosition_ = StartUnitPosition_ = cell;
}

Rect DVBuildingModel::footprintAt(Point mapPoint) const {
  // Goes from the middle to the lowest corner, 14 for each column, so 42 for three.
  const Point first = Pathing::fromISOForBuilding(mapPoint - Point{0, kHalfCell * BulkCol_});
  return {first.x + 1, first.y + 1, static_cast<float>(BulkRow_), static_cast<float>(BulkCol_)};
}

Rect DVBuildingModel::toRect() const { return footprintAt(position()); }
// Worked out from the stored cell, since position() has moved on during a drag.
Rect DVBuildingModel::toOldRect() const { return footprintAt(mapPointOf(OldUnitPosition_)); }

void DVBuildingModel::moving(Point point) {
  // Movement within one cell costs no new collision test.
  if (const Point cell = Pathing::fromISOForBuilding(point); cell != cell_) {
    setZ(INT_MAX);
    setUnitPosition(cell);
    checkCollision();
  }
  TmpPosition_ = point;
}

void DVBuildingModel::checkCollision() {
  IsCollision_ = Pathing::checkIsCollision(toRect());
  showCollision(IsCollision_);
}

void DVBuildingModel::showCollision(bool collides) {
  ShadowColor_ = collides ? kCollidingShadow : kFreeShadow;
  LineColor_ = collides ? kCollidingLine : kFreeLine;
  // Removed first, or veils would pile up while a building is dragged over taken cells.
  remove(kVeilTag);
  if (collides) add(makeVeil(Point{2, 1} * (kHalfCell * static_cast<float>(BulkCol_))), kVeilZ, kVeilTag);
}

// --- Rows

Point DVBuildingModel::findFirstBuildPosition() const {
  const auto choose = [this](tBuildDirection direction) {
    // The direction is stored along with the choice, so calling this changes DvGM.
    DvGM::shared()->setCurBuildDirection(direction);
    return cell_ + stepTowards(direction);
  };
  constexpr tBuildDirection kTried[] = {kBuildRight, kBuildDown, kBuildLeft, kBuildUp};
  // Looks behind each direction: from (5, 5), a wall at (4, 5) leads right to (6, 5).
  for (tBuildDirection direction : kTried)  // a row that is there goes on
    if (isPositionHasWall(cell_ - stepTowards(direction))) return choose(direction);
  for (tBuildDirection direction : kTried)
    if (!isPositionCanBuild(cell_ + stepTowards(direction))) return choose(direction);
  // With all four neighbours taken the answer is still the right one, so the cell may collide.
  return choose(kBuildRight);
}

bool DVBuildingModel::isPositionHasWall(Point cell) const {
  const DVBuilding* last = DvGM::shared()->getlastBuilding();
  return last && Pathing::checkHasWall(cell, last->getCategory());
}

bool DVBuildingModel::checkHasWallHere(Point cell) const { return Pathing::isWall(cell); }

bool DVBuildingModel::isPositionCanBuild(Point cell) const {
  // True means that the cell collides, hence the negation in findFirstBuildPosition.
  return Pathing::checkIsCollision({cell.x + 1, cell.y + 1, 1, 1});
}
