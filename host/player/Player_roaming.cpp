// A player without a plan, who finds what nobody thought of trying.
#include <map>
#include <random>

#include "engine/nodes/EditBox.h"
#include "engine/nodes/Menu.h"
#include "engine/scene/Director.h"
#include "host/player/Player.h"
#include "host/player/Screen.h"

namespace host {

namespace {

using engine::Point;
using Kind = Sight::Kind;

constexpr const char* kWords[] = {"Ada", "7", "hello there\n", "%s%n", "名前", "مرحبا", "'\"&=", " \n"};
constexpr double kWaits[] = {0.5, 1, 5, 30};

// The walk has a chance of its own: it does not depend on how often the game throws dice.
class Walk {
 public:
  explicit Walk(unsigned seed) : chance_(seed) {}

  size_t below(size_t count) { return chance_() % count; }

  Point anywhere() {
    const engine::Size size = engine::Director::shared().windowSize();
    const auto x = static_cast<float>(below(static_cast<size_t>(size.width)));
    return {x, static_cast<float>(below(static_cast<size_t>(size.height)))};
  }

  // One of those that were tried least.
  Point something() {
    const Screen screen;
    const engine::Node* window = screen.topWindow();
    std::vector<std::pair<int*, Point>> least;
    for (const Sight& sight : screen.sights()) {
      const auto* button = dynamic_cast<const engine::Button*>(sight.node.get());
      const bool acts =
          button ? button->enabled() : sight.kind == Kind::Field || sight.kind == Kind::Building;
      if (!acts || (window && !holds(window, sight.node)) || !screen.inView(sight)) continue;
      int& tries = tries_[sight.kind == Kind::Building ? sight.name : screen.describe(sight)];
      if (!least.empty() && tries < *least[0].first) least.clear();
      if (least.empty() || tries == *least[0].first) least.emplace_back(&tries, sight.whole.center());
    }
    if (least.empty()) return anywhere();
    const auto& [tries, place] = least[below(least.size())];
    ++*tries;
    return place;
  }

 private:
  std::mt19937 chance_;
  std::map<std::string, int> tries_;
};

}  // namespace

void Player::roam(int steps, unsigned seed) {
  Walk walk(seed);
  for (; steps > 0 && !engine::Director::shared().ended(); --steps) {
    const size_t percent = walk.below(100);
    if (engine::EditBox::current() && percent < 60) {
      type(kWords[walk.below(std::size(kWords))]);
    } else if (percent < 72) {
      tap(walk.something());
    } else if (percent < 80) {
      tap(walk.anywhere());
    } else if (percent < 85) {
      tap(walk.something(), 1.2);
    } else if (percent < 95) {
      const Point from = percent < 90 ? walk.something() : walk.anywhere();
      drag(from, walk.anywhere(), 0.25);
    } else {
      wait(kWaits[walk.below(std::size(kWaits))], 0.1);
    }
    // Now and then the next finger comes while a window is still popping in or closing.
    if (walk.below(5) > 0) wait(0.25);
  }
}

}  // namespace host
