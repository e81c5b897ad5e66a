// What a battle wins and loses in war points and contest points. Its result is the destruction from 0 to 1,
// and 0.5 more with the headquarters down; at 0.5 nothing changes hands.
#pragma once

inline constexpr float kBestResult = 1.5f, kWorstResult = 0;

struct WarStakes {
  int attacker = 0, defender = 0;  // their war points
  int headquartersLevel = 0;       // the attacker's: it caps what can be reached
  float fix = 1;                   // scales the attacker's gain
};

int attackerWarPoints(const WarStakes& stakes, float result);
int defenderWarPoints(const WarStakes& stakes, float result);
int contestPoints(int own, int other, float result);
