// What a device gives the game: a drawing surface, frames, fingers, background and foreground. The phone's
// renderer comes in through the Java class com.pexal.engine.Surface, the desktop's window and script call the
// functions directly. All on the rendering thread.
#pragma once

#include <functional>

#include "engine/base/Geometry.h"
#include "engine/scene/Application.h"

namespace engine {

class Surface {
 public:
  enum class Finger { Down, Moved, Up };

  // To be called each time a drawing surface has been made. The first one launches the application; after a
  // later one the OpenGL context is new, and only what it held is made again. The game exports
  // `Java_com_pexal_engine_Surface_created(JNIEnv*, jclass, jint width, jint height)` and calls this.
  static void created(int width, int height, const std::function<Application*()>& makeApplication);
  static void resized(int width, int height);

  static void frame();  // with the time that has passed since the last one

  // In pixels of the surface, from its upper left corner.
  static void touch(Finger what, int finger, Point pixel);
  static void cancelTouches();

  static void paused();  // the game is no longer seen
  static void resumed();
};

}  // namespace engine
