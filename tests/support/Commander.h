// Leads the battle that is shown in place of the player, for tests and benches: drops units without touches,
// and says himself when it ends, so that no report comes in between. With him, armies and bases to fight.
#pragma once

#include <json/value.h>

#include <deque>
#include <set>
#include <string>
#include <vector>

#include "Classes/battle/BattleLogic.h"

namespace backend {
struct Tables;
}

namespace support {

const backend::Tables& tables();  // for making records as the server does

// Kinds and how many of each. Kinds are named as in the roster: "c1", "h101", heroes "h1", strikes "m2".
using Army = std::vector<std::pair<std::string, int>>;

// These change a log-in document. Whom an army does not name stays at home.
void giveArmy(Json::Value& account, const Army& army, int level = 5);
void giveAllies(Json::Value& account, const Army& allies, int level = 3);
struct Built {
  const char* category;
  const char* name;
  int level;
  int x, y;  // its first cell, from the middle of the grid
};
void giveBase(Json::Value& account, const std::vector<Built>& buildings);  // and nothing else

Point mapPoint(int x, int y);  // of a cell, counted from the middle of the grid

class Commander : public Object {
 public:
  static constexpr int kBattleMilliseconds = 180'000;

  struct Outcome {
    std::set<int> destroyed;     // bids
    int percent = 0, stars = 0;  // as the HUD shows them
    bool operator==(const Outcome&) const = default;
  };

  CREATE(Commander)
  bool init();

  // By the unit bar's key: "c1", "h11", "h1", "m2", "allenceSoldierbuild".
  void drop(const std::string& kind, Point point);
  // Troops from all four sides, one after the other; strikes then fall where the fight is.
  void dropAll(float secondsBetween = 0.15f);
  bool isOver() const;  // decided, or the time is up
  void end();           // the last upload and the end request
  Outcome outcome() const;

 private:
  void second();
  void dropNext();
  void unloadAlly();

  WeakPtr<BattleLogic> battle_;
  std::deque<std::string> orders_;
  int drops_ = 0;
};

}  // namespace support
