#include "Classes/ui/battle/CommandUI.h"

#include <algorithm>

#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/DVMagic.h"
#include "Classes/map/BaseBody.h"
#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

CommandUI::State CommandUI::state_;

CommandUI* CommandUI::shareInstance() { return OpenWindow<CommandUI>::shared(); }

void CommandUI::setReplaySubTime(int recordTime) {
  // The time comes from another player's phone; no battle lasts so long.
  constexpr int kLongestBattle = 10 * 60 * 1000, kLastLook = 1000;
  state_.replayEndTime = std::clamp(recordTime, 0, kLongestBattle) + kLastLook;
}

CommandUI* CommandUI::createByBeAttack(BaseBody* attacker, BaseBody* defender, int attackLevel, bool visit) {
  NOT_BUILT();
  return nullptr;
}
void CommandUI::performAttack(int battleId) { NOT_BUILT(); }
void CommandUI::airborne() { NOT_BUILT(); }
void CommandUI::showChests(int taken, int left) { NOT_BUILT(); }
int CommandUI::warpointget() const {
  NOT_BUILT();
  return 0;
}
int CommandUI::warpointGhostLost() const {
  NOT_BUILT();
  return 0;
}
void CommandUI::recordReplayTime() { NOT_BUILT(); }
void CommandUI::recoverReplayTime() { NOT_BUILT(); }
void CommandUI::clearBattleOver() { NOT_BUILT(); }
void CommandUI::startTick() { NOT_BUILT(); }
CommandUI::CommandUI() = default;
CommandUI::~CommandUI() = default;
