// The alliance's war and its instance. Each keeps one round in the alliance's record, under "war" and
// "instance".
#pragma once

#include "backend/actions/Actions.h"

namespace backend {

extern const std::vector<Action> kAllianceWarActions, kAllianceInstanceActions;

constexpr int64_t kFewestForEvents = 3;  // members

bool isNeighbour(const World& world, int64_t id);
// The neighbour who signs up an alliance in which no player has a post, as lists show him. Null for any
// other.
Json::Value neighbourInCharge(World& world, int64_t alliance);

// The neighbour makes one attack, if his alliance has signed up and he has a ticket left.
void fightInInstance(World& world, Json::Value& neighbour);

// Called at a log-in: they pay for what has ended meanwhile.
void closeWar(Call& call);
void closeInstance(Call& call);

}  // namespace backend
