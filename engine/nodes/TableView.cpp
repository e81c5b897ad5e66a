/*
 * Shows the rows of a source as cells and holds cells only for the rows in view. reload measures
 * all rows into starts_ and sets the offset; fill then compares the rows in view with cells_,
 * recycles those that left and shows those that came. Recycled cells wait in used_, where the
 * source can fetch them through usedCell while it makes a row. The touch steps add highlighting
 * and taps to those of ScrollView.
 */
#include "engine/nodes/TableView.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/nodes/Menu.h"

namespace engine {

// Asks the source for nothing yet: setDirection reloads only a loaded table, and the first load
// waits for onEnter.
bool TableView::init(Size view, TableSource* source, Object* owner, TableDelegate* delegate) {
  if (!ScrollView::init(view)) return false;
  source_ = {source, owner};
  setDelegate(delegate, owner);
  setDirection(Direction::Vertical);
  return true;
}

void TableView::setDirection(Direction direction) {
  ScrollView::setDirection(direction);
  if (loaded_) reload();
}

void TableView::setFromTop(bool fromTop) {
  fromTop_ = fromTop;
  if (loaded_) reload();
}

// A table that comes back keeps its rows and its place.
void TableView::onEnter() {
  if (!loaded_) reload();
  ScrollView::onEnter();
}

int TableView::rowCount() { return source() ? std::max(0, source()->rowCount(this)) : 0; }

// --- Layout

void TableView::updateContentSize() {
  const bool sideways = direction() == Direction::Horizontal;
  const int count = rowCount();
  float end = 0, across = sideways ? height() : width();
  // One entry more than there are rows: lengths of 40, 60 and 50 give 0, 40, 100, 150, the last
  // being the whole length.
  starts_.assign(1, 0);
  for (int row = 0; row < count; ++row) {
    const Size size = source()->rowSize(this, row);
    end += sideways ? size.width : size.height;
    if (direction() == Direction::Both) across = std::max(across, size.width);
    starts_.push_back(end);
  }
  if (sideways) {
    setContentExtent({end, across});
    return setOffset({0, 0});
  }
  // Few rows that run up from the bottom stand there.
  setContentExtent({across, fromTop() ? end : std::max(end, height())});
  // Needs the extent set above. A view of 100 over content of 150 starts at -50 to show the top,
  // or at 0 to show the bottom.
  setOffset({0, fromTop() ? minOffset().y : 0});
}

Point TableView::offsetOfRow(int row) {
  // The row count itself is allowed and gives the end of the last row.
  if (row < 0 || row >= static_cast<int>(starts_.size())) return {};
  return direction() == Direction::Horizontal ? Point{starts_[row], 0} : Point{0, starts_[row]};
}

int TableView::rowAtOffset(Point offset) {
  const float along = direction() == Direction::Horizontal ? offset.x : offset.y;
  if (starts_.empty() || along < 0 || along >= starts_.back()) return -1;
  // With starts 0, 40, 100, 150, a place at 40 finds 100 as the next start and so belongs to row
  // 1. Rows without length are skipped.
  return static_cast<int>(std::upper_bound(starts_.begin(), starts_.end(), along) - starts_.begin()) - 1;
}

// Layout steps measure from the corner where the rows begin.
Point TableView::fromStart(Point inContainer) const {
  return fromTop() ? Point{inContainer.x, contentExtent().height - inContainer.y} : inContainer;
}

// --- Rows in view

TableView::Rows TableView::rowsInView() {
  const int count = rowCount();
  const Size content = contentExtent();
  // The view is brought into the container's space; a zoom of 0 leaves it empty, so no row is in
  // view.
  const float scale = zoom() > 0 ? 1 / zoom() : 0;
  const Rect seen =
      Rect{-offset().x * scale, -offset().y * scale, width() * scale, height() * scale}.intersection(
          {0, 0, content.width, content.height});
  if (count == 0 || seen.empty()) return {0, -1};

  constexpr float kEdge = 0.01f;  // a row that only touches the view's edge is not in it
  const Point first = fromStart({seen.x, fromTop() ? seen.top() : seen.y});
  const Point last = fromStart({seen.right(), fromTop() ? seen.y : seen.top()});
  // With rows of 40, a view from 0 to 40 ends at 39.99 and so leaves out row 1.
  const int from = rowAtOffset(first + Point{kEdge, kEdge}), to = rowAtOffset(last - Point{kEdge, kEdge});
  return {std::max(from, 0), to < 0 || to >= count ? count - 1 : to};
}

void TableView::fill() {
  if (!loaded_) return;
  const Rows rows = rowsInView();
  // Collected first, since recycle erases from cells_ and would break the loop over it. Recycling
  // before showing also lets the new rows reuse these cells.
  std::vector<int> gone;
  for (const auto& [row, cell] : cells_)
    if (row < rows.first || row > rows.last) gone.push_back(row);
  for (int row : gone) recycle(row);
  for (int row = rows.first; row <= rows.last; ++row)
    if (!cells_.contains(row)) show(row);
  // A source that makes every row afresh takes no used cells, and they would pile up.
  if (used_.size() > cells_.size()) used_.resize(cells_.size());
}

void TableView::show(int row) {
  const RefPtr<TableCell> cell = source() ? source()->row(this, row) : nullptr;
  offered_ = nullptr;
  if (!cell) return warn("a table has no cell for row %d", row);
  // The source may keep its rows itself, and give one that was shown elsewhere or lies among the used ones.
  std::erase(used_, cell);
  // One cell must not stand for two rows. This has to come before recycle(row), which would
  // otherwise reset this very cell and put it among the used ones.
  std::erase_if(cells_, [&](const auto& entry) { return entry.second == cell; });
  cell->removeFromParent(false);
  recycle(row);  // a source that reloads on the way has filled the place already

  cell->index_ = row;
  const Point start = offsetOfRow(row);
  // A cell is placed by its lower edge: in content of 150, a row of 60 that starts 40 from the top
  // stands at 50.
  const float up =
      fromTop() ? contentExtent().height - start.y - source()->rowSize(this, row).height : start.y;
  cell->setPosition(start.x, up);
  cells_[row] = cell;
  container()->add(cell);
}

void TableView::recycle(int row) {
  const auto it = cells_.find(row);
  if (it == cells_.end()) return;
  // Holds the cell once its entry is erased. The entry goes before the delegate is told, so a
  // callback that reloads doesn't recycle it twice.
  const RefPtr<TableCell> cell = it->second;
  cells_.erase(it);
  if (highlighted_ == cell) highlighted_ = nullptr;
  if (TableDelegate* told = tableDelegate()) told->rowRecycled(this, cell);
  cell->reset();
  // Its timers rest until it comes back, here or from whoever kept it.
  cell->removeFromParent(false);
  used_.push_back(cell);
}

// Null tells the source to make a new cell. Actions and timers of the former row end here.
TableCell* TableView::usedCell() {
  if (used_.empty()) return nullptr;
  offered_ = used_.back();
  used_.pop_back();
  offered_->stopActions();
  offered_->unscheduleAll();
  return offered_;
}

TableCell* TableView::cellAt(int row) const {
  const auto it = cells_.find(row);
  return it == cells_.end() ? nullptr : it->second.get();
}

void TableView::reload() {
  const RefPtr<TableView> keep(this);
  // Keeps fill from working while cells_ and starts_ don't match.
  loaded_ = false;
  while (!cells_.empty()) recycle(cells_.begin()->first);
  updateContentSize();
  loaded_ = true;
  // A layout that keeps its place may have become shorter.
  setOffset(rested(offset()));
}

// Asks the source for the cell again but doesn't measure: a row whose size has changed needs
// reload.
void TableView::updateRow(int row) {
  recycle(row);
  fill();
}

// --- Touches

TableCell* TableView::cellUnder(const Touch* touch) {
  const Point at = container()->toLocal(touch);
  const auto [width, height] = contentExtent();
  // The rectangle is checked first because rowAtOffset looks along one axis only.
  return Rect{0, 0, width, height}.contains(at) ? cellAt(rowAtOffset(fromStart(at))) : nullptr;
}

// Cleared before the delegate is told, so a repeated call returns null and tells nobody.
RefPtr<TableCell> TableView::unhighlight() {
  const RefPtr<TableCell> cell = highlighted_.get();
  highlighted_ = nullptr;
  if (TableDelegate* told = tableDelegate(); cell && told) told->rowUnhighlighted(this, cell);
  return cell;
}

// A tap on a button of a row is the button's alone.
static bool hitsButton(const Node* node, Point world) {
  // The search ends at a menu; a disabled one leaves the tap to the row.
  if (const auto* menu = dynamic_cast<const Menu*>(node)) return menu->enabled() && menu->buttonAt(world);
  const auto children = node->children();
  return std::any_of(children.begin(), children.end(),
                     [=](const auto& child) { return child->visible() && hitsButton(child, world); });
}

bool TableView::touchBegan(Touch* touch) {
  if (follows(touch)) return true;
  if (!ScrollView::touchBegan(touch)) return false;
  // True this early when the finger has stopped a fast view; such a touch highlights nothing.
  if (moved()) return true;
  if (const RefPtr<TableCell> cell = cellUnder(touch); cell && !hitsButton(cell, touch->location)) {
    highlighted_ = cell;
    if (TableDelegate* told = tableDelegate()) told->rowHighlighted(this, cell);
  }
  return true;
}

void TableView::touchMoved(Touch* touch) {
  const RefPtr<TableView> keep(this);
  ScrollView::touchMoved(touch);
  if (moved()) unhighlight();
}

void TableView::touchEnded(Touch* touch) {
  // Asked before ScrollView::touchEnded, which lets go of the finger.
  if (!follows(touch)) return;
  const RefPtr<TableView> keep(this);
  ScrollView::touchEnded(touch);
  const RefPtr<TableCell> cell = unhighlight();
  // No cell is left after a drag or a touch on a button, so neither counts as a tap on the row.
  if (!cell || cell->index() < 0 || !isTap(touch)) return;
  if (TableDelegate* told = tableDelegate()) told->rowTouched(this, cell);
}

void TableView::touchCancelled(Touch* touch) {
  if (!follows(touch)) return;
  const RefPtr<TableView> keep(this);
  ScrollView::touchCancelled(touch);
  unhighlight();
}

}  // namespace engine
