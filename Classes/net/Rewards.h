// Rewards in the server's replies, into the own base's inventory.
#pragma once

#include <json/value.h>

// [{"name", "num", "n": {"level"} or "gtime"}, …], without a word to the player: the windows show them.
void addRewards(const Json::Value& entries);
// The same with a toast that sums them up.
void addRewardsWithToast(const Json::Value& entries);
