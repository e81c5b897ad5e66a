// The end of the battle, and its reports.
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Log.h"

void CommandUI::ToShowBattleReport() { NOT_BUILT(); }
void CommandUI::toGetReward() { NOT_BUILT(); }
void CommandUI::delayToShowBattleReport() { NOT_BUILT(); }
void CommandUI::retreat() { NOT_BUILT(); }
void CommandUI::showBattleReport() { NOT_BUILT(); }
void CommandUI::showArenaRankingBattleReport() { NOT_BUILT(); }
void CommandUI::showAlliacneFuBenBattleReport() { NOT_BUILT(); }
