/*
 * Drives a table of thirty rows on a test stage and checks which cells exist, where they stand and
 * what the delegate hears. One object is both source and delegate: it hands out cells, counts
 * those it had to make and adds each event to a string, which the tests compare and clear.
 * Fingers, frames and direct offsets move the table, and a reload follows each change of the row
 * count. The content is 1400 high, as every three rows take 40 + 40 + 60, so a view of 140 holds
 * exactly three rows at either end.
 */
#include "engine/nodes/TableView.h"

#include <gmock/gmock.h>
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// Fills a table with rows 40 high, every third one 60, and writes down what the table tells it.
class Source : public Object, public TableSource, public TableDelegate {
 public:
  int rowCount(TableView*) override { return count; }
  Size rowSize(TableView*, int row) override { return {200, row % 3 == 2 ? 60.0f : 40.0f}; }
  TableCell* row(TableView* table, int row) override {
    // Null means that no cell is spare, so made counts just the cells that reuse could not supply.
    TableCell* cell = table->usedCell();
    if (!cell) cell = TableCell::create(), ++made;
    return cell;
  }
  void rowTouched(TableView* table, TableCell* cell) override {
    story += "t" + std::to_string(cell->index());
    if (onTouch) onTouch(table);
  }
  void rowHighlighted(TableView*, TableCell* cell) override { story += "h" + std::to_string(cell->index()); }
  // Leaves out the index, so a whole tap on row 0 reads h0ut0: highlighted, unhighlighted, then
  // touched.
  void rowUnhighlighted(TableView*, TableCell* cell) override { story += "u"; }

  int count = 30, made = 0;
  std::string story;
  std::function<void(TableView*)> onTouch;
};

// A grid of three columns 60 wide and rows 50 high, which keeps its place when it is loaded again.
class Grid : public TableView {
 public:
  CREATE(Grid)

 protected:
  void updateContentSize() override {
    // Rounds up to whole lines: 20 cells give (20 + 2) / 3 = 7 lines, 350 high.
    setContentExtent({180, 50.0f * static_cast<float>((rowCount() + 2) / 3)});
  }
  // Measured from the top down, while positions count from the bottom up. Cell 4 is at (60, 50)
  // here and stands at y = 350 - 50 - 50 = 250.
  Point offsetOfRow(int row) override {
    return {60.0f * static_cast<float>(row % 3), 50.0f * static_cast<float>(row / 3)};
  }
  // Inverse of offsetOfRow, but it may name a cell past the count: with 20 cells the point (170,
  // 330) gives 2 + 6 * 3 = 20, which the table has to turn down.
  int rowAtOffset(Point at) override { return static_cast<int>(at.x / 60) + static_cast<int>(at.y / 50) * 3; }
};

class GridSource : public Source {
 public:
  Size rowSize(TableView*, int) override { return {60, 50}; }
};

std::vector<int> rows(const TableView* table) {
  std::vector<int> result;
  for (const auto& [row, cell] : table->cells()) {
    EXPECT_EQ(cell->index(), row);
    EXPECT_TRUE(cell->parent());
    result.push_back(row);
  }
  return result;
}

using testing::ElementsAre;

class TableTest : public support::Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    source_ = RefPtr<Source>::adopt(new Source);
    table_ = TableView::create(Size{200, 140}, source_, source_, source_);
    scene()->add(table_);
  }

  RefPtr<Source> source_;
  RefPtr<TableView> table_;
};

TEST_F(TableTest, OnlyRowsInViewExistAndAreUsedAgain) {
  EXPECT_THAT(rows(table_), ElementsAre(0, 1, 2));
  EXPECT_EQ(table_->cellAt(0)->position(), (Point{0, 1400 - 40}));
  EXPECT_EQ(table_->cellAt(2)->position(), (Point{0, 1400 - 140}));
  EXPECT_EQ(table_->offset().y, 140 - 1400);

  // Steps of 7 are far less than a row, so the whole list passes through the view, and at most 5
  // cells must serve all 30 rows.
  for (float y = table_->offset().y; y < 0; y += 7) table_->setOffset({0, y});
  table_->setOffset({0, 0});
  EXPECT_THAT(rows(table_), ElementsAre(27, 28, 29));
  EXPECT_LE(source_->made, 5);

  source_->count = 1;
  table_->reload();
  EXPECT_THAT(rows(table_), ElementsAre(0));
  // One row of 40 in a view of 140 leaves 140 - 40 = 100 below it, hence the positive offset.
  EXPECT_EQ(table_->offset().y, 100) << "a short list stands at the top";
  source_->count = 0;
  table_->reload();
  EXPECT_TRUE(table_->cells().empty());
}

