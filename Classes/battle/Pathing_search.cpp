// The path search. Other players' phones walk our records again, so every order and every tie here is a
// promise to them, the odd ones included.
#include <algorithm>
#include <bit>
#include <cmath>

#include "Classes/battle/PathingObject.h"

namespace {

using Cell = const PathingObject*;

constexpr int kUnits = Pathing::kCellUnits, kHalfCell = kUnits / 2;
constexpr int kStraightCost = 10, kDiagonalCost = 14;

int centreOf(int cell) { return cell * kUnits + kHalfCell; }

// The cells from which a ranged unit reaches one building.
struct Reach {
  Reach(const Grid::Standing& building, int range) : bid(building.bid) {
    const Footprint& place = building.place;
    const int odd = place.height % 2 ? kHalfCell : 0;
    const int cells = static_cast<int>(std::ceil(static_cast<float>(range - odd) / kUnits));
    left = place.x - cells;
    right = place.x + place.width + cells;
    bottom = place.y - cells;
    top = place.y + place.height + cells;
    x = (place.x + place.width / 2) * kUnits + odd;
    y = (place.y + place.height / 2) * kUnits + odd;
    radius = int64_t{range} + place.height / 2 * kUnits + kHalfCell;
  }

  bool covers(Cell cell) const {
    if (cell->x < left || cell->x >= right || cell->y < bottom || cell->y >= top) return false;
    const int dx = centreOf(cell->x) - x, dy = centreOf(cell->y) - y;
    return dx * dx + dy * dy < radius * radius;
  }

  int bid, left, right, bottom, top, x, y;
  int64_t radius;
};

// The cells that wait: the lowest f, the way so far plus the estimate, comes first, and of equal ones the
// latest. Costs are small whole numbers, so each f has a stack of its own, and a bit that says whether
// anything is on it.
class OpenList {
 public:
  void clear() {
    std::ranges::fill(filled_, 0);
    entries_.clear();
    lowestWord_ = 0;
  }

  void add(Cell cell, unsigned f) {
    const size_t word = f / kBits;
    if (word >= filled_.size()) {
      filled_.resize(word + 1);
      tops_.resize(filled_.size() * kBits);
    }
    const uint64_t bit = uint64_t{1} << f % kBits;
    entries_.push_back({cell, filled_[word] & bit ? tops_[f] : kNone});
    tops_[f] = static_cast<int>(entries_.size()) - 1;
    filled_[word] |= bit;
    lowestWord_ = std::min(lowestWord_, word);
  }

  Cell take() {
    while (lowestWord_ < filled_.size() && !filled_[lowestWord_]) ++lowestWord_;
    if (lowestWord_ == filled_.size()) return nullptr;
    uint64_t& bits = filled_[lowestWord_];
    int& top = tops_[lowestWord_ * kBits + std::countr_zero(bits)];
    const Entry entry = entries_[top];
    top = entry.below;
    if (top == kNone) bits &= bits - 1;
    return entry.cell;
  }

 private:
  static constexpr int kBits = 64, kNone = -1;
  struct Entry {
    Cell cell;
    int below;
  };

  std::vector<Entry> entries_;
  std::vector<int> tops_;  // the top of each stack, by f
  std::vector<uint64_t> filled_;
  size_t lowestWord_ = 0;
};

// One object for all searches, so that a search allocates nothing but its answer.
class PathSearch {
 public:
  struct Task {
    Point start;
    Cell from, target;  // no target: the nearest building
    int range;
    const std::vector<std::string>* categories;
    bool attackWalls, exactEnd;
    int selector;
  };

  Path run(const Task& task) {
    initPathing(task);
    if (!task.target) chooseTargets();
    if (!path8()) return {};
    assemble();
    if (endsNearTarget()) chooseEnd();
    pathOptimization();
    return steps();
  }

 private:
  // What a search knows of a cell; left over from an earlier one while its generation is old.
  struct Mark {
    uint32_t generation = 0;
    int g = 0, rangeTarget = -1;
    bool open = false, closed = false;
    Cell parent = nullptr;
  };

  bool ranged() const { return task_.range > 0; }
  bool endsNearTarget() const { return !task_.target || !task_.exactEnd; }
  int indexOf(Cell cell) const { return static_cast<int>(cell - grid_.cells.data()); }

  void initPathing(const Task& task) {
    task_ = task;
    ++generation_;
    open_.clear();
    reaches_.clear();
    wanted_ = 0;
    targetBid_ = -1;
    end_ = stand_ = wall_ = beforeWall_ = nullptr;
    inPlace_ = false;
  }

  void chooseTargets() {
    for (const std::string& key : *task_.categories) {
      const auto* standing = grid_.footprints.find(key);
      if (!standing || standing->empty()) continue;
      wanted_ |= bitOf(standing->front().category->id);
      initGridInfoForFarAttackSoldier(*standing);
    }
    if (wanted_) return;
    for (const auto& [key, standing] : grid_.footprints) initGridInfoForFarAttackSoldier(standing);
  }

