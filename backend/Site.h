// The grid of a base: what stands where, and putting more buildings on it.
#pragma once

#include <json/json.h>

#include <array>
#include <span>
#include <string>

#include "backend/Base.h"

namespace backend {

// A place on the grid, counted from its middle: -22 to 21. That of a building is the lowest of its cells.
struct Cell {
  int x, y;
};

// The map point in the middle of a footprint that begins at the cell.
std::pair<int, int> mapPoint(Cell cell, int side);

class Site {
 public:
  // What the document holds already keeps its place. `variant` turns and mirrors the plots, in eight ways.
  Site(const Tables& tables, Json::Value& info, int variant = 0);

  // Puts a building there; null when something is in the way.
  Json::Value* putAt(const Kind& kind, int64_t level, Cell cell);
  // Puts a building on the first plot that has room. Each plot stands for four, turned about the middle,
  // which keeps a base in balance.
  Json::Value* put(const Kind& kind, int64_t level, std::span<const Cell> plots);

 private:
  static constexpr int kHalf = 22, kMargin = 2;  // a footprint keeps off the two outer rows

  bool isFree(Cell cell, int side) const;
  void take(Cell cell, int side);

  const Tables& tables_;
  Json::Value& info_;
  const int variant_;
  int64_t bid_ = 0;  // the highest in use
  std::array<std::array<bool, 2 * kHalf>, 2 * kHalf> taken_{};
};

}  // namespace backend
