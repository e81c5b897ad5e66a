// What the HUD and the report say of points and merit: the battle works it out.
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/BattlePoints.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"

// Passes the HUD's and the report's questions on to the battle's rules: what was really won or
// lost is asked of the running battle, while the stakes are worked out for the best and the worst
// result and need no battle.
int CommandUI::warpointget() const { return ask(battleLogic_.get(), &BattleLogic::warPoints); }
int CommandUI::warpointGhostLost() const {
  return ask(battleLogic_.get(), &BattleLogic::warPointsOfDefender);
}
int CommandUI::rankingPointGetTrue() const { return ask(battleLogic_.get(), &BattleLogic::rankingPoints); }

int CommandUI::warpointBeattackLost() const { return BattleLogic::warPointsFor(kBestResult); }
int CommandUI::warpointlostTrue() const { return BattleLogic::warPointsFor(kWorstResult); }
int CommandUI::rankingPointGetMax() const { return BattleLogic::rankingPointsFor(kBestResult); }
int CommandUI::rankingPointLostMax() const { return BattleLogic::rankingPointsFor(kWorstResult); }

int CommandUI::getCreditMax() const {
  const NetAccount* enemy = currentAccount(false);
  // A stage carries its own credit, while against a player it follows from both levels, taken here
  // at the best result.
  if (attackLevel_ != 0) return ask(enemy, &NetAccount::getCredit);
  return DvConfig::shared()->getCreditByDamagePersent(ask(ownAccount(), &NetAccount::getLevel),
                                                      ask(enemy, &NetAccount::getLevel), kBestResult);
}