  void initGridInfoForFarAttackSoldier(const std::vector<Grid::Standing>& standing) {
    if (!ranged() || standing.empty() || !standing.front().category->isReal()) return;
    for (const Grid::Standing& building : standing) reaches_.emplace_back(building, task_.range);
  }

  Mark& mark(Cell cell) {
    Mark& mark = marks_[indexOf(cell)];
    if (mark.generation != generation_) initPathingObject(cell, mark);
    return mark;
  }

  // Most searches see few cells, so what a unit reaches from a cell is only worked out when the cell is seen.
  // Of several buildings in reach the last one counts.
  void initPathingObject(Cell cell, Mark& mark) const {
    mark = {.generation = generation_};
    for (auto reach = reaches_.rbegin(); reach != reaches_.rend() && mark.rangeTarget == -1; ++reach)
      if (reach->covers(cell)) mark.rangeTarget = reach->bid;
  }

  static uint32_t bitOf(Category category) { return 1u << static_cast<int>(category); }

  bool isHit(Cell cell, const Mark& mark) const {
    if (task_.target) return cell == task_.target;
    if (mark.rangeTarget != -1 && cell->passable) return true;
    return wanted_ ? wanted_ & bitOf(cell->category) : cell->real;
  }

  int bidReachedFrom(Cell cell) {
    const int inRange = mark(cell).rangeTarget;
    return !ranged() || (wanted_ && inRange == -1) ? cell->bid : inRange;
  }

  bool path8() {
    Cell current = task_.from;
    if (isHit(current, mark(current))) {
      inPlace_ = true;
      end_ = stand_ = current;
      targetBid_ = bidReachedFrom(current);
      return true;
    }
    for (; current; current = getOpen()) {
      Mark& here = mark(current);
      here.closed = true;
      for (int way = 0; way < PathingObject::kWays; ++way) {
        const Cell next = current->neighbours[way];
        if (!next) continue;
        Mark& there = mark(next);
        if (there.closed) continue;
        if (!there.open && isHit(next, there)) {
          arrive(current, next);
          return true;
        }
        const int g = here.g + (way % 2 ? kStraightCost : kDiagonalCost) + next->extraCost;
        if (there.open && there.g <= g) continue;
        there.g = g;
        there.parent = current;
        there.open = true;
        open_.add(next, g + estimate(next));
      }
    }
    return false;
  }

  // The distance is taken crosswise, y against the target's x. That is odd, but part of the promise.
  int estimate(Cell cell) const {
    const Cell target = task_.target;
    return target ? kStraightCost * (std::abs(cell->y - target->x) + std::abs(cell->x - target->y)) : 0;
  }

  // A cell that was reached more cheaply later has left its older entry behind.
  Cell getOpen() {
    Cell cell = open_.take();
    while (cell && marks_[indexOf(cell)].closed) cell = open_.take();
    return cell;
  }

  void arrive(Cell current, Cell hit) {
    mark(hit).parent = current;
    end_ = task_.target || ranged() || current->isWall() ? hit : current;
    if (task_.target) return;
    targetBid_ = bidReachedFrom(hit);
    stand_ = getRandPosPoint(ranged() ? hit : current);
  }

  // Units with different selectors stand side by side in front of their target.
  Cell getRandPosPoint(Cell cell) {
    static const std::vector<int> kBeside[] = {{1, 7}, {3, 7, 0, 2}, {3, 1}, {1, 5, 2, 4},
                                               {3, 5}, {3, 7, 4, 6}, {5, 7}, {1, 5, 6, 0}};
    static const std::vector<int> kAll = {0, 1, 2, 3, 4, 5, 6, 7};
    const bool atBorder = std::ranges::count(cell->neighbours, nullptr) > 0;
    Cell candidates[PathingObject::kWays + 1];
    unsigned count = 0;
    if (cell->passable) candidates[count++] = cell;
    for (const int way : atBorder ? kAll : kBeside[wayToTarget(cell)]) {
      const Cell next = cell->neighbours[way];
      if (next && mayStandOn(next, cell)) candidates[count++] = next;
    }
    return count ? candidates[static_cast<unsigned>(task_.selector) % count] : cell;
  }

  int wayToTarget(Cell cell) {
    for (const int way : {0, 2, 4, 6, 1, 3, 5, 7}) {
      const Cell next = cell->neighbours[way];
      if (next->bid == targetBid_ || mark(next).rangeTarget == targetBid_) return way;
    }
    return 0;
  }

  bool mayStandOn(Cell cell, Cell beside) {
    if (!cell->passable) return false;
    if (ranged()) return mark(cell).rangeTarget != -1 && cell->bid != targetBid_;
    if (cell->bid != -1 || targetBid_ == -1) return false;
    constexpr int kStepsBack = 5;
    Cell before = mark(beside).parent;
    for (int step = 0; step < kStepsBack && before; ++step) {
      if (before == cell) return false;
      before = mark(before).parent;
    }
    return std::ranges::any_of(cell->neighbours,
                               [this](Cell next) { return next && next->bid == targetBid_; });
  }

