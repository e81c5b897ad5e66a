#include "host/player/Player.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <thread>

#include "Classes/STL/Widgets.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "engine/base/Clock.h"
#include "engine/nodes/EditBox.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"
#include "host/Servers.h"
#include "host/player/Screen.h"

namespace host {

namespace {

using Kind = Sight::Kind;

constexpr double kSettle = 0.3;                 // seconds in which a window pops in
constexpr double kPatience = 3, kRetry = 0.25;  // seconds of trying in all, and between two tries
constexpr int kLongestList = 200;               // drags from end to end

int framesOf(double seconds) { return static_cast<int>(std::lround(seconds / kFrameSeconds)); }

std::string quoted(const Target& target) {
  return '"' + target.name + '"' + (target.neighbour.empty() ? "" : " beside \"" + target.neighbour + '"');
}

// The thing to put the finger on: a text on a button stands for the button.
const Sight& aimOf(const Screen& screen, const Sight& sight) {
  const Sight* button = screen.buttonOf(sight);
  return button ? *button : sight;
}

Point middleOf(const Sight& sight) { return (sight.shown.empty() ? sight.whole : sight.shown).center(); }

// What took the touch of the finger that is down in place of `aim`; empty when `aim` has it.
std::string whoTookIt(const Screen& screen, const Sight& aim) {
  const auto claimers = Touches::shared().claimers(0);
  if (claimers.empty()) return "nothing takes a touch there";
  // The node that must get the touch, where that is known.
  const Node* wanted = aim.kind == Kind::Button ? aim.node.get() : around<EditBox>(aim.node);
  if (!wanted)
    wanted =
        aim.onMap ? static_cast<const Node*>(around<GameBackground>(aim.node)) : around<TableView>(aim.node);
  const Node* taker = nullptr;
  for (const Node* claimer : claimers) {
    if (!claimer) return "";  // it has acted already, and is gone
    const auto* menu = dynamic_cast<const Menu*>(claimer);
    const Node* button = menu ? menu->buttonAt(middleOf(aim)) : nullptr;
    // A button that shrinks under the finger may have left the point.
    taker = button ? button : menu && aim.node->parent() == menu ? aim.node.get() : claimer;
    if (taker == wanted) return "";
  }
  const Sight* sight = screen.sightOf(taker);
  const bool below = holds(taker, aim.node) || holds(aim.node, taker) ||
                     (sight && sight < &aim && sight->window == aim.window);
  return !wanted && below ? "" : "the touch went to " + screen.describe(taker);
}

// Puts the finger down on `aim`; when something else takes the touch, lifts it again and says what that is.
std::string tryFinger(const Screen& screen, const Sight& aim) {
  if (!screen.inView(aim)) return "it is out of view";
  if (const auto* button = dynamic_cast<const Button*>(aim.node.get()); button && !button->enabled())
    return "it is disabled";
  Touches::shared().began(0, middleOf(aim));
  const std::string obstacle = whoTookIt(screen, aim);
  if (!obstacle.empty()) Touches::shared().cancelAll();
  return obstacle;
}

// A price that has only just come under the finger takes no touch: a player looks at it first.
bool wasTooHasty(const Sight& aim) {
  const auto* menu = aim.kind == Kind::Button ? dynamic_cast<const Menu*>(aim.node->parent()) : nullptr;
  return menu && !menu->touched();
}

// Moves the map, as a player would, until a building stands clear of the buttons at the window's edges.
void bringIntoView(const Target& target) {
  const Screen screen;
  const std::vector<const Sight*> found = screen.find(target);
  if (found.empty() || found[0]->kind != Kind::Building || screen.topWindow()) return;
  const Point place = found[0]->whole.center();
  const Point middle = Director::shared().center();
  if (place.distance(middle) < middle.y / 3) return;
  if (auto* map = const_cast<MapLayer*>(around<MapLayer>(found[0]->node)))
    map->centerOnPoint(map->toLocal(place));
}

}  // namespace

bool Player::fail(const std::string& why) {
  fault_ = why + "\nTo be seen:\n" + Screen().list();
  return false;
}

// --- Time

void Player::frame(double seconds) {
  waitForServers();
  if (staysAwake) noteScreenAction();
  Clock::advance(seconds);
  Director::shared().frame(static_cast<float>(seconds));
  if (afterFrame) afterFrame();
}

void Player::wait(double seconds, double step) {
  for (long left = std::lround(seconds / step); left > 0; --left) frame(step);
}

bool Player::waitUntil(const std::function<bool()>& done, double seconds) {
  constexpr int kFramesALook = 6;
  for (double waited = 0; !done(); waited += kFramesALook * kFrameSeconds) {
    if (waited >= seconds) return fail(formatText("Still not so after %g s.", seconds));
    // The chat's thread runs in the machine's time.
    if (waited > 1 && waited < 10) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    wait(kFramesALook * kFrameSeconds);
  }
  return true;
}

// --- Fingers at places

void Player::lift(Point where, double after) {
  wait(after);
  Touches::shared().ended(0, where);
  frame();
}

void Player::tap(Point where, double seconds) {
  Touches::shared().began(0, where);
  lift(where, seconds);
}

void Player::tapTwice(Point where) {
  for (int finger : {0, 1}) {
    Touches::shared().began(finger, where);
    Touches::shared().ended(finger, where);
  }
  frame();
}

void Player::glide(const std::vector<Way>& ways, double seconds, double holdFirst) {
  const auto each = [&](void (Touches::*step)(int, Point), float share) {
    int finger = 0;
    for (const auto& [from, to] : ways) (Touches::shared().*step)(finger++, lerp(from, to, share));
    frame();
  };
  each(&Touches::began, 0);
  wait(holdFirst);
  const int frames = std::max(1, framesOf(seconds));
  for (int i = 1; i <= frames; ++i) each(&Touches::moved, static_cast<float>(i) / static_cast<float>(frames));
  each(&Touches::ended, 1);
}

void Player::drag(Point from, Point to, double seconds, double holdFirst) {
  glide({{from, to}}, seconds, holdFirst);
}

void Player::pinch(Point a, Point b, float factor, double seconds) {
  const Point middle = lerp(a, b, 0.5f);
  glide({{a, lerp(middle, a, factor)}, {b, lerp(middle, b, factor)}}, seconds, 0);
}

// --- Fingers on things

std::string Player::obstacleTo(const Screen& screen, const Sight& sight) {
  const std::string obstacle = tryFinger(screen, aimOf(screen, sight));
  Touches::shared().cancelAll();
  return obstacle;
}

// Returns where the finger is now, or nothing when it could not be put down on the target.
std::optional<Point> Player::touchDown(const Target& target) {
  bringIntoView(target);
  const Screen screen;
  std::vector<const Sight*> found = screen.find(target);
  // A window's title often reads as its button does.
  std::stable_partition(found.begin(), found.end(),
                        [&](const Sight* sight) { return screen.buttonOf(*sight); });
  std::stable_partition(found.begin(), found.end(),
                        [&](const Sight* sight) { return screen.isSeen(*sight); });
  fault_ = found.empty() ? " There is none." : "";
  bool buttonSeen = false;
  for (const Sight* sight : found) {
    const Sight& aim = aimOf(screen, *sight);
    if (buttonSeen && aim.kind != Kind::Button) continue;
    buttonSeen = buttonSeen || (aim.kind == Kind::Button && screen.isSeen(*sight));
    std::string obstacle = tryFinger(screen, aim);
    if (obstacle.empty() && wasTooHasty(aim)) {
      Touches::shared().cancelAll();
      obstacle = "it has only just come there";
    }
    if (obstacle.empty()) return middleOf(aim);
    fault_ += "\n  " + screen.describe(aim) + ": " + obstacle;
    if (aim.kind == Kind::Building) break;
  }
  return std::nullopt;
}

bool Player::press(const Target& target, double seconds) {
  std::optional<Point> finger = touchDown(target);
  for (double waited = 0; !finger && waited < kPatience; waited += kRetry) {
    wait(kRetry);
    finger = touchDown(target);
  }
  if (!finger) return fail(quoted(target) + " cannot be pressed." + fault_);
  lift(*finger, seconds);
  wait(kSettle);
  return true;
}

bool Player::canPress(const Target& target) {
  const bool reached = touchDown(target).has_value();
  Touches::shared().cancelAll();
  return reached;
}

// Drags a list to its end and back to its start, until the target is seen.
bool Player::scrollThrough(const Node* node, const Target& target) {
  const WeakPtr<ScrollView> view = dynamic_cast<ScrollView*>(const_cast<Node*>(node));
  if (!view) return false;
  const Rect place = view->toWorldTransform().apply(Rect{0, 0, view->width(), view->height()});
  const bool sideways = view->direction() == ScrollView::Direction::Horizontal;
  const Point onwards = sideways ? Point{-place.width / 4, 0} : Point{0, place.height / 4};
  for (const Point way : {onwards, onwards * -1}) {
    for (int drags = 0; view && drags < kLongestList; ++drags) {
      const Point before = view->offset(), from = place.center() - way, to = place.center() + way;
      Touches::shared().began(0, from);
      Touches::shared().moved(0, place.center());
      Touches::shared().moved(0, to);
      lift(to, kSettle);  // a finger that has rested flings nothing
      wait(2 * kSettle);
      if (sees(target)) return true;
      if (view && view->offset().distance(before) < 1) break;
    }
  }
  return false;
}

bool Player::scrollTo(const Target& target) {
  if (sees(target)) return true;
  const Screen screen;
  for (const Sight& sight : screen.sights())
    if (sight.node->onStage() && dynamic_cast<ScrollView*>(sight.node.get()) && screen.isSeen(sight) &&
        scrollThrough(sight.node, target))
      return true;
  return fail(quoted(target) + " is in no list.");
}

bool Player::type(const std::string& text) {
  if (!EditBox::current()) return fail("No field is being edited.");
  for (size_t start = 0; start < text.size();) {
    const size_t end = std::min(text.find('\n', start), text.size());
    EditBox::typed(text.substr(start, end - start));
    if (end < text.size()) EditBox::returnPressed();
    start = end + 1;
  }
  return true;
}

// --- Eyes

const Sight* Player::seen(const Screen& screen, const Target& target) {
  for (const Sight* sight : screen.find(target))
    if (screen.isSeen(*sight)) return sight;
  return nullptr;
}

bool Player::sees(const Target& target) {
  bringIntoView(target);
  return seen(Screen(), target);
}

bool Player::expect(const Target& target, double seconds) {
  return waitUntil([&] { return sees(target); }, seconds) || fail(quoted(target) + " is not seen.");
}

bool Player::saveShot(const std::string& file) {
  Director::shared().setDrawing(true);
  Director::shared().frame(0);
  Director::shared().setDrawing(false);
  std::ofstream out(file, std::ios::binary);
  out << Renderer::shared().readPixels().encodePng();
  out.close();
  if (!out) fault_ = file + " can't be written.";
  return static_cast<bool>(out);
}

}  // namespace host
