// A player without a plan, who finds what nobody thought of trying. The chance is his own: his way does not
// depend on how often the game throws dice.
#pragma once

#include <map>
#include <random>
#include <set>
#include <string>

#include "engine/base/Geometry.h"

namespace host {

class Player;

class Roamer {
 public:
  Roamer(Player& player, unsigned seed) : player_(player), chance_(seed) {}

  void roam(int steps);  // taps, holds, drags, words and waits
  // Takes the ways out that the screen offers, until the own base lies open or a guide has taken over. False
  // when there is a screen that cannot be left.
  bool goHome();

  int touches() const { return touches_; }                              // while roaming
  const std::map<std::string, int>& haunts() const { return haunts_; }  // those touches by window or place

 private:
  using Point = engine::Point;

  size_t below(size_t count) { return chance_() % count; }
  Point anywhere();
  Point something();
  void touch();
  void tryWayOut(std::map<std::string, int>& tries);

  Player& player_;
  std::mt19937 chance_;
  int touches_ = 0;
  std::map<std::string, int> haunts_;
  std::map<std::string, int> boredom_;  // by choice
  std::set<std::string> known_;         // the choices at the last look
  std::string haunt_, chosen_;          // the place, and what was tapped there, at the last look
  bool atBuilding_ = false;             // a building was tapped last: a button of its bar comes next
  int stay_ = 0;                        // looks since the haunt has changed
};

}  // namespace host