  void assemble() {
    cells_.clear();
    for (Cell cell = end_; cell; cell = mark(cell).parent) cells_.push_back(cell);
    std::ranges::reverse(cells_);
  }

  // A path through walls ends in front of the first one, as far from it as the range allows. Any other path
  // to a building ends on the stand cell.
  void chooseEnd() {
    const auto wall = std::ranges::find_if(cells_, &PathingObject::isWall);
    if (wall == cells_.end()) {
      if (!task_.target) cells_.back() = stand_;
      return;
    }
    if (!task_.attackWalls) return;
    wall_ = *wall;
    cells_.erase(std::max(wall, cells_.begin() + 1), cells_.end());
    const Point wallPoint = Pathing::toISO(wall_->cell());
    while (cells_.size() > 1 &&
           Pathing::toISO(cells_.back()->cell()).distance(wallPoint) < static_cast<float>(task_.range))
      cells_.pop_back();
    if (cells_.size() > 1) beforeWall_ = cells_.back();
  }

  // Leaves out the cells that a straight line does not need, and the start.
  void pathOptimization() {
    if (cells_.size() < 2) return;
    Cell anchor = cells_.front();
    size_t kept = 0;
    for (size_t between = 1; between + 1 < cells_.size(); ++between) {
      if (isClear(anchor, cells_[between + 1])) continue;
      anchor = cells_[between];
      cells_[kept++] = anchor;
    }
    cells_[kept++] = cells_.back();
    cells_.resize(kept);
  }

  bool isClear(Cell from, Cell to) {
    constexpr int kSampleUnits = 5;
    const int dx = to->x - from->x, dy = to->y - from->y;
    const int cells = std::max(std::abs(dx), std::abs(dy)), length = cells * kUnits;
    const auto passable = [&](int offset) {
      return grid_
          .at((centreOf(from->x) * cells + offset * dx) / length,
              (centreOf(from->y) * cells + offset * dy) / length)
          .passable;
    };
    for (int offset = kSampleUnits; offset <= length; offset += kSampleUnits)
      if (!passable(offset)) return false;
    return length % kSampleUnits == 0 || passable(length - 1);
  }

  Path steps() const {
    Path path;
    path.reserve(cells_.size());
    for (const Cell cell : cells_)
      path.push_back(
          {task_.attackWalls && cell->isWall(), Pathing::toISO(cell->cell()), cell->bid, targetBid_});
    if (endsNearTarget()) path.back() = lastStep(path.back());
    return path;
  }

  PathingData lastStep(PathingData step) const {
    const auto times = [this](int factor) {  // in 32 bits, as on the other phones
      return static_cast<int32_t>(static_cast<uint32_t>(factor) * static_cast<uint32_t>(task_.selector));
    };
    const float aside = static_cast<float>(times(17) % 10);
    if (wall_) {
      const bool huntsWalls = !task_.categories->empty() && categoryNamed(task_.categories->front()).isWall();
      const Point point =
          beforeWall_ ? Pathing::toISO(beforeWall_->cell()) + Point{aside - 5, aside - 5} : task_.start;
      return {true, point, wall_->bid, huntsWalls ? wall_->bid : targetBid_};
    }
    if (inPlace_) return {false, task_.start, -1, targetBid_};
    const bool back = std::abs(int64_t{times(task_.selector)}) % 4 < 2;
    const Point spread{aside, static_cast<float>(times(5) % (back ? 8 : 12))};
    step.point = back ? step.point - spread : step.point + spread;
    return step;
  }

  Grid& grid_ = Grid::shared();
  Task task_{};
  std::array<Mark, Grid::kSize * Grid::kSize> marks_;
  uint32_t generation_ = 0;
  uint32_t wanted_ = 0;  // a bit for each category
  OpenList open_;
  std::vector<Reach> reaches_;
  std::vector<Cell> cells_;
  Cell end_ = nullptr, stand_ = nullptr, wall_ = nullptr, beforeWall_ = nullptr;
  int targetBid_ = -1;
  bool inPlace_ = false;
};

}  // namespace

Path Pathing::getPath(int startX, int startY, int range, const std::vector<std::string>& categories,
                      int targetX, int targetY, bool attackWalls, bool exactEnd, int selector) {
  static PathSearch search;
  const auto pointOf = [](int x, int y) { return Point{static_cast<float>(x), static_cast<float>(y)}; };
  const auto cellAt = [](Point iso) { return &Grid::shared().nearest(fromISOForBuilding(iso)); };
  const Point start = pointOf(startX, startY);
  const Cell from = cellAt(start);
  const Cell target = targetX != -1 || targetY != -1 ? cellAt(pointOf(targetX, targetY)) : nullptr;
  if (from == target) return {};
  return search.run({start, from, target, range, &categories, attackWalls, exactEnd, selector});
}
