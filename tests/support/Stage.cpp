/*
 * Drives the engine's Director by hand, so that a test decides when time passes. SetUp holds the
 * clock and seeds chance before it starts the Director and shows an empty scene; from then on
 * frame advances clock and Director by the same step. TearDown ends the scenes before the clock
 * follows real time again. DrawnStage opens the OpenGL context ahead of all this and switches
 * drawing on just for a shot.
 */
#include "tests/support/Stage.h"

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Touches.h"
#include "engine/system/Files.h"
#include "tests/support/Offscreen.h"

namespace support {

using engine::Director;

namespace {

constexpr int kWidth = 960, kHeight = 640;

}  // namespace

void holdTimeAndChance() {
  engine::Clock::hold(1'700'000'000'000'000);
  engine::Random::seed(1);
}

void usePackagedResources() {
  // The path is resolved against the working directory, so the tests have to be started in the
  // folder that holds build/content.
  engine::Files::shared().setPackagedDirectory(std::filesystem::absolute("build/content").string() + "/");
}

void endScenes() {
  engine::Touches::shared().cancelAll();
  Director::shared().end();
  Director::shared().frame(0);
}

void Stage::SetUp() {
  holdTimeAndChance();
  Director& director = Director::shared();
  director.setDrawing(false);
  director.start(nullptr, kWidth, kHeight);
  director.setDesign({kWidth, kHeight}, Director::Policy::FixedHeight);
  show();
}

void Stage::TearDown() {
  endScenes();
  engine::Clock::follow();
}

void Stage::frame(float seconds) {
  engine::Clock::advance(seconds);
  Director::shared().frame(seconds);
}

void Stage::frames(int count, float seconds) {
  while (count-- > 0) frame(seconds);
}

engine::Scene* Stage::show(engine::Node* content) {
  engine::Scene* scene = engine::Scene::create();
  if (content) scene->add(content);
  Director::shared().replace(scene);
  frame(0);
  return scene;
}

void Stage::tap(engine::Point where) {
  began(where);
  ended(where);
}

void Stage::began(engine::Point where, int finger) { engine::Touches::shared().began(finger, where); }
void Stage::moved(engine::Point where, int finger) { engine::Touches::shared().moved(finger, where); }
void Stage::ended(engine::Point where, int finger) { engine::Touches::shared().ended(finger, where); }

void DrawnStage::SetUp() {
  // A failed ASSERT leaves this function at once, so the Director is not started without a
  // context.
  ASSERT_TRUE(openOffscreen(kWidth, kHeight));
  usePackagedResources();
  Stage::SetUp();
}

engine::Image DrawnStage::shot() {
  Director::shared().setDrawing(true);
  // A frame of no length draws the scene as it stands, without moving the clock.
  frame(0);
  Director::shared().setDrawing(false);
  return engine::Renderer::shared().readPixels();
}

uint32_t DrawnStage::pixel(const engine::Image& image, engine::Point where) {
  // Design points count upwards and image rows downwards: in an image 640 high, y = 0 is row 639
  // and y = 639 is row 0. A point outside gives 0, the same as a fully transparent black pixel.
  int x = static_cast<int>(where.x), y = image.height - 1 - static_cast<int>(where.y);
  if (x < 0 || y < 0 || x >= image.width || y >= image.height) return 0;
  const uint8_t* p =
      &image.rgba[(static_cast<size_t>(y) * static_cast<size_t>(image.width) + static_cast<size_t>(x)) * 4];
  return static_cast<uint32_t>(p[0]) << 24 | static_cast<uint32_t>(p[1]) << 16 |
         static_cast<uint32_t>(p[2]) << 8 | p[3];
}

}  // namespace support
