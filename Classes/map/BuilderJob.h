// A job for a builder, on its way from the player's touch to its start: an upgrade, a new building, the
// removal of an obstacle, a hero's training.
//
//   BuilderJob(building).begin();
//
// The player hears first what cannot be helped, then what gold can help, and last that all builders are busy.
// Each yes asks everything anew, for the world has gone on under the offer, and nothing is taken before the
// last answer. A price that has risen meanwhile is shown again.
#pragma once

#include <climits>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class DVBuilding;
class HeroModel;
struct Cost;

class BuilderJob {
 public:
  explicit BuilderJob(DVBuilding* building, HeroModel* hero = nullptr);

  // To what the player has agreed.
  struct Agreed {
    int rest = 0;         // gold for what is missing of the price
    int builder = -1;     // gold for a builder; -1: he has not been asked
    int price = INT_MAX;  // the amount that he has seen, unless he has just pressed it
  };
  void begin(Agreed agreed) const;
  void begin() const { begin({}); }
  Cost cost() const;

 private:
  struct Kind;
  const Kind& kind() const;
  bool isNewBuilding() const;
  void closeHeroPage() const;

  WeakPtr<DVBuilding> building_;  // or
  WeakPtr<HeroModel> hero_;
};
