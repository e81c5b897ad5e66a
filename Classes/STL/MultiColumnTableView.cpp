/*
 * Lays equal cells out in a grid and answers the base table's questions about it.
 * updateContentSize settles the number of columns and the extent; offsetOfRow and rowAtOffset then
 * translate between index and place through the same grid, so they depend on it having run. The
 * size of cell 0 stands for all cells.
 */
#include "Classes/STL/MultiColumnTableView.h"

#include <algorithm>

bool MultiColumnTableView::init(Size view, TableSource* source, Object* owner, TableDelegate* delegate) {
  if (!TableView::init(view, source, owner, delegate)) return false;
  // Asks the source for its data at once, so the source must be ready before this call;
  // FilledTable sets its count and fill method first.
  reload();
  return true;
}

void MultiColumnTableView::setColCount(int count) {
  // At least 1, because the layout divides by it.
  columns_ = std::max(count, 1);
  if (direction() == Direction::Both) reload();
}

void MultiColumnTableView::updateContentSize() {
  const int count = rowCount();
  const Size cell = count > 0 ? source()->rowSize(this, 0) : Size{};
  const float scale = zoom() > 0 ? zoom() : 1;
  const bool sideways = direction() == Direction::Horizontal;
  const auto fitting = [](float room, float size) {
    return size > 0 ? std::max(1, static_cast<int>(room / size)) : 1;
  };
  if (sideways) columns_ = fitting(heightForRows(), cell.height);
  if (direction() == Direction::Vertical) columns_ = fitting(width() / scale, cell.width);

  // Rounded up, so a last line that is partly filled counts: 7 cells in 3 columns give (7 + 2) / 3
  // = 3 lines.
  const auto lines = static_cast<float>((count + columns_ - 1) / columns_);
  const auto across = static_cast<float>(columns_);
  const float before = contentExtent().height;
  setContentExtent(sideways ? Size{std::max(lines * cell.width, width() / scale), across * cell.height}
                            : Size{std::max(across * cell.width, width() / scale), lines * cell.height});
  if (startsAnew())
    setOffset({0, sideways ? 0 : minOffset().y});
  else if (!sideways)
    setOffset(offset() + Point{0, (before - contentExtent().height) * scale});  // keeps the same cells on top
}

// Spare width is shared among the columns: cells 200 wide in a content of 690 make 3 columns with
// rooms of 230, and 15 points stay free on either side of a cell.
MultiColumnTableView::Grid MultiColumnTableView::grid() {
  const Size cell = rowCount() > 0 ? source()->rowSize(this, 0) : Size{1, 1}, content = contentExtent();
  const auto across = static_cast<float>(columns_);
  return {cell, direction() == Direction::Horizontal ? Size{cell.width, content.height / across}
                                                     : Size{content.width / across, cell.height}};
}

Point MultiColumnTableView::offsetOfRow(int index) {
  const auto [cell, room] = grid();
  const auto line = static_cast<float>(index / columns_), place = static_cast<float>(index % columns_);
  if (direction() == Direction::Horizontal)
    return {line * room.width, place * room.height + (room.height - cell.height) / 2};
  return {place * room.width + (room.width - cell.width) / 2, line * room.height};
}

int MultiColumnTableView::rowAtOffset(Point offset) {
  const auto [cell, room] = grid();
  if (room.width <= 0 || room.height <= 0) return -1;
  if (direction() == Direction::Horizontal)
    return static_cast<int>((offset.y - (room.height - cell.height) / 2) / room.height) +
           static_cast<int>(offset.x / room.width) * columns_;
  return static_cast<int>((offset.x - (room.width - cell.width) / 2) / room.width) +
         static_cast<int>(offset.y / room.height) * columns_;
}
