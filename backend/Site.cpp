/*
 * Keeps a map of the taken cells of a base and places new buildings on it. The constructor turns
 * the map points of the recorded buildings back into cells and marks them; put turns each plot
 * about the middle until putAt finds room, and putAt marks the cells and writes the record.
 */
#include "backend/Site.h"

#include <algorithm>
#include <tuple>

#include "backend/Json.h"

namespace backend {

// A cell is a diamond of 56 by 28 map points; a record holds the middle of its footprint.
constexpr int kAcross = 28, kUp = 14;

// Half a side along both axes moves the middle straight down, so only y depends on the side: cell
// (0, 0) with side 3 lies 42 points below the middle of the map.
std::pair<int, int> mapPoint(Cell cell, int side) {
  return {kMiddleX + kAcross * (cell.x - cell.y), kMiddleY + kUp * (cell.x + cell.y + side)};
}

Site::Site(const Tables& tables, Json::Value& info, int variant)
    : tables_(tables), info_(info), variant_(variant) {
  for (const Building& building : buildings(info)) {
    bid_ = std::max(bid_, toInt(Json::Value(building.bid)));
    const int side = tables.side(building.category, building.name);
    const int64_t difference = (toInt(at(*building.record, "x")) - kMiddleX) / kAcross;
    const int64_t sum = (toInt(at(*building.record, "y")) - kMiddleY) / kUp - side;
    // The sum of both is twice the larger coordinate, so this skips whatever begins more than 22
    // cells out and would give take a negative index.
    if (std::abs(sum) + std::abs(difference) > 2 * kHalf) continue;
    take({static_cast<int>(sum + difference) / 2, static_cast<int>(sum - difference) / 2}, side);
  }
}

bool Site::isFree(Cell cell, int side) const {
  // With side 3 a footprint may begin at -20 to 17. This check also keeps the indices below inside
  // taken_.
  if (std::min(cell.x, cell.y) < kMargin - kHalf || std::max(cell.x, cell.y) + side > kHalf - kMargin)
    return false;
  for (int x = cell.x; x < cell.x + side; ++x) {
    for (int y = cell.y; y < cell.y + side; ++y) {
      if (taken_[kHalf + x][kHalf + y]) return false;
    }
  }
  return true;
}

// Clips only at the far edges; the cell itself must not lie below -kHalf.
void Site::take(Cell cell, int side) {
  for (int x = cell.x; x < std::min(cell.x + side, kHalf); ++x) {
    for (int y = cell.y; y < std::min(cell.y + side, kHalf); ++y) taken_[kHalf + x][kHalf + y] = true;
  }
}

Json::Value* Site::putAt(const Kind& kind, int64_t level, Cell cell) {
  const int side = tables_.side(kind.category, kind.name);
  // Leaves before anything changes: a failed try uses up no bid and makes no record.
  if (!isFree(cell, side)) return nullptr;
  take(cell, side);
  Json::Value& record = into(info_, "b", kind.category, kind.name, "_ab", std::to_string(++bid_));
  record = newBuilding(tables_, kind.category, kind.name, level);
  std::tie(record["x"], record["y"]) = mapPoint(cell, side);
  return &record;
}

Json::Value* Site::put(const Kind& kind, int64_t level, std::span<const Cell> plots) {
  const int side = tables_.side(kind.category, kind.name);
  for (const Cell plot : plots) {
    for (const int turns : {0, 2, 1, 3}) {  // twins stand opposite each other
      Cell cell = variant_ / 4 % 2 ? Cell{plot.y, plot.x} : plot;
      // A quarter turn, corrected by the side so that the cell is again the lowest of the
      // footprint: (5, 2) with side 3 becomes (-5, 5).
      for (int turn = 0; turn < (turns + variant_) % 4; ++turn) cell = {-cell.y - side, cell.x};
      if (Json::Value* record = putAt(kind, level, cell)) return record;
    }
  }
  return nullptr;
}

}  // namespace backend
