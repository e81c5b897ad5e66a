/*
 * Opens a hidden window with an OpenGL ES 2.0 context through SDL, and logs SDL's error when that
 * fails.
 */
#include "tests/support/Offscreen.h"

#include <SDL2/SDL.h>

#include "engine/base/Log.h"

namespace support {

bool openOffscreen(int width, int height) {
  // Runs once: later calls return the first result, a failure too, and their width and height have
  // no effect.
  static const bool open = [=] {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_Window* window = nullptr;
    if (SDL_Init(SDL_INIT_VIDEO) == 0) {
      // SDL applies these attributes when the window is created, so they must come first.
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
      window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
    }
    if (window && SDL_GL_CreateContext(window)) return true;
    engine::log("no surface to draw on: %s", SDL_GetError());
    return false;
  }();
  return open;
}

}  // namespace support
