// A surface without a display to draw on, one pixel a point unless a test says otherwise, and a resource
// folder of the test's own.
#pragma once

#include <GLES2/gl2.h>
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/draw/Renderer.h"
#include "engine/system/Files.h"
#include "tests/support/TempFolder.h"

class DrawStage : public testing::Test {
 protected:
  static constexpr int kWidth = 200, kHeight = 100;

  void SetUp() override {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    ASSERT_EQ(SDL_Init(SDL_INIT_VIDEO), 0) << SDL_GetError();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    window_ = SDL_CreateWindow("", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
    context_ = SDL_GL_CreateContext(window_);
    ASSERT_TRUE(context_) << SDL_GetError();
    renderer().start(kWidth, kHeight);
  }

  void TearDown() override {
    EXPECT_EQ(glGetError(), static_cast<GLenum>(GL_NO_ERROR));
    engine::ReleasePool::drain();
  }

  void loseContext() {
    SDL_GL_DeleteContext(context_);
    context_ = SDL_GL_CreateContext(window_);
    ASSERT_TRUE(context_) << SDL_GetError();
  }

  static engine::Renderer& renderer() { return engine::Renderer::shared(); }

  // Makes what was written the game's resource folder.
  void useFolder(int density, const std::string& fonts = "") const {
    folder_.put("resources.json",
                "{\"density\": " + std::to_string(density) + ", \"fonts\": [" + fonts + "]}");
    engine::Files::shared().setPackagedDirectory(folder_.path());
  }

  template <class Paint>
  static engine::Image frame(Paint paint) {
    renderer().beginFrame();
    paint();
    renderer().endFrame();
    return renderer().readPixels();
  }

  support::TempFolder folder_;

 private:
  SDL_Window* window_ = nullptr;
  SDL_GLContext context_ = nullptr;
};

// 0xRRGGBBAA of a pixel, counted from the lower left like points.
inline uint32_t pixel(const engine::Image& image, int x, int y) {
  const uint8_t* p = &image.rgba[(static_cast<size_t>(image.height - 1 - y) * image.width + x) * 4];
  return static_cast<uint32_t>(p[0]) << 24 | p[1] << 16 | p[2] << 8 | p[3];
}

// A picture of plain fields of the given size, row by row from the top.
inline engine::Image fields(int columns, int side, const std::vector<uint32_t>& colors) {
  engine::Image image{columns * side, static_cast<int>(colors.size()) / columns * side, {}};
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < image.width; ++x)
      for (int shift = 24; shift >= 0; shift -= 8)
        image.rgba.push_back(
            static_cast<uint8_t>(colors[static_cast<size_t>(y / side * columns + x / side)] >> shift));
  return image;
}
