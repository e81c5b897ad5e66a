/*
 * Moves the battle clock on by one frame and hands the same new time to all that ticks; without a
 * building system to fight against, the clock stands still.
 */
#include "Classes/battle/BattleFrame.h"

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/DVMagicManager.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"

void advanceBattle(int wallMilliseconds) {
  DVBuildingSystem* buildings = currentBuildingSystem(false);
  if (!buildings) return;
  // A frame of 16 ms at play speed 2 adds 32.
  const int now = addClamped(CommandUI::getBattlePassTime(),
                             truncated(static_cast<float>(wallMilliseconds) * CommandUI::getPlaySpeed()));
  CommandUI::setBattlePassTime(now);
  if (CommandUI::getIsReplay()) {
    DVMagicManager::tick(now);
    Soldiers::checkIsDieWhenReplay(now);
    buildings->checkIsDieWhenReplay(now);
  }
  Soldiers::tick(now);
  buildings->tick(now);
}
