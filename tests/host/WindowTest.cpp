// The desktop's mouse as the game feels it.
#include "host/Window.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include "tests/support/Stage.h"

using testing::ElementsAre;

namespace {

struct Glass : engine::Layer {
  CREATE(Glass)
  bool touchBegan(engine::Touch* touch) override { return note("down", touch); }
  void touchMoved(engine::Touch* touch) override { note("moved", touch); }
  void touchEnded(engine::Touch* touch) override { note("up", touch); }
  bool note(const std::string& what, const engine::Touch* touch) {
    // Kind and finger number only, such as "down 0"; places are not compared.
    heard.push_back(what + " " + std::to_string(touch->id));
    return true;
  }
  std::vector<std::string> heard;
};

class Mouse : public support::Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    ASSERT_TRUE(window.open(960, 640, true));
    glass = Glass::create();
    glass->setTouchEnabled(true);
    show(glass);
  }
  void TearDown() override {
    // The modifier state belongs to SDL and not to the window, so Ctrl would stay down for the
    // next test.
    SDL_SetModState(KMOD_NONE);
    Stage::TearDown();
  }

  // What the game has heard once the event is handled.
  std::vector<std::string> after(Uint32 type, int x, int y) {
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) {
      // A motion event carries the buttons held during it; with the left one set it is a drag
      // rather than a hover.
      event.motion.state = SDL_BUTTON_LMASK;
      event.motion.x = x;
      event.motion.y = y;
    } else {
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = x;
      event.button.y = y;
    }
    // SDL copies the event into its queue, so a local one will do.
    SDL_PushEvent(&event);
    EXPECT_TRUE(window.readEvents(true));
    // Empties the record while returning it, so each call reports only what its own event caused.
    return std::exchange(glass->heard, {});
  }

  host::Window window;
  engine::RefPtr<Glass> glass;
};

}  // namespace

TEST_F(Mouse, IsAFinger) {
  EXPECT_THAT(after(SDL_MOUSEBUTTONDOWN, 100, 100), ElementsAre("down 0"));
  EXPECT_THAT(after(SDL_MOUSEMOTION, 200, 100), ElementsAre("moved 0"));
  EXPECT_THAT(after(SDL_MOUSEBUTTONUP, 200, 100), ElementsAre("up 0"));
}

TEST_F(Mouse, WithCtrlTwoFingersComeDownOnlyToMove) {
  SDL_SetModState(KMOD_LCTRL);
  EXPECT_THAT(after(SDL_MOUSEBUTTONDOWN, 100, 100), ElementsAre()) << "resting, they would drop troops";
  // A single pixel of movement is enough to bring both fingers down, and the same event then moves
  // them.
  EXPECT_THAT(after(SDL_MOUSEMOTION, 101, 100), ElementsAre("down 0", "down 1", "moved 0", "moved 1"));
  EXPECT_THAT(after(SDL_MOUSEBUTTONUP, 101, 100), ElementsAre("up 0", "up 1"));

  // The middle of the 960 by 640 window. Ten pixels from it no finger has come down, so the
  // release has none to lift.
  after(SDL_MOUSEBUTTONDOWN, 480, 320);
  EXPECT_THAT(after(SDL_MOUSEMOTION, 490, 320), ElementsAre()) << "so close, they would seem to rest";
  EXPECT_THAT(after(SDL_MOUSEBUTTONUP, 490, 320), ElementsAre());
}
