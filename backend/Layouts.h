// How the bases that the servers make are laid out.
#pragma once

#include <json/json.h>

#include "backend/World.h"

namespace backend {

// What a new player finds.
void layOutFirstBase(const Tables& tables, Json::Value& info);
// Every kind that the headquarters allow, with some left to build, to upgrade and to clear.
void layOutGrownBase(const Tables& tables, Json::Value& info, int64_t headquarters, int variant);
// A camp of the campaign: no stage has fewer or weaker buildings than the one before.
void layOutStage(const Tables& tables, Json::Value& info, int64_t stage);
// The "b" of an alliance's own base: one building of each kind.
Json::Value allianceBase(const Tables& tables);

// False when there is no room for it.
bool placeChest(const Tables& tables, Json::Value& info);

}  // namespace backend
