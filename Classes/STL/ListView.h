// A list whose rows are filled by a method of its window:
//
//   list_ = addList(this, {25, 40, 910, 470}, {910, 90}, count, call(this, &Shop::fillRow));
//   void Shop::fillRow(TableCell* row, int index) { addLabel(row, names_[index], {80, 45}); }
//
// The first rows are filled at once. A GridView puts as many cells into a row as fit: addList<GridView>(…).
// When the data has changed, `updateRow(index)` fills one row anew, and `setCount` or `reload` all of them.
#pragma once

#include <vector>

#include "Classes/STL/MultiColumnTableView.h"
#include "Classes/core/Prelude.h"

template <class Table>
class FilledTable : public Table, public TableSource, public TableDelegate {
 public:
  CREATE(FilledTable)
  bool init(Size view, Size row, int count, Callback<TableCell*, int> fill) {
    row_ = row;
    count_ = count;
    fill_ = std::move(fill);
    if (!Table::init(view, this, this, this)) return false;
    if (this->cells().empty()) this->reload();
    return true;
  }

  void setCount(int count) {
    count_ = count;
    this->reload();
  }
  // For rows of different sizes.
  void setSizes(std::vector<Size> sizes) {
    sizes_ = std::move(sizes);
    this->reload();
  }
  void setOnTouch(Callback<TableCell*, int> touched) { touched_ = std::move(touched); }

  int rowCount(TableView* table) override { return count_; }
  Size rowSize(TableView* table, int row) override {
    return row >= 0 && row < static_cast<int>(sizes_.size()) ? sizes_[static_cast<size_t>(row)] : row_;
  }
  TableCell* row(TableView* table, int index) override {
    TableCell* cell = this->usedCell();
    if (cell)
      cell->removeAll();
    else
      cell = TableCell::create();
    cell->setContentSize(rowSize(table, index));
    fill_(cell, index);
    return cell;
  }
  void rowTouched(TableView* table, TableCell* cell) override { touched_(cell, cell->index()); }

 private:
  Size row_;
  int count_ = 0;
  std::vector<Size> sizes_;
  Callback<TableCell*, int> fill_, touched_;
};

using ListView = FilledTable<TableView>;
using GridView = FilledTable<MultiColumnTableView>;

template <class List = ListView>
List* addList(Node* parent, Rect place, Size row, int count, Callback<TableCell*, int> fill, int z = 1) {
  List* list = List::create(place.size(), row, count, std::move(fill));
  list->setPosition(place.origin());
  parent->add(list, z);
  return list;
}
