// The grid of a base: what stands where, and putting more buildings on it.
#pragma once

#include <json/json.h>

#include <array>
#include <span>
#include <string>

#include "backend/Base.h"

namespace backend {

// Counted from the middle of the grid, -22 to 21. Of a building: its first cell.
struct Cell {
  int x, y;
};

// Of the middle of a footprint.
std::pair<int, int> mapPoint(Cell cell, int side);

class Site {
 public:
  // Knows what the document holds already. `variant` turns and mirrors the plots, in eight ways.
  Site(const Tables& tables, Json::Value& info, int variant = 0);

  // Null when something is in the way.
  Json::Value* putAt(const Kind& kind, int64_t level, Cell cell);
  // On the first plot that has room. Each stands for four, turned about the middle, which keeps a base in
  // balance.
  Json::Value* put(const Kind& kind, int64_t level, std::span<const Cell> plots);

 private:
  static constexpr int kHalf = 22, kMargin = 2;  // a footprint keeps off the two outer rows

  bool isFree(Cell cell, int side) const;
  void take(Cell cell, int side);

  const Tables& tables_;
  Json::Value& info_;
  const int variant_;
  int64_t bid_ = 0;  // the highest
  std::array<std::array<bool, 2 * kHalf>, 2 * kHalf> taken_{};
};

}  // namespace backend
