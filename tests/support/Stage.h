// What a test of scenes stands on: a held clock, seeded chance, a window of 960 x 640 points with an empty
// scene, and the end of a frame. DrawnStage adds OpenGL without a display and the game's resource folder.
#pragma once

#include <gtest/gtest.h>

#include "engine/draw/Image.h"
#include "engine/scene/Director.h"

namespace support {

inline constexpr const char* kLanguages[] = {"English", "Chinese", "Korean", "Arabic", "Japanese", "Russian"};

// The steps of a stage, for fixtures that start otherwise.
void holdTimeAndChance();
void usePackagedResources();
void endScenes();

class Stage : public testing::Test {
 protected:
  static constexpr float kFrame = 1.0f / 60;

  void SetUp() override;
  void TearDown() override;

  static void frame(float seconds = kFrame);              // clock and game go on together
  static void frames(int count, float seconds = kFrame);  // that many, each so long
  static engine::Scene* scene() { return engine::Director::shared().running(); }
  static engine::Scene* show(engine::Node* content = nullptr);  // in a new scene, entered when this returns

  // One finger that stays where it is between two frames.
  static void tap(engine::Point where);
  static void began(engine::Point where, int finger = 0);
  static void moved(engine::Point where, int finger = 0);
  static void ended(engine::Point where, int finger = 0);
};

class DrawnStage : public Stage {
 protected:
  void SetUp() override;

  static engine::Image shot();  // of the next frame, one pixel a point
  // 0xRRGGBBAA at a design point
  static uint32_t pixel(const engine::Image& image, engine::Point where);
};

}  // namespace support
