// The 44 x 44 grid of a base and the path search on it.
#pragma once

#include <cstdint>
#include <vector>

#include "Classes/core/Prelude.h"

class DVBuilding;

class Pathing {
 public:
  static void init();
  static void clear();
  static int64_t millisecondNow();
  static void getPath(float isoX, float isoY, int kind, const std::vector<DVBuilding*>& targets, int targetX,
                      int targetY, bool flagA, bool flagB, int c, int d);
};
