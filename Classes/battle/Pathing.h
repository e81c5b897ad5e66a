// The 44 x 44 grid of the base that is shown, and the path search on it. Three kinds of points: cells, units
// (28 a cell, along the grid's axes) and iso points of the map. A footprint's origin is its first cell plus
// one.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"

struct PathingObject;

// One step of a path.
struct PathingData {
  bool wall = false;   // the step leads to a wall that has to be broken first: `bid`
  Point point;         // on the map, whole numbers
  int bid = -1;        // of the building on the step's cell
  int targetBid = -1;  // of the building to which the path leads
};
using Path = std::vector<PathingData>;  // empty: there is no way

class Pathing {
 public:
  static constexpr int kCells = 44, kCellUnits = 28;

  static void init();
  static void clear();
  static int64_t millisecondNow();  // only differences mean something
  static std::string itostr(int number) { return std::to_string(number); }

  // --- Coordinates
  static Point toISO(Point cell);   // its centre on the map
  static Point toISO2(Point cell);  // its centre in units
  static Point toISOPixel(Point unit);
  static Point fromISOForBuilding(Point iso);  // the cell, which may lie outside the grid
  static Point fromISO(Point iso);             // the nearest cell of the grid
  static Point fromISOPixel(Point iso);        // in units
  static Point getThrowSoldierPos(Point iso);  // the point, or the nearest cell's centre for one outside

  // --- Footprints. `key` is what they are counted under: the building's category.
  static bool checkIsCollision(Rect footprint);
  // A bid that already stands on the footprint is lifted first, so a building never overlaps itself.
  static bool addBlock(Rect footprint, int bid, const std::string& category, bool isPlayerBase,
                       const std::string& key);
  static bool removeBlock(int bid, Rect footprint, bool releaseRing, const std::string& key);
  static void setCheckBuildInfoFinished();  // the base is loaded: overlaps are no longer diverted

  // --- Questions
  static PathingObject* getObjectFromMapArr(int x, int y);  // the nearest cell for indexes outside
  // How many buildings keep the cell free around them; with `nearBuilding` 1 when one stands beside it.
  static int getPlaceInfo(int x, int y, bool nearBuilding);
  static std::vector<int> getBidsByDis(float range, Point iso);  // on the point's cell and its neighbours
  static int getBidFromXY(Point cell);
  static bool checkHasWall(Point cell, std::string_view category);
  static bool isWall(Point cell);
  // A free cell on the map. Mode 2: a corner between four free cells; 3: beside a building; else any.
  static Point getRandPoint(int mode);
  static Point getPlaceToAutoMove(int size);  // (-1, -1) when no square is free

  // The way from a map point to the target point, or, for the target (-1, -1), to the nearest building of the
  // `categories` (of any, when none of them stands). `range` is in units, 0 for melee; `selector` spreads
  // units.
  static Path getPath(int startX, int startY, int range, const std::vector<std::string>& categories,
                      int targetX, int targetY, bool attackWalls, bool exactEnd, int selector);
};
