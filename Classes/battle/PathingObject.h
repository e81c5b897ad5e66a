// The cells of the grid and the footprints that stand on them, as Pathing's sources share them.
#pragma once

#include <array>
#include <vector>

#include "Classes/battle/Pathing.h"
#include "Classes/buildings/BuildingCategory.h"
#include "engine/base/OrderedMap.h"

struct PathingObject {
  static constexpr int kWays = 8;  // odd ones are straight, even ones diagonal
  static constexpr int kWayX[kWays] = {1, 0, -1, -1, -1, 0, 1, 1}, kWayY[kWays] = {-1, -1, -1, 0, 1, 1, 1, 0};

  void initObject(int row, int column);
  void vacate();
  Point cell() const { return {static_cast<float>(x), static_cast<float>(y)}; }
  bool occupied() const { return category != Category::None; }
  bool isWall() const { return category == Category::Wall; }
  bool holdsBuilding() const { return real || isWall(); }

  int x = 0, y = 0;
  int bid = -1;
  Category category = Category::None;
  bool real = false;  // a building that is a target
  bool passable = true;
  int extraCost = 0;                               // of a step onto it
  int ringCount = 0;                               // how many footprints, grown by one cell, cover it
  std::array<PathingObject*, kWays> neighbours{};  // null beyond the border
};

struct Footprint {
  int x = 0, y = 0;  // the first cell
  int width = 0, height = 0;
  bool operator==(const Footprint&) const = default;
};

struct Grid {
  static constexpr int kSize = Pathing::kCells;
  struct Standing {
    Footprint place;
    int bid;
    const BuildingCategory* category;
  };

  static Grid& shared();
  static bool has(int x, int y) { return x >= 0 && x < kSize && y >= 0 && y < kSize; }
  PathingObject& at(int x, int y) { return cells[x * kSize + y]; }
  PathingObject& nearest(Point cell);

  std::array<PathingObject, kSize * kSize> cells;
  OrderedMap<std::vector<Standing>> footprints;  // by key; both orders decide ties of the path search
  bool checksOverlaps = true;

 private:
  Grid();
};
