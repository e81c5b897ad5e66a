// The 44 x 44 grid of a base and the path search on it.
#pragma once

#include <cstdint>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"

class DVBuilding;

class Pathing {
 public:
  static void init();
  static void clear();
  static int64_t millisecondNow();
  // From units, 28 a cell along each side of the grid, to the map.
  static Point toISOPixel(Point unit);
  // How many buildings keep the cell free around them; with `nearBuilding` 1 when one stands beside it.
  static int getPlaceInfo(int x, int y, bool nearBuilding);
  static void getPath(float isoX, float isoY, int kind, const std::vector<DVBuilding*>& targets, int targetX,
                      int targetY, bool flagA, bool flagB, int c, int d);
};
