/*
 * Opens an SDL window with an OpenGL ES 2 context and turns SDL's events into touches, text and
 * size changes for the engine. It has to be opened with success before frames are shown or events
 * are read. Mouse places arrive in the window's units and are scaled to pixels on their way to the
 * surface. A press keeps its state from button down to button up: whether a second finger mirrors
 * it, and whether both are still held back. A signal ends the loop the same way as closing the
 * window, through a flag looked at when events are read.
 */
#include "host/Window.h"

#include <SDL.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <string>

#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/nodes/EditBox.h"
#include "engine/scene/Director.h"
#include "host/player/Player.h"

namespace host {

using engine::Clock;
using engine::EditBox;
using engine::Point;
using engine::Surface;

namespace {

// A type that a signal handler may write. It is never cleared, so once it is set every later
// readEvents answers false.
volatile std::sig_atomic_t ending = 0;

void askedToEnd(int signal) {
  ending = 1;
  std::signal(signal, SIG_DFL);  // asked twice, it ends at once
}

}  // namespace

bool Window::open(int width, int height, bool headless) {
  if (headless) {
    // Override priority beats a driver named in the environment. SDL reads the hint while it
    // starts video, so it must be set before SDL_Init.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
  }
  // Ctrl-C and its like close the window. Java would end the process under the running game.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  // A signal that was already ignored when the process started, as SIGHUP is under nohup, goes
  // back to being ignored.
  for (const int signal : {SIGINT, SIGTERM, SIGHUP})
    if (std::signal(signal, askedToEnd) == SIG_IGN) std::signal(signal, SIG_IGN);
  // SDL is told that the program has its own main, without which SDL_Init may refuse on some
  // platforms.
  SDL_SetMainReady();
  bool ready = SDL_Init(SDL_INIT_VIDEO) == 0;
  // Without a display SDL falls back to drivers that show nothing.
  if (ready && !headless && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
    const std::string driver = SDL_GetCurrentVideoDriver();
    ready = driver != "offscreen" && driver != "dummy";
    // Sets the text that the shared failure message below prints; with ready false no window is
    // created.
    if (!ready) SDL_SetError("there is no display; --headless needs none");
  }
  // SDL applies these when it creates the window and context, so they must come first.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  if (ready) {
    window_ = SDL_CreateWindow("Dovrane", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  }
  if (!window_ || !SDL_GL_CreateContext(window_)) {
    std::fprintf(stderr, "No window: %s\n", SDL_GetError());
    return false;
  }
  engine::Renderer::shared().batchLessWithoutGraphicsCard();
  // SDL 2 may start with text input on; it stays off until an edit box asks for the keyboard.
  SDL_StopTextInput();
  // The callback keeps this pointer, so the Window must stay where it is in memory for as long as
  // an edit box may call it.
  EditBox::onKeyboard([this](bool shown, engine::Rect field) {
    if (!shown) return SDL_StopTextInput();
    // Where an input method may put its list of words.
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    const engine::Size design = engine::Director::shared().windowSize();
    const float scaleX = static_cast<float>(width) / design.width,
                scaleY = static_cast<float>(height) / design.height;
    // SDL counts y from the top, the field from the bottom. With a design height of 640 and a
    // scale of 2, a field at y 125 and 50 high gets its top at (640 - 125 - 50) * 2 = 930.
    const SDL_Rect place = {static_cast<int>(field.x * scaleX),
                            static_cast<int>((design.height - field.y - field.height) * scaleY),
                            static_cast<int>(field.width * scaleX), static_cast<int>(field.height * scaleY)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
  });
  return true;
}

Point Window::pixels() const {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

void Window::show() {
  SDL_GL_SwapWindow(window_);
  // Waits only for what is left until the frame is due. Due at 10.010 and swapped at 10.004, it
  // sleeps about 6 ms, and the next is due a sixtieth later. A frame that comes at 10.100 makes
  // the next due at once, but lost frames aren't made up in a burst.
  const double left = due_ - Clock::steady();
  if (left > 0) SDL_Delay(static_cast<Uint32>(left * 1000));
  due_ = std::max(due_ + kFrameSeconds, Clock::steady());
}

bool Window::readEvents(bool input) {
  if (ending) return false;
  // The queue is emptied even when input is ignored, so a request to quit is still found; the
  // other events are then dropped.
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (event.type == SDL_QUIT) return false;
    if (input) handle(event);
  }
  return true;
}

void Window::touch(Surface::Finger what, int x, int y) {
  int width = 1, height = 1;
  SDL_GetWindowSize(window_, &width, &height);
  const Point pixel = pixels();
  // On a dense display the surface has more pixels than the window has units. With 960 by 640
  // units and 1920 pixels across, (100, 200) becomes (200, 400), and its mirror is (1720, 880).
  const float scale = pixel.x / static_cast<float>(width);
  const Point where = {static_cast<float>(x) * scale, static_cast<float>(y) * scale};
  Surface::touch(what, 0, where);
  if (second_) Surface::touch(what, 1, {pixel.x - where.x, pixel.y - where.y});
}

// Two fingers that rest, or that are so close that they seem to rest, would drop troops.
void Window::drag(int x, int y) {
  if (pinch_) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    // The mirror of x is width - x, so the fingers are |2x - width| apart. In a 960 by 640 window,
    // (500, 330) gives 40, below the limit of 64, so the start moves along with the mouse; (520,
    // 330) gives 80 and lets both come down.
    const int apart = std::max(std::abs(2 * pinch_->x - width), std::abs(2 * pinch_->y - height));
    if (apart < height / 10) {
      pinch_ = Place{x, y};
      return;
    }
    // Down goes to the stored place and the move below to the present one, so the fingers move as
    // soon as they land.
    touch(Surface::Finger::Down, pinch_->x, pinch_->y);
    pinch_.reset();
  }
  touch(Surface::Finger::Moved, x, y);
}

void Window::handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      // Ctrl counts only at the press. Letting go of it midway leaves the second finger in place,
      // so that finger gets its Up too.
      second_ = (SDL_GetModState() & KMOD_CTRL) != 0;
      if (!second_) return touch(Surface::Finger::Down, event.button.x, event.button.y);
      pinch_ = Place{event.button.x, event.button.y};
      return;
    case SDL_MOUSEMOTION:
      if (event.motion.state & SDL_BUTTON_LMASK) drag(event.motion.x, event.motion.y);
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      // While pinch_ is still set no finger has come down, so there is none to lift.
      if (!pinch_) touch(Surface::Finger::Up, event.button.x, event.button.y);
      pinch_.reset();
      return;
    case SDL_TEXTINPUT:
      return EditBox::typed(event.text.text);
    case SDL_TEXTEDITING:
      return EditBox::composing(event.edit.text);
    case SDL_KEYDOWN:
      // These keys don't come as text input. Repeats count as well, so holding backspace goes on
      // erasing.
      if (event.key.keysym.sym == SDLK_BACKSPACE) EditBox::erase();
      if (event.key.keysym.sym == SDLK_RETURN || event.key.keysym.sym == SDLK_KP_ENTER)
        EditBox::returnPressed();
      return;
    case SDL_WINDOWEVENT:
      break;
    default:
      return;
  }
  switch (event.window.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: {
      // Asks for pixels because the event itself carries the size in window units.
      const Point size = pixels();
      return Surface::resized(static_cast<int>(size.x), static_cast<int>(size.y));
    }
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // The release of the button may never arrive once another window has the focus.
      return Surface::cancelTouches();
    case SDL_WINDOWEVENT_MINIMIZED:
      // onSeen must have been set by now, since calling an empty std::function throws.
      return onSeen(false);
    case SDL_WINDOWEVENT_RESTORED:
      return onSeen(true);
  }
}

}  // namespace host
