// A player without a plan, who finds what nobody thought of trying.
#include <algorithm>
#include <map>
#include <random>
#include <set>

#include "engine/nodes/EditBox.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Director.h"
#include "host/player/Player.h"
#include "host/player/Screen.h"

namespace host {

namespace {

using engine::Point;
using Kind = Sight::Kind;

constexpr const char* kWords[] = {"Ada", "7", "hello there\n", "%s%n", "名前", "مرحبا", "'\"&=", " \n"};
constexpr double kWaits[] = {0.5, 1, 5, 30};
constexpr const char* kWaysOut[] = {"cancel", "close", "back"};  // in the names of their pictures
constexpr int kPatience = 20;                                    // touches in one window

struct Choice {
  std::string name;
  Point place;
};

std::string windowOf(const Screen& screen) {
  const engine::Node* window = screen.topWindow();
  return window ? typeid(*window).name() : "";
}

bool acts(const Sight& sight) {
  if (const auto* button = dynamic_cast<const engine::Button*>(sight.node.get())) return button->enabled();
  return sight.kind == Kind::Field || sight.kind == Kind::Building ||
         dynamic_cast<const engine::TableCell*>(sight.node.get());
}

std::vector<Choice> choicesOn(const Screen& screen) {
  const engine::Node* window = screen.topWindow();
  const std::string where = windowOf(screen);  // every window has the same button to close it
  std::vector<Choice> choices;
  for (const Sight& sight : screen.sights()) {
    if (!acts(sight) || (window && !holds(window, sight.node)) || !screen.inView(sight)) continue;
    const std::string name = sight.kind == Kind::Building ? sight.name : screen.describe(sight);
    choices.push_back({where + name, sight.whole.center()});
  }
  return choices;
}

bool isWayOut(const std::string& name) {
  return std::ranges::any_of(kWaysOut, [&](const char* word) { return name.find(word) != name.npos; });
}

// Keeps only those that fit, if there are any.
void prefer(std::vector<Choice>& choices, const std::function<bool(const Choice&)>& fits) {
  if (std::ranges::any_of(choices, fits)) std::erase_if(choices, std::not_fn(fits));
}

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

  // One of those that were tried least. What the last touch has brought up often comes first, and the way
  // out when the walk has been in one window for long.
  Point something() {
    const Screen screen;
    std::vector<Choice> choices = choicesOn(screen);
    const std::set<std::string> before = std::exchange(known_, {});
    for (const Choice& choice : choices) known_.insert(choice.name);
    if (++stays_[windowOf(screen)] % kPatience == 0)
      prefer(choices, [](const Choice& choice) { return isWayOut(choice.name); });
    else if (below(3) > 0)
      prefer(choices, [&](const Choice& choice) { return !before.contains(choice.name); });
    if (choices.empty()) return anywhere();

    const auto tries = [this](const Choice& choice) { return tries_[choice.name]; };
    const int least = tries(std::ranges::min(choices, {}, tries));
    prefer(choices, [&](const Choice& choice) { return tries(choice) == least; });
    const Choice& chosen = choices[below(choices.size())];
    ++tries_[chosen.name];
    return chosen.place;
  }

 private:
  std::mt19937 chance_;
  std::map<std::string, int> tries_, stays_;  // by choice; by window
  std::set<std::string> known_;               // the choices of the last look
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
