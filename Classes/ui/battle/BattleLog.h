// The two logs of the game state, read into what their cards show.
#pragma once

#include <string>
#include <vector>

#include "Classes/core/Resource.h"

enum class LogKind { Defences, Attacks };

struct LoggedBattle {
  struct Opponent {
    int id = 0, level = 0, vipLevel = 0;
    std::string name, levelStyle;
    int allianceId = 0, alliancePicture = 0;
    std::string allianceName;
  };
  struct Unit {
    std::string picture;
    int count = 0;
  };

  int id = 0, time = 0;
  Opponent opponent;
  std::vector<Unit> units;  // the attacker's, in the order of reports
  Resources loot;
  bool showsUranium = false;
  int stars = 0, points = 0;
  bool won = false;  // by the player
  float lootFactor = 0, pointFactor = 0;
  int chests = -1;  // -1 outside the chest event
  bool offersRevenge = false, offersReplay = false;
};

std::vector<LoggedBattle> readBattleLog(LogKind kind);  // the last one first
