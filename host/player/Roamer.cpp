#include "host/player/Roamer.h"

#include <algorithm>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/nodes/EditBox.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Director.h"
#include "host/player/Player.h"
#include "host/player/Screen.h"

namespace host {

namespace {

using Kind = Sight::Kind;

constexpr const char* kWords[] = {"Ada", "7", "hello there\n", "%s%n", "名前", "مرحبا", "'\"&=", " \n"};
constexpr double kWaits[] = {0.5, 1, 5, 30};
constexpr double kSettle = 0.3, kCoarseFrame = 0.1;  // seconds
constexpr int kPatience = 25;                        // touches in one window before the walk leaves it
constexpr int kFairShare = 100;                      // a window may get one more for each of so many in all
constexpr int kLongestWayHome = 150;                 // tries
constexpr int kDull = 3;                             // boredom added to a choice that shows nothing new

constexpr char kOwnBase[] = "(own base)", kLoading[] = "(loading)", kDoor[] = "(door)";

constexpr const char* kPicturesOut[] = {"cancel", "back_button", "btn_back", "chatLeftBtn"};
constexpr const char* kTextsOut[] = {"battle.end", "battle.goHome", "gohome"};

struct Choice {
  std::string name;
  const Sight* sight;
  bool leadsOut = false;
};

// The name of the top window, or without one of the place.
std::string hauntOf(const Screen& screen) {
  constexpr const char* kPlaces[] = {"(nowhere)",      kOwnBase,          "(stage)",
                                     "(another base)", "(alliance base)", "(war map)"};
  if (const Node* window = screen.topWindow()) return classOf(window);
  if (MainLoadingLayer::instance()) return kLoading;
  if (DVLoadingDoor::standsIn(Director::shared().running())) return kDoor;
  const DvGM* game = DvGM::shared();
  if (game->getCurNewTask()) return "(tutorial)";
  return CommandUI::shareInstance() && game->getIsReplay() ? "(replay)" : kPlaces[game->getCurPlace()];
}

bool acts(const Sight& sight) {
  if (sight.kind == Kind::Button) return static_cast<const Button*>(sight.node.get())->enabled();
  return sight.kind == Kind::Field || sight.kind == Kind::Building ||
         (sight.kind == Kind::Other && dynamic_cast<const TableCell*>(sight.node.get()));
}

bool leadsOut(const Sight& part) {
  if (part.kind == Kind::Text)
    return std::ranges::any_of(kTextsOut, [&](const char* key) { return part.name == tr(key); });
  return std::ranges::any_of(kPicturesOut,
                             [&](const char* word) { return part.name.find(word) != part.name.npos; });
}

// A choice is known again by its pictures and its rough place, since texts count down and lists scroll.
Choice choiceOf(const Screen& screen, const Sight& sight, const std::string& haunt) {
  constexpr float kRough = 80;
  Choice choice{haunt + sight.name, &sight};
  if (sight.kind == Kind::Building) return choice;
  const Sight* const end = screen.sights().data() + screen.sights().size();
  for (const Sight* part = &sight + 1; part != end && holds(sight.node, part->node); ++part) {
    if (sight.kind != Kind::Button) break;
    if (part->isPicture()) choice.name += part->name;
    choice.leadsOut = choice.leadsOut || leadsOut(*part);
  }
  const Point place = sight.whole.center() * (1 / kRough);
  if (!sight.onMap) choice.name += formatText(" %.0f %.0f", place.x, place.y);
  return choice;
}

std::vector<Choice> choicesOn(const Screen& screen, const std::string& haunt) {
  const Node* window = screen.topWindow();
  const bool pans = haunt == kOwnBase && !DvGM::shared()->getInEquipTask();  // the map, to any building
  std::vector<Choice> choices;
  for (const Sight& sight : screen.sights())
    if (acts(sight) && (!window || holds(window, sight.node)) &&
        ((pans && sight.kind == Kind::Building) || screen.inView(sight)))
      choices.push_back(choiceOf(screen, sight, haunt));
  return choices;
}

// Keeps only the choices that fit, if there are any.
void prefer(std::vector<Choice>& choices, const std::function<bool(const Choice&)>& fits) {
  if (std::ranges::any_of(choices, fits)) std::erase_if(choices, std::not_fn(fits));
}

void preferLeast(std::vector<Choice>& choices, std::map<std::string, int>& counts) {
  const auto count = [&](const Choice& choice) { return counts[choice.name]; };
  const int least = count(std::ranges::min(choices, {}, count));
  prefer(choices, [&](const Choice& choice) { return count(choice) == least; });
}

// Moves the map to the building and returns where that is then.
Point panTo(const Sight& building) {
  auto* map = const_cast<MapLayer*>(around<MapLayer>(building.node));
  const Point place = map->toLocal(building.whole.center());
  if (!DvGM::shared()->getInEquipTask()) map->centerOnPoint(place);
  return map->toWorld(place);
}

bool isHome(Player& player) {
  if (Director::shared().paused() || MainLoadingLayer::instance()) return false;
  if (DVLoadingDoor::standsIn(Director::shared().running())) return false;
  const DvGM* game = DvGM::shared();
  if (game->getCurNewTask() || game->getInEquipTask()) return true;
  return game->getCurPlace() == kPlaceOwnBase && !Screen().topWindow() &&
         player.canPress("mainui_btn_setup.png");
}

}  // namespace

Point Roamer::anywhere() {
  const Size size = Director::shared().windowSize();
  const auto x = static_cast<float>(below(static_cast<size_t>(size.width)));
  return {x, static_cast<float>(below(static_cast<size_t>(size.height)))};
}

// The place of one of the least boring choices. What the last touch has brought up often comes first, and the
// way out only when the walk has been in one window for long, or has seen all of it.
Point Roamer::something() {
  const Screen screen;
  const std::string haunt = hauntOf(screen);
  stay_ = std::exchange(haunt_, haunt) == haunt ? stay_ + 1 : 0;
  std::vector<Choice> choices = choicesOn(screen, haunt);
  const bool atBuilding = std::exchange(atBuilding_, false);
  if (choices.empty()) return anywhere();

  const std::set<std::string> before = std::exchange(known_, {});
  for (const Choice& choice : choices) known_.insert(choice.name);
  const auto fresh = [&](const Choice& choice) { return !before.contains(choice.name); };
  const auto untried = [&](const Choice& choice) { return !choice.leadsOut && boredom_[choice.name] == 0; };
  if (std::ranges::none_of(choices, [&](const Choice& choice) { return fresh(choice) && untried(choice); }))
    boredom_[chosen_] += kDull;

  const bool stale =
      std::ranges::none_of(choices, untried) || haunts_[haunt] > kPatience + touches_ / kFairShare;
  const bool leaves = stay_ >= kPatience || (stale && below(3) == 0);
  prefer(choices, [&](const Choice& choice) { return choice.leadsOut == leaves; });
  if (atBuilding || below(3) > 0) prefer(choices, fresh);
  preferLeast(choices, boredom_);
  const Choice& choice = choices[below(choices.size())];
  chosen_ = choice.name;
  ++boredom_[chosen_];
  if (choice.sight->kind != Kind::Building || haunt != kOwnBase) return choice.sight->whole.center();
  atBuilding_ = true;
  return panTo(*choice.sight);
}

void Roamer::touch() {
  constexpr double kLongPress = 1.2, kStroke = 0.2;
  const size_t percent = atBuilding_ ? 0 : below(100);
  if (percent < 64) {
    player_.tap(something());
  } else if (percent < 72) {
    player_.tapTwice(something());
  } else if (percent < 85) {
    player_.tap(anywhere());
  } else if (percent < 88) {
    player_.tap(something(), kLongPress);
  } else if (percent < 99) {
    const Point from = percent < 93 ? something() : anywhere();
    player_.drag(from, anywhere(), kStroke);
  } else {
    const Point one = anywhere();
    player_.pinch(one, anywhere(), below(2) == 0 ? 0.5f : 1.5f, kStroke);
  }
  ++touches_;
  if (!haunt_.empty()) ++haunts_[haunt_];
}

void Roamer::roam(int steps) {
  for (; steps > 0 && !Director::shared().ended(); --steps) {
    const size_t percent = below(100);
    if (EditBox::current() && percent < 60)
      player_.type(kWords[below(std::size(kWords))]);
    else if (percent < 97)
      touch();
    else
      player_.wait(kWaits[below(std::size(kWaits))], kCoarseFrame);
    // Now and then the next finger comes while a window is still popping in or closing.
    if (below(5) > 0 || atBuilding_) player_.wait(kSettle, kCoarseFrame);
    if (haunt_ == kDoor || haunt_ == kLoading) player_.wait(3 * kSettle, kCoarseFrame);
  }
}

// Taps a way out that has not been tried often, or else any button of the window, which may be a question to
// be answered; now and then a place anywhere, which closes a popup.
void Roamer::tryWayOut(std::map<std::string, int>& tries) {
  constexpr int kTrust = 2;  // tries before a way out counts as a dead end
  Point place = anywhere();
  {
    const Screen screen;
    std::vector<Choice> choices = choicesOn(screen, hauntOf(screen));
    prefer(choices, [&](const Choice& choice) { return choice.leadsOut && tries[choice.name] < kTrust; });
    std::erase_if(choices, [&](const Choice& choice) {
      return choice.sight->kind != Kind::Button || !(choice.leadsOut || choice.sight->window);
    });
    if (!choices.empty() && below(4) > 0) {
      preferLeast(choices, tries);
      const Choice& choice = choices[below(choices.size())];
      ++tries[choice.name];
      place = choice.sight->whole.center();
    }
  }
  player_.tap(place);
}

bool Roamer::goHome() {
  std::map<std::string, int> tries;
  for (int left = kLongestWayHome; left > 0; --left) {
    player_.wait(2 * kSettle, kCoarseFrame);
    if (isHome(player_)) return true;
    if (left % kPatience == 0) tries.clear();  // a way out may have waited for an answer
    tryWayOut(tries);
  }
  return false;
}

}  // namespace host
