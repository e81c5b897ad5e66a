// Plays the running game with fingers, through the real touch dispatch, and moves the held clock on: under
// the tests' fixture and the input script alike. What cannot be done answers false, and fault() says why.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "host/player/Target.h"

namespace host {

class Screen;
struct Sight;

constexpr double kFrameSeconds = 1.0 / 60;

class Player {
 public:
  using Point = engine::Point;
  using Way = std::pair<Point, Point>;

  std::function<void()> afterFrame;
  bool staysAwake = false;  // the game does not count waiting as being idle

  const std::string& fault() const { return fault_; }

  // --- Time. What was asked of the servers is answered before the clock moves on, however long it takes.
  void frame(double seconds = kFrameSeconds);
  void wait(double seconds, double step = kFrameSeconds);
  bool waitUntil(const std::function<bool()>& done, double seconds);

  // --- Fingers at places
  void tap(Point where, double seconds = 3 * kFrameSeconds);
  void tapTwice(Point where);  // both arrive before the next frame
  void drag(Point from, Point to, double seconds, double holdFirst = 0);
  void pinch(Point a, Point b, float factor, double seconds);  // about the middle between them

  // --- Fingers on things: they wait a little for the target, and for what follows from the touch
  bool press(const Target& target, double seconds = 3 * kFrameSeconds);
  bool canPress(const Target& target);
  bool scrollTo(const Target& target);
  bool type(const std::string& text);  // "\n" is the return key

  // --- Eyes
  static const Sight* seen(const Screen& screen, const Target& target);
  static bool sees(const Target& target);
  bool expect(const Target& target, double seconds);
  bool saveShot(const std::string& file);  // needs an OpenGL context

  // Why a finger on the middle of the sight does not reach it; empty when it does. Nothing stays pressed.
  static std::string obstacleTo(const Screen& screen, const Sight& sight);

 private:
  bool fail(const std::string& why);
  std::optional<Point> touchDown(const Target& target);
  void lift(Point where, double after);
  void glide(const std::vector<Way>& ways, double seconds, double holdFirst);
  bool scrollThrough(const engine::Node* view, const Target& target);

  std::string fault_;
};

}  // namespace host
