// The computer players: there from the start, so that lists, opponents and alliances are not empty, and now
// and then they do something. The same world and clock give the same turns.
#pragma once

#include <json/json.h>

#include "backend/World.h"

namespace backend {

struct Neighbour {
  const char* name;
  int headquarters;
  int alliance;  // 0: none
  int post;
};

// The player text of each, counted from 1.
inline std::string neighbourPid(size_t number) { return "neighbour" + std::to_string(number); }

inline constexpr Neighbour kNeighbours[] = {
    {"Old Jory", 1, 57, 0}, {"Tamsin", 2, 59, 2},  {"Bram", 3, 57, 0}, {"Ilse", 4, 58, 0},
    {"Oksana", 5, 57, 0},   {"Marlow", 6, 58, 0},  {"Wren", 7, 57, 1}, {"Dagny", 8, 58, 2},
    {"Corvin", 9, 57, 0},   {"Isolde", 10, 58, 1}, {"Pell", 2, 0, 0},  {"Runa", 6, 0, 0}};

// Stocks, army, mines, ammunition and defenders, as a neighbour keeps them.
void refill(const World& world, Json::Value& info);

// At a player's log-in, when a turn was asked for or is due.
void letNeighboursAct(World& world, Json::Value& player);

// Between two log-ins the strongest ally among them answers the player's call for troops.
void answerCall(World& world, const Json::Value& player);

// A short attack on the player's base, sent to the servers as a game would send it.
void raid(World& world, Json::Value& attacker, Json::Value& player, uint64_t chance);

}  // namespace backend
