// What a battle pays for what it has taken and won. The defender loses the plain loot; the attacker's harvest
// boost and the event for battles add to it, for metal, oil and war points, where he fights against players.
#pragma once

#include "Classes/battle/BattleMode.h"
#include "Classes/core/Resource.h"

class BattlePay {
 public:
  BattlePay() = default;
  // Reads the boost, which no revenge has. Ask when the battle is set up: who begins it with a boost keeps
  // it.
  explicit BattlePay(BattleMode mode);

  // With the boost: as the report and the log say it, who name the event's factor beside it.
  Resources boosted(Resources loot) const;
  int boosted(int points) const;
  float lootFactor() const;  // of the event; 1 without one
  float pointFactor() const;
  // All that comes home where there is room.
  Resources paid(const Resources& loot) const;
  int paid(int points) const;

 private:
  bool againstPlayer_ = false;
  float ra_ = 1, rb_ = 1, points_ = 1;
};

// An amount that has been won, as far as it finds room at home.
struct Stored {
  int named = 0;  // times the event's factor, this is what the storages take
  int lost = 0;
};
Stored storedAtHome(Resource resource, int won, float factor);
