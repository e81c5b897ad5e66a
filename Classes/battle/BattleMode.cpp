/*
 * Boils the flags of the game state and the attack level down to one battle mode and looks up what
 * that mode needs. battleModeNow picks the mode; rowOf finds its row in a constant table of
 * network calls, leaving question and HUD switches. Whoever holds the row can send or ask through
 * it without testing the flags again.
 */
#include "Classes/battle/BattleMode.h"

#include <algorithm>

#include "Classes/core/DvGM.h"
#include "Classes/net/NetAPI.h"

namespace {

using Upload = BattleModeRow::Upload;

// The member function is a template argument, so each instance is a plain function that fits Send
// and can stand in a constexpr table. The NetAPI instance is fetched when something is sent, not
// when the table is built.
template <auto operation>
void send(Json::Value& record) {
  (NetAPI::shareInstance()->*operation)(record);
}

// Rows are found by their mode, so their order is free, but a new mode needs a row here. Switches
// left out are false; those named must keep the order of the fields in Hud.
constexpr BattleModeRow kModes[] = {
    {BattleMode::Player,
     Upload::Full,
     send<&NetAPI::addBattleWithParams>,
     send<&NetAPI::endBattleWithParams>,
     "isEndBattle",
     {.plunders = true, .ownStock = true, .nextTarget = true, .checksOnline = true, .againstPlayer = true}},
    {BattleMode::Stage,
     Upload::Wild,
     send<&NetAPI::attackWildWithParams>,
     nullptr,
     "isEndBattle",
     {.plunders = true, .ownStock = true}},
    {BattleMode::Advanced,
     Upload::Wild,
     send<&NetAPI::attackWildWithParams>,
     nullptr,
     "isEndBattleElite",
     {.serverSettles = true, .needsAllStars = true}},
    {BattleMode::Arena,
     Upload::Arena,
     send<&NetAPI::ArenaAddBattle>,
     send<&NetAPI::ArenaEndBattle>,
     "isEndBattleArena",
     {.ownStock = true, .serverSettles = true, .needsAllStars = true}},
    {BattleMode::Contest,
     Upload::Contest,
     send<&NetAPI::addRankingBattleWithParams>,
     send<&NetAPI::endBattleWithParams>,
     "isEndBattleContest",
     {.nextTarget = true}},
    {BattleMode::AllianceInstance,
     Upload::Full,
     send<&NetAPI::addFuBenBattle>,
     send<&NetAPI::endFuBenBattle>,
     "isEndBattleExpedition",
     {.checksOnline = true, .serverSettles = true}},
    {BattleMode::AllianceWar,
     Upload::Full,
     send<&NetAPI::addjuntuanBattle>,
     send<&NetAPI::endjuntuanBattle>,
     "isEndBattleWar",
     {.plunders = true, .ownStock = true, .checksOnline = true, .againstPlayer = true}},
};

}  // namespace

// Several flags may be set at once, and the first match wins. With no ranking flag set, level 3 is
// Advanced if getAdvanceBattle() holds and Stage otherwise.
BattleMode battleModeNow(int attackLevel) {
  const DvGM* game = DvGM::shared();
  if (game->getRankingBattle()) return BattleMode::Contest;
  if (game->getIsArenaRanking()) return BattleMode::Arena;
  if (game->getAdvanceBattle()) return BattleMode::Advanced;
  if (attackLevel != 0) return BattleMode::Stage;
  if (game->getIsAllianceFuBen()) return BattleMode::AllianceInstance;
  return game->getIsAllianceBattleField() ? BattleMode::AllianceWar : BattleMode::Player;
}

// The result is dereferenced unchecked, so the mode must have a row. The reference stays valid
// because the table is static.
const BattleModeRow& rowOf(BattleMode mode) { return *std::ranges::find(kModes, mode, &BattleModeRow::mode); }
