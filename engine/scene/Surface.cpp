/*
 * Forwards what the device reports to the shared Director and Touches, and keeps only the
 * application and the time of the last frame. The first call of created sets both, so it has to
 * come before frame; later calls only restore the surface.
 */
#include "engine/scene/Surface.h"

#include "engine/base/Clock.h"
#include "engine/base/RenderThread.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"

namespace engine {

namespace {

Application* application = nullptr;  // lives as long as the process
double lastFrame = 0;

}  // namespace

void Surface::created(int width, int height, const std::function<Application*()>& makeApplication) {
  RenderThread::claim();
  if (application) {
    Director::shared().surfaceRestored(width, height);
    return;
  }
  application = makeApplication();
  lastFrame = Clock::steady();
  Director::shared().start(application, width, height);
}

void Surface::resized(int width, int height) { Director::shared().resize(width, height); }

void Surface::frame() {
  const double now = Clock::steady();
  Director::shared().frame(static_cast<float>(now - lastFrame));
  // The time read at the start is kept, so the work done in this frame counts towards the next
  // step.
  lastFrame = now;
}

void Surface::touch(Finger what, int finger, Point pixel) {
  // Touches compares distances in design points, so pixels are converted here.
  const Point where = Director::shared().toDesign(pixel.x, pixel.y);
  switch (what) {
    case Finger::Down:
      return Touches::shared().began(finger, where);
    case Finger::Moved:
      return Touches::shared().moved(finger, where);
    case Finger::Up:
      return Touches::shared().ended(finger, where);
  }
}

void Surface::cancelTouches() { Touches::shared().cancelAll(); }

void Surface::paused() { Director::shared().enterBackground(); }

void Surface::resumed() { Director::shared().enterForeground(); }

}  // namespace engine
