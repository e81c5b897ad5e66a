// The grid: coordinates, footprints, and questions about cells.
#include "Classes/battle/Pathing.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "Classes/battle/PathingObject.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"

namespace {

// The pixel of unit (0, 0).
constexpr int kOriginX = 1280, kOriginY = 408;
constexpr int kLastCell = Pathing::kCells - 1, kHalfCell = Pathing::kCellUnits / 2;
// Buildings may cover cells 2 to 41; the upper bound is exclusive.
constexpr int kBuildFrom = 2, kBuildUntil = 42;
constexpr int kWallCost = 100, kBuildingCost = 1000, kRimCost = 10;

// Points come from records too, and may lie anywhere.
int whole(float value) {
  // Casting NaN or a value beyond int is undefined, and this bound also leaves room for the sum of
  // two results.
  constexpr float kFar = 1e8f;
  return std::isnan(value) ? 0 : static_cast<int>(std::clamp(value, -kFar, kFar));
}

Point pointOf(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

// Rects count cells from 1, the grid from 0: a rect at 3 begins at cell 2.
Footprint footprintOf(Rect rect) {
  return {whole(rect.x) - 1, whole(rect.y) - 1, whole(rect.width), whole(rect.height)};
}

// A footprint that begins before the grid is marked from the border on.
Footprint onGrid(Rect rect) {
  Footprint place = footprintOf(rect);
  place.x = std::max(place.x, 0);
  place.y = std::max(place.y, 0);
  return place;
}

// Visits the cells row by row, and ends with false at the first one outside the grid.
template <class Visit>
bool forCells(const Footprint& place, Visit visit) {
  // A false result doesn't undo anything: the cells before the border have been visited.
  for (int y = place.y; y < place.y + place.height; ++y)
    for (int x = place.x; x < place.x + place.width; ++x) {
      if (!Grid::has(x, y)) return false;
      visit(Grid::shared().at(x, y));
    }
  return true;
}

template <class Test>
bool anyCell(const Footprint& place, Test test) {
  // The search ends silently at the border, so callers that care about it compare the bounds
  // themselves.
  bool found = false;
  forCells(place, [&](const PathingObject& cell) { found = found || test(cell); });
  return found;
}

bool hasBid(const PathingObject& cell) { return cell.bid != -1; }

template <class Test>
bool anyNeighbour(const PathingObject& cell, Test test) {
  return std::ranges::any_of(cell.neighbours, [&](const PathingObject* next) { return next && test(*next); });
}

// Covers the footprint and one cell around it: a 3 by 3 building changes 25 cells, fewer at the
// border.
void changeRing(const Footprint& place, int by) {
  for (int x = place.x - 1; x <= place.x + place.width; ++x)
    for (int y = place.y - 1; y <= place.y + place.height; ++y)
      if (Grid::has(x, y)) {
        int& count = Grid::shared().at(x, y).ringCount;
        count = std::max(0, count + by);
      }
}

// Clears the cells first, then the record. The record is looked up by bid and, failing that, by an
// equal place.
bool vacate(const Footprint& place, int bid, bool releaseRing, const std::string& key) {
  if (!forCells(place, [](PathingObject& cell) { cell.vacate(); })) return false;
  auto* standing = Grid::shared().footprints.find(key);
  if (!standing) return true;
  auto found = std::ranges::find(*standing, bid, &Grid::Standing::bid);
  if (found == standing->end()) found = std::ranges::find(*standing, place, &Grid::Standing::place);
  if (found == standing->end()) return true;  // taken off before: nothing is counted down twice
  // addBlock() raises the ring only for impassable kinds, so only those are counted down.
  if (releaseRing && !found->category->isPassable()) changeRing(place, -1);
  standing->erase(found);
  return true;
}

// Makes room for a building that is placed again over part of its old cells. If the new place
// touches none of them, the old footprint stays.
void liftOldFootprint(const Footprint& place, int bid, const std::string& key) {
  const auto* standing = Grid::shared().footprints.find(key);
  if (bid == -1 || !standing || !anyCell(place, [bid](const PathingObject& cell) { return cell.bid == bid; }))
    return;
  const auto old = std::ranges::find(*standing, bid, &Grid::Standing::bid);
  // A copy, because vacate() erases the record that the reference would point into.
  if (old != standing->end()) vacate(Footprint(old->place), bid, true, key);
}

// Only while the base is being set up: setCheckBuildInfoFinished() ends this, clear() allows it
// again.
bool divertsOverlaps() {
  return DvGM::shared()->getAutoMove() && Grid::shared().checksOverlaps && !CommandUI::getIsReplay();
}

bool isScenery(Category category) { return category == Category::Obstacle || category == Category::Ornament; }

// addBlock() may call this for each overlapping cell; the flag lets only the first call report.
void reportOverlap(bool isPlayerBase) {
  DvGM* game = DvGM::shared();
  if (game->getRepeatCheck()) return;
  const int owner = ask(isPlayerBase ? ownAccount() : shownAccount(), &NetAccount::getGameId);
  NetAPI::shareInstance()->logBuildingRepeat(owner, Pathing::itostr(owner));
  game->setRepeatCheck(true);
}

// In a 3 by 3 footprint 8 cells are rim and one is not; with a side of 1 or 2, all are.
bool onRim(const PathingObject& cell, const Footprint& place) {
  return cell.x == place.x || cell.y == place.y || cell.x == place.x + place.width - 1 ||
         cell.y == place.y + place.height - 1;
}

// The way from the cell's centre to the first of its corners around which all cells are free.
std::optional<Point> freeCorner(const PathingObject& cell) {
  struct Corner {
    int ways[3];
    Point shift;
  };
  constexpr Corner kCorners[] = {
      {{0, 1, 7}, {28, 0}}, {{1, 2, 3}, {0, -14}}, {{3, 4, 5}, {-28, 0}}, {{5, 6, 7}, {0, 14}}};
  // Reads the neighbours without a null check, so the cell must not lie on the border of the grid.
  for (const Corner& corner : kCorners)
    if (std::ranges::none_of(corner.ways, [&](int way) { return hasBid(*cell.neighbours[way]); }))
      return corner.shift;
  return std::nullopt;
}

}  // namespace

// Takes the row first, that is y before x.
void PathingObject::initObject(int row, int column) {
  y = row;
  x = column;
  ringCount = 0;
  vacate();
}

// Leaves ringCount alone: it counts the footprints around the cell too, and changeRing() keeps it.
void PathingObject::vacate() {
  bid = -1;
  category = Category::None;
  real = false;
  passable = true;
  extraCost = 0;
}

// Links each cell to its neighbours by way; those beyond the border are left out. The links are
// made only here, and clear() keeps them because initObject() doesn't touch them.
Grid::Grid() {
  for (int x = 0; x < kSize; ++x)
    for (int y = 0; y < kSize; ++y) {
      PathingObject& cell = at(x, y);
      cell.initObject(y, x);
      for (int way = 0; way < PathingObject::kWays; ++way) {
        const int nextX = x + PathingObject::kWayX[way], nextY = y + PathingObject::kWayY[way];
        if (has(nextX, nextY)) cell.neighbours[way] = &at(nextX, nextY);
      }
    }
}

Grid& Grid::shared() {
  static Grid grid;
  return grid;
}

PathingObject& Grid::nearest(Point cell) {
  return at(std::clamp(whole(cell.x), 0, kLastCell), std::clamp(whole(cell.y), 0, kLastCell));
}

void Pathing::init() { Grid::shared(); }

void Pathing::clear() {
  Grid& grid = Grid::shared();
  for (PathingObject& cell : grid.cells) cell.initObject(cell.y, cell.x);
  grid.footprints.clear();
  grid.checksOverlaps = true;
}

int64_t Pathing::millisecondNow() { return std::llround(Clock::steady() * 1000); }

Point Pathing::toISO(Point cell) { return toISOPixel(toISO2(cell)); }
// Gives the centre of the cell in units, not its corner.
Point Pathing::toISO2(Point cell) { return cell * kCellUnits + Point{kHalfCell, kHalfCell}; }

// Units (10, 4) give pixel (10 - 4 + 1280, 14 / 2 + 408) = (1286, 415).
Point Pathing::toISOPixel(Point unit) {
  const int x = whole(unit.x), y = whole(unit.y);
  return pointOf(x - y + kOriginX, (x + y) / 2 + kOriginY);
}

// The inverse of toISOPixel(), down to cells and not clamped: pixel (1286, 415) has dx 6 and dy 7,
// so 3 + 7 = 10 and 7 - 3 = 4 units. Flooring gives -1 just before the grid, where a cast would
// give 0.
Point Pathing::fromISOForBuilding(Point iso) {
  const float dx = iso.x - kOriginX, dy = iso.y - kOriginY;
  return {std::floor((dx / 2 + dy) / kCellUnits), std::floor((dy - dx / 2) / kCellUnits)};
}

Point Pathing::fromISO(Point iso) { return Grid::shared().nearest(fromISOForBuilding(iso)).cell(); }

// Returns units. Halves are lost on the way: units (11, 4) become pixel (1287, 415) and come back
// as (10, 4).
Point Pathing::fromISOPixel(Point iso) {
  const int half = whole(iso.x - kOriginX) / 2, up = whole(iso.y - kOriginY);
  return pointOf(up + half, up - half);
}

// A point on the grid is kept exactly; one outside moves to the centre of the nearest cell.
Point Pathing::getThrowSoldierPos(Point iso) {
  const Point nearest = fromISO(iso);
  return nearest == fromISOForBuilding(iso) ? iso : toISO(nearest);
}

bool Pathing::checkIsCollision(Rect footprint) {
  const Footprint place = footprintOf(footprint);
  if (place.x < kBuildFrom || place.y < kBuildFrom) return true;
  // A building 3 wide fits at cell 39, as 39 + 3 = 42, but not at 40.
  if (place.x + place.width > kBuildUntil || place.y + place.height > kBuildUntil) return true;
  return anyCell(place, [](const PathingObject& cell) { return cell.occupied(); });
}

bool Pathing::addBlock(Rect footprint, int bid, const std::string& category, bool isPlayerBase,
                       const std::string& key) {
  const Footprint place = onGrid(footprint);
  // Comes first, or a building that is placed again would overlap with itself.
  liftOldFootprint(place, bid, key);
  if (divertsOverlaps()) {
    if (anyCell(place, hasBid)) {
      // The building isn't marked but queued by its bid for another place.
      if (DVBuildingSystem* buildings = shownBuildingSystem()) buildings->getAutoMoveBuilds().push_back(bid);
      return false;
    }
    if (place.x + place.width > kCells) return false;
  }

  const BuildingCategory& kind = categoryNamed(category);
  const bool marked = forCells(place, [&](PathingObject& cell) {
    // Scenery may share cells with scenery. Other overlaps are reported, and the newcomer still
    // takes over the cell.
    if (hasBid(cell) && cell.bid != bid && !(isScenery(cell.category) && isScenery(kind.id)))
      reportOverlap(isPlayerBase);
    // Attackers step onto the rim of a building.
    const bool rim = !isPlayerBase && kind.isReal() && onRim(cell, place);
    cell.bid = bid;
    cell.category = kind.id;
    cell.real = kind.isReal();
    cell.passable = kind.isPassable() || rim;
    if (!kind.isPassable()) cell.extraCost = rim ? kRimCost : kind.isWall() ? kWallCost : kBuildingCost;
  });
  if (!marked) return false;
  // The ring and the record are set together, since vacate() counts the ring down only for a
  // recorded footprint.
  if (!kind.isPassable()) changeRing(place, 1);
  Grid::shared().footprints[key].push_back({place, bid, &kind});
  return true;
}

bool Pathing::removeBlock(int bid, Rect footprint, bool releaseRing, const std::string& key) {
  const Footprint place = onGrid(footprint);
  // With bid -1 the building is taken from the footprint's first cell, which must be read before
  // vacate() clears it.
  return vacate(place, bid == -1 ? getObjectFromMapArr(place.x, place.y)->bid : bid, releaseRing, key);
}

void Pathing::setCheckBuildInfoFinished() { Grid::shared().checksOverlaps = false; }

PathingObject* Pathing::getObjectFromMapArr(int x, int y) { return &Grid::shared().nearest(pointOf(x, y)); }

// Two kinds of answer: the number of rings over the cell, or 1 or 0 for a building beside it.
int Pathing::getPlaceInfo(int x, int y, bool nearBuilding) {
  const PathingObject& cell = *getObjectFromMapArr(x, y);
  if (!nearBuilding) return cell.ringCount;
  return anyNeighbour(cell, [](const PathingObject& next) { return next.holdsBuilding(); });
}

std::vector<int> Pathing::getBidsByDis(float range, Point iso) {
  std::vector<int> bids;
  const auto add = [&bids](const PathingObject& cell) {
    if (cell.holdsBuilding() && std::ranges::find(bids, cell.bid) == bids.end()) bids.push_back(cell.bid);
  };
  // Only this cell and its direct neighbours are asked, however large the range; the middle one
  // counts at any range.
  const PathingObject& middle = Grid::shared().nearest(fromISOForBuilding(iso));
  add(middle);
  for (const PathingObject* next : middle.neighbours)
    if (next && toISO(next->cell()).distance(iso) <= range) add(*next);
  return bids;
}

int Pathing::getBidFromXY(Point cell) { return Grid::shared().nearest(cell).bid; }

bool Pathing::checkHasWall(Point cell, std::string_view category) {
  // nearest() clamps, so without this test a point outside would get the answer of a border cell.
  if (!Grid::has(whole(cell.x), whole(cell.y))) return false;
  const PathingObject& found = Grid::shared().nearest(cell);
  return found.occupied() && found.category == categoryNamed(category).id;
}

bool Pathing::isWall(Point cell) {
  return Grid::has(whole(cell.x), whole(cell.y)) && Grid::shared().nearest(cell).isWall();
}

Point Pathing::getRandPoint(int mode) {
  constexpr int kAtCorner = 2, kBesideBuilding = 3;
  constexpr int kMostDraws = 100'000;  // a base may have no such cell
  // Stays between 1 and kLastCell - 1, so a drawn cell has all its neighbours, as freeCorner()
  // needs.
  const auto draw = [] { return std::max(1, Random::between(0, kLastCell - 1)); };
  for (int draws = 1;; ++draws) {
    const int x = draw(), y = draw();
    const PathingObject& cell = Grid::shared().at(x, y);
    const Point centre = toISO(cell.cell());
    // The last draw is returned even if its cell is taken, so the loop ends on a full base.
    if (draws == kMostDraws) return centre;
    if (hasBid(cell)) continue;
    if (mode == kAtCorner) {
      if (const auto shift = freeCorner(cell)) return centre + *shift;
    } else if (mode != kBesideBuilding || anyNeighbour(cell, hasBid)) {
      return centre;
    }
  }
}

// Takes the first free square, column by column, and returns its centre: for size 3 that is one
// cell further both ways, or two half cells up on the screen. (-1, -1) means that there is none.
Point Pathing::getPlaceToAutoMove(int size) {
  for (int x = kBuildFrom; x < kBuildUntil - size; ++x)
    for (int y = kBuildFrom; y < kBuildUntil - size; ++y)
      if (!anyCell({x, y, size, size}, hasBid))
        return toISO(pointOf(x, y)) + pointOf(0, kHalfCell * (size - 1));
  return {-1, -1};
}
