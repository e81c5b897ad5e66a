#include "Classes/ui/battle/CommandUI.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

namespace {
bool replaying = false;
}

CommandUI* CommandUI::shareInstance() { return OpenWindow<CommandUI>::shared(); }
bool CommandUI::getIsReplay() { return replaying; }
void CommandUI::setIsReplay(bool replay) { replaying = replay; }
void CommandUI::recordReplayTime() { NOT_BUILT(); }
void CommandUI::recoverReplayTime() { NOT_BUILT(); }
void CommandUI::showBattleReport() { NOT_BUILT(); }
void CommandUI::showArenaRankingBattleReport() { NOT_BUILT(); }
void CommandUI::showAlliacneFuBenBattleReport() { NOT_BUILT(); }
void CommandUI::setAdvanceValue(const Json::Value& value) { NOT_BUILT(); }
void CommandUI::clearBattleOver() { NOT_BUILT(); }
void CommandUI::startTick(float seconds) { NOT_BUILT(); }
