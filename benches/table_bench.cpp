// What a long list costs: opening it, and each frame while it is dragged from one end to the other.
#include <filesystem>

#include "benches/Bench.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"

using namespace engine;

namespace {

// Rows as the game's lists have them: a background and three texts, filled anew when a row is used again.
class Rows : public Object, public TableSource {
 public:
  explicit Rows(int count) : count_(count) {}
  int rowCount(TableView*) override { return count_; }
  Size rowSize(TableView*, int) override { return {900, 60}; }
  // A cell is built only when the table has none to give back. The texts are set in either case,
  // since a used cell still shows its former row.
  TableCell* row(TableView* table, int row) override {
    TableCell* cell = table->usedCell();
    if (!cell) {
      cell = TableCell::create();
      NineSlice* background = NineSlice::create(frame_.get());
      background->setContentSize({900, 56});
      cell->add(background);
      // The number of the text is also its tag, by which it is found again below.
      for (int text = 0; text < 3; ++text) cell->add(Label::create("", 24.0f), 1, text);
    }
    for (int text = 0; text < 3; ++text)
      cell->child<Label>(text)->setText("Player " + std::to_string(row * 3 + text));
    return cell;
  }

 private:
  int count_;
  // One white picture for the backgrounds of all rows, made once with the source.
  RefPtr<Frame> frame_ =
      Frame::whole(Texture::create(Image{30, 30, std::vector<uint8_t>(30 * 30 * 4, 255)}, 1));
};

void table(int count) {
  // Declared before the table and so destroyed after it: the table is given plain pointers to the
  // rows.
  const auto rows = RefPtr<Rows>::adopt(new Rows(count));
  RefPtr<TableView> table;
  const double opened = bench::fastest([&] {
    // Assigning the new table lets go of the one before, so the opening also pays for closing the
    // last.
    table = TableView::create(Size{900, 500}, rows.get(), rows.get());
    table->reload();
    ReleasePool::drain();
  });
  bench::row("table opened " + std::to_string(count), opened, "ms");

  constexpr int kFrames = 200;
  // The offset runs from -way to 0. 200 rows of 60 are 12,000 high, which leaves about 11,500
  // beyond a view of 500, or 57.5 a frame. With 2,000 rows each frame moves about 600, so the
  // whole view is filled anew.
  const float way = -table->minOffset().y;
  const double scrolled = bench::fastest(
      [&] {
        for (int frame = 0; frame <= kFrames; ++frame) {
          table->setOffset({0, -way + way * static_cast<float>(frame) / kFrames});
          Renderer::shared().beginFrame();
          table->visit(Renderer::shared(), Transform{});
          Renderer::shared().endFrame();
          // Drained after each frame, so that the cells and texts let go while dragging do not
          // pile up over the 200 frames.
          ReleasePool::drain();
        }
      },
      10);
  bench::row("table scrolled " + std::to_string(count), scrolled / kFrames, "ms");
}

}  // namespace

int main() {
  Files::shared().setPackagedDirectory(std::filesystem::absolute("build/content").string() + "/");
  for (int count : {200, 2000}) table(count);
}
