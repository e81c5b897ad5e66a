// What frames cost: moving sprites, timers, actions and changing texts, each against a bare loop and growing
// from 1,000 to 100,000. Only the texts have a surface to be drawn on: elsewhere the driver's time is left
// out.
#include "benches/Bench.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"
#include "tests/support/Offscreen.h"

using namespace engine;

namespace {

// Times sprites, timers and actions at three sizes, each beside a plain loop over the same count,
// and then texts without such a loop. Each function builds its objects first, so that only the
// repeated work is timed, and prints its own row. The timers and the actions live in shared
// objects, so their functions clear them away before the next size. The texts come last, since
// they open the surface that the others do without.
struct Counter : Object {
  // Kept out of line so that the bare loop makes a real call for each counter, as the scheduler
  // does.
  [[gnu::noinline]] void tick(float seconds) { sum += seconds; }
  float sum = 0;
};

// Each run moves everything a little further, or a compiler would see that nothing changes.
float way = 0;

void drawOnce(Node* node) {
  Renderer& renderer = Renderer::shared();
  renderer.beginFrame();
  node->visit(renderer, Transform{});
  renderer.endFrame();
}

void sprites(int count) {
  RefPtr<Texture> sheet = Texture::create(Image{64, 64, std::vector<uint8_t>(64 * 64 * 4, 255)}, 1);
  RefPtr<Frame> frame = Frame::create(sheet, {8, 8, 32, 32});
  RefPtr<Node> scene = Node::create();
  std::vector<RefPtr<Sprite>> all;
  for (int i = 0; i < count; ++i) {
    all.push_back(Sprite::create(frame.get()));
    scene->add(all.back());
  }
  // Lets go of what the creation left in the pool, so that the timed runs do not pay for it.
  ReleasePool::drain();
  // Both loops take their positions from here, so they do the same arithmetic.
  auto place = [&](int i) { return Point{static_cast<float>(i % 960) + way, static_cast<float>(i % 640)}; };

  double nodes = bench::fastest([&] {
    way += 0.01f;
    for (int i = 0; i < count; ++i) all[static_cast<size_t>(i)]->setPosition(place(i));
    drawOnce(scene);
  });

  std::vector<Vertex> vertices(static_cast<size_t>(count) * 4);
  double bare = bench::fastest([&] {
    way += 0.01f;
    Vertex* v = vertices.data();
    // The frame starts at 8 and is 32 wide, so it ends at 40: on a sheet of 64 that is 0.125 to
    // 0.625.
    const float u0 = 8.f / 64, u1 = 40.f / 64;
    for (int i = 0; i < count; ++i, v += 4) {
      // The position is the middle of a sprite of 32 by 32; half of that leads to its corner.
      Point p = place(i) - Point{16, 16};
      v[0] = {p.x, p.y, u0, u1, {}};
      v[1] = {p.x + 32, p.y, u1, u1, {}};
      v[2] = {p.x, p.y + 32, u0, u0, {}};
      v[3] = {p.x + 32, p.y + 32, u1, u0, {}};
    }
    // Tells the compiler that the vertices may be read here. Without it the stores could be
    // removed as useless.
    asm volatile("" : : "r"(vertices.data()) : "memory");
  });
  bench::row("sprites " + std::to_string(count), nodes, "ms", bare);
}

void timers(int count) {
  std::vector<RefPtr<Counter>> all;
  for (int i = 0; i < count; ++i) {
    all.push_back(RefPtr<Counter>::adopt(new Counter));
    // The callback holds its target weakly: the counters live only through the list above, and a
    // dead one would make its timer do nothing.
    Scheduler::shared().schedule(call(all.back().get(), &Counter::tick));
  }
  double scheduled = bench::fastest([] { Scheduler::shared().advance(0.01f); });
  double bare = bench::fastest([&] {
    for (const auto& counter : all) counter->tick(0.01f);
  });
  bench::row("timers " + std::to_string(count), scheduled, "ms", bare);
  // Otherwise the run with 10,000 would also pay for these 1,000.
  for (const auto& counter : all) Scheduler::shared().unscheduleAll(counter);
  Scheduler::shared().advance(0);
}

void actions(int count) {
  RefPtr<Scene> scene = Scene::create();
  std::vector<RefPtr<Node>> all;
  for (int i = 0; i < count; ++i) {
    all.push_back(Node::create());
    scene->add(all.back());
    // The move lasts a million seconds, while 50 runs of 0.01 make half a second, so no action
    // ends while it is timed.
    all.back()->run(act::moveBy(1e6f, {1e6f, 1e6f}));
  }
  Director::shared().replace(scene);
  Director::shared().frame(0);
  double run = bench::fastest([] { Actions::shared().advance(0.01f); });
  double bare = bench::fastest([&] {
    way += 0.01f;
    for (const auto& node : all) node->setPosition(Point{way, way});
  });
  bench::row("actions " + std::to_string(count), run, "ms", bare);
  scene->removeAll();
  Actions::shared().advance(0);
}

// 200 numbers with an edge that change in one frame, drawn, with the driver's time.
void texts() {
  // Without a surface the row is left out and the program still ends normally.
  if (!support::openOffscreen(960, 640)) return;
  Renderer::shared().start(960, 640);
  Files::shared().setPackagedDirectory(std::filesystem::absolute("build/content").string() + "/");
  RefPtr<Node> scene = Node::create();
  std::vector<RefPtr<Label>> all;
  for (int i = 0; i < 200; ++i) {
    all.push_back(Label::create("0", 24.f));
    all.back()->setOutline(2.4f);
    scene->add(all.back());
  }
  // 50 runs of 200 labels count up to 110,000: every text is new, yet all keep six digits, so the
  // runs stay alike.
  int number = 100000;
  bench::row("texts 200", bench::fastest([&] {
               for (const auto& label : all) label->setText(std::to_string(++number));
               drawOnce(scene);
             }),
             "ms");
}

}  // namespace

int main() {
  Director::shared().setDrawing(false);
  Director::shared().start(nullptr, 960, 640);
  for (int count : {1000, 10000, 100000}) sprites(count);
  for (int count : {1000, 10000, 100000}) timers(count);
  for (int count : {1000, 10000, 100000}) actions(count);
  texts();
}
