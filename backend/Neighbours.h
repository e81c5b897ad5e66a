// The computer players: there from the start, so that lists, opponents and alliances are not empty, and now
// and then they do something. The same world and clock give the same turns.
#pragma once

#include <json/json.h>

#include "backend/World.h"

namespace backend {

struct Neighbour {
  const char* name;
  int headquarters;  // their level
  int alliance = 0;  // 0: none
  int post = 0;      // 0 member, 1 officer, 2 chairman
};

// The text by which a neighbour logs in. They are counted from 1.
inline std::string neighbourPid(size_t number) { return "neighbour" + std::to_string(number); }

inline constexpr Neighbour kNeighbours[] = {
    {.name = "Old Jory", .headquarters = 1, .alliance = 57},
    {.name = "Tamsin", .headquarters = 2, .alliance = 59, .post = 2},
    {.name = "Bram", .headquarters = 3, .alliance = 57},
    {.name = "Ilse", .headquarters = 4, .alliance = 58},
    {.name = "Oksana", .headquarters = 5, .alliance = 57},
    {.name = "Marlow", .headquarters = 6, .alliance = 58},
    {.name = "Wren", .headquarters = 7, .alliance = 57, .post = 1},
    {.name = "Dagny", .headquarters = 8, .alliance = 58, .post = 2},
    {.name = "Corvin", .headquarters = 9, .alliance = 57},
    {.name = "Isolde", .headquarters = 10, .alliance = 58, .post = 1},
    {.name = "Pell", .headquarters = 2},
    {.name = "Runa", .headquarters = 6},
};

// Fills up stocks, army, mines, ammunition and defenders, as a neighbour keeps them.
void refill(const World& world, Json::Value& info);

// Called at a player's log-in: the neighbours take a turn if one was asked for or is due.
void letNeighboursAct(World& world, Json::Value& player);

// Between two log-ins the player's strongest ally among the neighbours answers his call for troops.
void answerCall(World& world, const Json::Value& player);

// A short attack on the player's base, sent to the servers as a game would send it.
void raid(World& world, Json::Value& attacker, Json::Value& player, uint64_t chance);

}  // namespace backend
