// What it costs to open a screen once its pictures are there: a panel with a list whose rows have a
// background, an icon, three texts and a button, up to its first frame.
#include <filesystem>

#include "Classes/STL/DVScrollView.h"
#include "Classes/STL/ListView.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/ui/common/DVUIController.h"
#include "benches/Bench.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"

namespace {

// Times the building of a whole screen up to its first frame, with a list that makes its rows on
// demand and with one whose rows are all made at once. open() puts a panel into a new scene and
// addRows() chooses the kind of list; both kinds fill their rows through fillRow(), so they differ
// only in how many they make and when. main() loads the atlas before any timing, so the reading of
// pictures is left out.
void fillRow(TableCell* cell, int row) {
  addFrame(cell, Style::Notice, {880, 84}, {450, 45});
  addIcon(cell, "icon_gold.png", {60, 45});
  addLabel(cell, "Player " + std::to_string(row), {110, 60}, {.anchor = {0, 0.5f}});
  addLabel(cell, std::to_string(row * 1234), {110, 28}, {.size = 20, .color = kPaleYellow});
  addLabel(cell, "Alliance", {420, 45}, {.fit = 200});
  addButton(cell, kYellowButton, "Visit", {760, 45}, {});
}

void addRows(Node* panel, int rows, bool atOnce) {
  const Rect place{30, 25, 900, 490};
  const Size size{900, 90};
  if (!atOnce) return void(addList(panel, place, size, rows, Callback<TableCell*, int>(fillRow)));
  auto* view = DVScrollView::create(place.size());
  view->setPosition(place.origin());
  // The full height has to be given by hand here: 200 rows of 90 make 18,000.
  view->setContentExtent({size.width, size.height * static_cast<float>(rows)});
  for (int row = 0; row < rows; ++row) {
    TableCell* cell = TableCell::create();
    // Row 0 stands at the lower edge and row 3 at 270, since y grows upwards.
    cell->setPosition(0, size.height * static_cast<float>(row));
    fillRow(cell, row);
    view->add(cell);
  }
  panel->add(view, 1);
}

void open(int rows, bool atOnce = false) {
  Scene* scene = Scene::create();
  auto* panel = DVUIController::create();
  addFrame(panel, Style::Field, {910, 500}, {480, 270});
  addRows(panel, rows, atOnce);
  scene->add(panel);
  Director::shared().replace(scene);
  Director::shared().frame(1 / 60.0f);
  // Whatever size the panel has after one frame of its opening, it is visited at full size.
  panel->setScale(1);
  // With drawing switched off in main(), this pass over the scene is made by hand to include the
  // cost of preparing the frame.
  Renderer::shared().beginFrame();
  scene->visit(Renderer::shared(), Transform{});
  Renderer::shared().endFrame();
}

}  // namespace

int main() {
  Files::shared().setPackagedDirectory(std::filesystem::absolute("build/content").string() + "/");
  Image::setPackKey(ServerSettings::shared().textureKey);
  Pictures::shared().loadAtlas("pvr/Main_UI.plist");
  Director::shared().setDrawing(false);
  Director::shared().start(nullptr, 960, 640);
  for (int rows : {200, 2000})
    bench::row("window opened " + std::to_string(rows), bench::fastest([&] { open(rows); }), "ms");
  // To be read against the first row, which has the same 200 rows made on demand.
  bench::row("window, all rows made", bench::fastest([] { open(200, true); }), "ms");
}
