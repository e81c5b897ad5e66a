/*
 * Turns the question "own or other" into a body and its models. All lookups go through
 * currentBody, which reads the game's flags at each call, and the "shown" forms first ask which
 * base is on screen. Nothing is stored here, so an answer holds only until the game changes its
 * base; fetch it again after a wait.
 */
#include "Classes/map/CurrentBody.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/AllianceBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/PlayerBody.h"

// The flags are tested in a fixed order: the alliance base comes before the alliance battle, and
// the ghost is what remains when neither is set.
BaseBody* currentBody(bool isPlayer) {
  DvGM* game = DvGM::shared();
  if (isPlayer) return game->getPlayer();
  if (game->getIsAlliance()) return game->getAlliance();
  if (game->getIsAllianceBattle()) return game->getAllianceBattle();
  return game->getGhost();
}

BaseBody* shownBody() { return currentBody(ownBaseIsShown()); }

DVWorkerSystem* shownWorkers() { return ask(shownBody(), &BaseBody::getWorkers); }

NetAccount* currentAccount(bool isPlayer) { return ask(currentBody(isPlayer), &BaseBody::getAccount); }
ItemConfig* currentItemConfig(bool isPlayer) { return ask(currentBody(isPlayer), &BaseBody::getItemConfig); }
SoldierConfig* currentSoldierConfig(bool isPlayer) {
  return ask(currentBody(isPlayer), &BaseBody::getSoldierConfig);
}
DVBuffInfo* currentBuffInfo(bool isPlayer) { return ask(currentBody(isPlayer), &BaseBody::getBuffInfo); }
DVBuildingSystem* currentBuildingSystem(bool isPlayer) {
  return ask(currentBody(isPlayer), &BaseBody::getBuildingSystem);
}

NetAccount* shownAccount() { return currentAccount(ownBaseIsShown()); }

bool ownBaseIsShown() { return DvGM::shared()->getCurIsPlayer(); }
