// What a player pays in gold for what he lacks or will not wait for.
#pragma once

int goldForShortfall(int amount);      // of ra or rb
int goldForRareShortfall(int amount);  // of rc
inline int goldForResource(int amount) { return amount == 0 ? 0 : goldForShortfall(amount); }
// For raising many walls at once: the more the storages hold, the cheaper.
int goldForWalls(float ra, int capacity);

int goldForTime(int seconds);
int goldForBuildSpeedUp(int seconds);  // the last minutes are free with a VIP level
int goldForHeroSpeedUp(int seconds);   // with the discount of the own VIP level
