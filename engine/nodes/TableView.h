// Rows from a data source; only those in view exist, and used ones are offered again.
#pragma once

#include <map>
#include <vector>

#include "engine/nodes/ScrollView.h"

namespace engine {

class TableView;

class TableCell : public Node {
 public:
  CREATE(TableCell)
  int index() const { return index_; }   // -1 while it is not in view
  virtual void reset() { index_ = -1; }  // it went out of view

 private:
  friend class TableView;
  int index_ = -1;
};

class TableSource {
 public:
  virtual ~TableSource() = default;
  virtual int rowCount(TableView* table) = 0;
  virtual Size rowSize(TableView* table, int row) = 0;
  // The row's cell: a used one from `table->usedCell()`, filled anew, a fresh one, or one kept by the source.
  virtual TableCell* row(TableView* table, int row) = 0;
};

class TableDelegate : public ScrollDelegate {
 public:
  virtual void rowTouched(TableView* table, TableCell* cell) {}  // a tap that moved less than 10 units
  virtual void rowHighlighted(TableView* table, TableCell* cell) {}
  virtual void rowUnhighlighted(TableView* table, TableCell* cell) {}
  virtual void rowRecycled(TableView* table, TableCell* cell) {}
};

class TableView : public ScrollView {
 public:
  CREATE(TableView)
  using ScrollView::init;
  // The owner is the object that is source and delegate (or holds them): when it dies, the table falls
  // silent.
  bool init(Size view, TableSource* source, Object* owner, TableDelegate* delegate = nullptr);

  using ScrollView::setDelegate;
  void setDelegate(TableDelegate* delegate, Object* owner) { ScrollView::setDelegate(delegate, owner); }

  // Rows run down from the top (the usual), or up from the bottom. Rows that run sideways and are lower than
  // the view stand on its bottom unless `fromTop` is set.
  void setFromTop(bool fromTop);
  void reload();  // updateContentSize also takes it back to the start
  void updateRow(int row);
  TableCell* usedCell();
  TableCell* cellAt(int row) const;  // null when it is not in view
  const std::map<int, RefPtr<TableCell>>& cells() const { return cells_; }

  void setDirection(Direction direction) override;
  void onEnter() override;
  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void touchCancelled(Touch* touch) override;

 protected:
  // The layout: grids override it to arrange their cells otherwise. Places count from the start (the left, or
  // the top); the table applies its fill order to the results.
  virtual void updateContentSize();
  virtual Point offsetOfRow(int row);
  virtual int rowAtOffset(Point offset);  // -1 beyond the last

  int rowCount();
  void offsetChanged() override { fill(); }
  TableSource* source() const { return source_.get(); }

 private:
  struct Rows {
    int first, last;
  };
  bool fromTop() const { return fromTop_.value_or(direction() != Direction::Horizontal); }
  Point fromStart(Point inContainer) const;
  Rows rowsInView();
  void fill();
  void show(int row);
  void recycle(int row);
  TableCell* cellUnder(const Touch* touch);
  RefPtr<TableCell> unhighlight();
  TableDelegate* tableDelegate() const { return dynamic_cast<TableDelegate*>(delegate()); }

  Delegate<TableSource> source_;
  std::optional<bool> fromTop_;
  bool loaded_ = false;
  std::vector<float> starts_;  // where each row begins; one more for the end
  std::map<int, RefPtr<TableCell>> cells_;
  std::vector<RefPtr<TableCell>> used_;
  RefPtr<TableCell> offered_;  // taken from the used ones for the row being filled
  WeakPtr<TableCell> highlighted_;
};

}  // namespace engine
