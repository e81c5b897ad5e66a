// What an alliance's members read about each other in the chat panel, and what the rankings count.
#pragma once

#include "backend/World.h"

namespace backend {

enum class News {
  Founded = 1,
  Joined = 2,
  Changed = 4,
  Expelled = 7,
  MadeChairman = 8,
  MadeOfficer = 9,
  Left = 10
};

// Puts a message at the top of the alliance's list. `message` holds the members that only its kind has.
void addMessage(Json::Value& alliance, const Json::Value& about, int kind, int64_t time, Json::Value message);
// Tells the alliance what has happened to the account's player; `by` names who decided it.
void tell(World& world, int64_t alliance, News news, const Json::Value& about, const std::string& by = "");
// Gives a new world's alliances a past, and its neighbours some battles that they have won.
void inventThePast(World& world);

}  // namespace backend
