// A table of equal cells with several of them in a row, or in a column when it runs sideways.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/TableView.h"

class MultiColumnTableView : public TableView {
 public:
  CREATE(MultiColumnTableView)
  using TableView::init;
  bool init(Size view, TableSource* source, Object* owner,
            TableDelegate* delegate = nullptr);  // loads its cells at once
  void setColCount(int count);  // only for the direction "both"; otherwise as many columns as fit
  int getColCount() const { return columns_; }
  Point getTouchPoint() const { return lastTouch(); }

 protected:
  void updateContentSize() override;
  Point offsetOfRow(int cell) override;
  int rowAtOffset(Point offset) override;
  virtual float heightForRows() const { return height(); }
  virtual bool startsAnew() { return std::exchange(before_, direction()) != direction(); }

 private:
  struct Grid {
    Size cell, room;  // a cell stands in the middle of its room
  };
  Grid grid();

  int columns_ = 1;  // rows, when it runs sideways
  std::optional<Direction> before_;
};

// The same, but a zoom changes how many rows fit, and a change of direction does not scroll it to its start.
class DVMultiColumnTableView : public MultiColumnTableView {
 public:
  CREATE(DVMultiColumnTableView)

 protected:
  float heightForRows() const override { return height() / zoom(); }
  bool startsAnew() override { return false; }
};
