// Functions handed over to the rendering thread; the director runs them at the start of the next frame, in
// order.
#pragma once

#include <functional>

namespace engine {

class RenderThread {
 public:
  static void claim();                               // the calling thread is the rendering thread from now on
  static bool isCurrent();                           // true as well while none is claimed
  static void post(std::function<void()> function);  // from any thread
  static void runPosted();
};

}  // namespace engine
