// The kinds of battle, and the one table of what differs between them.
#pragma once

#include <json/value.h>

enum class BattleMode { Player, Stage, Advanced, Arena, Contest, AllianceInstance, AllianceWar };

// Reads the mode from the flags of the game state. Ask once, when the battle is set up: the flags change
// before the battle is gone.
BattleMode battleModeNow(int attackLevel);

struct BattleModeRow {
  enum class Upload { Full, Wild, Arena, Contest };  // only the full one carries log and replay
  using Send = void (*)(Json::Value& record);
  struct Hud {
    bool plunders = false;       // shows the loot on offer, and how to drop
    bool ownStock = false;       // shows the attacker's bars
    bool nextTarget = false;     // the opponent may be skipped
    bool checksOnline = false;   // the server is told before the battle
    bool serverSettles = false;  // a decided battle ends through `toGetReward`
    bool needsAllStars = false;  // to count as won
    bool againstPlayer = false;  // for his loot: boosts and events add to it
  };

  BattleMode mode;
  Upload upload;
  Send sendUpload;
  Send sendEnd;             // null: the end is reported as that of a stage
  const char* endQuestion;  // the key of what whoever leaves it is asked
  Hud hud;
};

const BattleModeRow& rowOf(BattleMode mode);