TEST_F(TableTest, TapChoosesARowAndADragDoesNot) {
  tap({100, 130});
  EXPECT_EQ(source_->story, "h0ut0");
  source_->story.clear();

  // A move of 7 still counts as a tap; the move of 15 further down becomes a scroll, which takes
  // the highlight off and touches no row.
  began({100, 30}), moved({100, 37}), ended({100, 37});
  EXPECT_EQ(source_->story, "h2ut2") << "moved a little";
  source_->story.clear();

  began({100, 30}), moved({100, 45}), frame(0.5f), ended({100, 45});
  EXPECT_EQ(source_->story, "h2u");
  source_->story.clear();

  // Loading returns the list to its top after the drag, so that y = 110 falls in row 0, which
  // covers 100 to 140.
  table_->reload();
  table_->setScrollEnabled(false);
  tap({100, 110});
  EXPECT_EQ(source_->story, "h0ut0") << "rows take taps without scrolling";
  source_->story.clear();

  source_->count = 1;
  table_->reload();
  tap({100, 50});
  EXPECT_EQ(source_->story, "") << "below the last row";
}

TEST_F(TableTest, FingerThatStopsAFlingChoosesNothing) {
  began({100, 10});
  for (int i = 1; i <= 6; ++i) frame(), moved({100, 10 + 20.0f * static_cast<float>(i)});
  ended({100, 130});
  frame();
  source_->story.clear();
  // This tap lands while the list still glides and does no more than stop it. The next 0.2 s show
  // that it stays put, and only then does a tap choose a row.
  tap({100, 70});
  EXPECT_EQ(source_->story, "");
  const Point stopped = table_->offset();
  frame(0.2f);
  EXPECT_EQ(table_->offset(), stopped);
  tap({100, 70});
  EXPECT_NE(source_->story, "");
}

TEST_F(TableTest, TouchedRowMayReloadOrRemoveTheTable) {
  source_->onTouch = [](TableView* table) { table->reload(); };
  tap({100, 130});
  EXPECT_THAT(rows(table_), ElementsAre(0, 1, 2));
  // The scene and the test both let go while the table is still calling its delegate, so the table
  // has to outlive that call.
  source_->onTouch = [this](TableView* table) { table->removeFromParent(), table_ = nullptr; };
  tap({100, 130});
  EXPECT_FALSE(table_);
}

TEST_F(TableTest, FallsSilentWhenItsSourceDies) {
  // Drops the reference that kept the source alive; the table must not rely on it afterwards.
  source_ = nullptr;
  frame();
  table_->setOffset({0, 0});
  tap({100, 130});
  table_->reload();
  EXPECT_TRUE(table_->cells().empty());
}

TEST_F(TableTest, RunsUpFromTheBottomOrSideways) {
  table_->setFromTop(false);
  table_->reload();
  EXPECT_EQ(table_->offset().y, 0);
  EXPECT_EQ(table_->cellAt(0)->position(), (Point{0, 0}));
  EXPECT_EQ(table_->cellAt(1)->position(), (Point{0, 40}));

  // A width of 450 shows rows 0 and 1 whole and 50 of row 2.
  TableView* strip = TableView::create(Size{450, 100}, source_, source_);
  strip->setDirection(ScrollView::Direction::Horizontal);
  strip->reload();
  EXPECT_THAT(rows(strip), ElementsAre(0, 1, 2));
  EXPECT_EQ(strip->cellAt(1)->position(), (Point{200, 0}));
  EXPECT_EQ(strip->minOffset().x, 450 - 30 * 200);
}

TEST_F(TableTest, GridOverridesTheLayoutAndKeepsItsPlace) {
  const auto source = RefPtr<GridSource>::adopt(new GridSource);
  source->count = 20;
  Grid* grid = Grid::create(Size{180, 100}, source, source, source);
  grid->setPosition(300, 0);
  scene()->add(grid);
  grid->setOffset({0, 100 - 350});
  EXPECT_THAT(rows(grid), ElementsAre(0, 1, 2, 3, 4, 5));
  EXPECT_EQ(grid->cellAt(4)->position(), (Point{60, 250}));
  tap({300 + 90, 20});
  EXPECT_EQ(source->story, "h4ut4");

  grid->setOffset({0, 0});
  EXPECT_THAT(rows(grid), ElementsAre(15, 16, 17, 18, 19));
  grid->reload();
  EXPECT_EQ(grid->offset().y, 0);
  EXPECT_THAT(rows(grid), ElementsAre(15, 16, 17, 18, 19));
  tap({300 + 170, 20});
  EXPECT_EQ(source->story, "h4ut4") << "no cell at the end of the last row";
}

TEST_F(TableTest, AcceptsRowsThatTheSourceKeeps) {
  class Keeper : public Source {
   public:
    TableCell* row(TableView*, int row) override {
      // Passes over usedCell and keeps one cell a row, so the table must show the very cell it was
      // given.
      auto& cell = kept[row];
      if (!cell) cell = TableCell::create();
      return cell;
    }
    std::map<int, RefPtr<TableCell>> kept;
  };
  const auto keeper = RefPtr<Keeper>::adopt(new Keeper);
  TableView* table = TableView::create(Size{200, 140}, keeper, keeper, keeper);
  scene()->add(table);
  // Goes to the far end and back, so that rows return after they have left the view.
  for (float y : {-1260.0f, -600.0f, 0.0f, -600.0f, -1260.0f}) {
    table->setOffset({0, y});
    for (const auto& [row, cell] : table->cells()) EXPECT_EQ(cell, keeper->kept[row]);
  }
  EXPECT_THAT(rows(table), ElementsAre(0, 1, 2));
}

}  // namespace
