// The alliance's war and its instance. Each keeps one round in the alliance's record, under "war" and
// "instance".
#pragma once

#include "backend/actions/Actions.h"

namespace backend {

extern const std::vector<Action> kAllianceWarActions, kAllianceInstanceActions;

constexpr int64_t kFewestForEvents = 3;  // members

bool isNeighbour(const World& world, int64_t id);
// Who signs an alliance up in which no player has a post: a member as lists show him. Null for any other.
Json::Value neighbourInCharge(World& world, int64_t alliance);

// One attack, if his alliance is on the expedition and he has a ticket.
void fightInInstance(World& world, Json::Value& neighbour);

// At a log-in: what has ended meanwhile is paid.
void closeWar(Call& call);
void closeInstance(Call& call);

}  // namespace backend
