// The desktop's window with its OpenGL context. The mouse is a finger; with Ctrl held a second one mirrors it
// about the window's middle, and both come down only when the mouse is dragged. Keys go to the edit box.
#pragma once

#include <functional>
#include <optional>

#include "engine/scene/Surface.h"

struct SDL_Window;
union SDL_Event;

namespace host {

class Window {
 public:
  bool open(int width, int height, bool headless);  // size of the window; the surface may have more pixels
  engine::Point pixels() const;

  // Hands waiting input to the game; without `input` only the window's closing counts, as under a script.
  // False when the window was closed.
  bool readEvents(bool input);
  void show();  // the frame just drawn, at most sixty a second

  std::function<void(bool seen)> onSeen;  // minimised, and shown again

 private:
  void handle(const SDL_Event& event);
  void touch(engine::Surface::Finger what, int x, int y);
  void drag(int x, int y);

  SDL_Window* window_ = nullptr;
  struct Place {
    int x, y;
  };
  std::optional<Place> pinch_;  // where the two fingers will come down
  bool second_ = false;
  double due_ = 0;
};

}  // namespace host
