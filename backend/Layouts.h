// How the bases that the servers make are laid out.
#pragma once

#include <json/json.h>

#include "backend/Base.h"

namespace backend {

// The highest level of a kind, and the number of its buildings, that the headquarters allow.
int64_t allowedLevel(const Tables& tables, const Kind& kind, int64_t headquarters);
int64_t allowedCount(const Tables& tables, const Kind& kind, int64_t headquarters);

// What a player finds who starts without the tutorial.
void layOutFirstBase(const Tables& tables, Json::Value& info);
// What the tutorial begins with, and the map point at which the game proposes each building that it adds.
void layOutTutorialBase(const Tables& tables, Json::Value& info);
std::pair<int, int> tutorialPlace(const Tables& tables, const Kind& kind);
// Every kind that the headquarters allow, with some left to build, to upgrade and to clear.
void layOutGrownBase(const Tables& tables, Json::Value& info, int64_t headquarters, int variant);
// A camp of the campaign: no stage has fewer or weaker buildings than the one before.
void layOutStage(const Tables& tables, Json::Value& info, int64_t stage);
// The "b" of an alliance's own base: one building of each kind.
Json::Value allianceBase(const Tables& tables);

// False when there is no room for it.
bool placeChest(const Tables& tables, Json::Value& info);

}  // namespace backend
