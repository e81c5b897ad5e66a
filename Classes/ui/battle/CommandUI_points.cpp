// The points formulas, fed with this battle.
#include "Classes/battle/BattleLogic.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/BattlePoints.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {

// The same player can't be milked by revenge after revenge.
int unlessOverRevenged(int points) {
  constexpr int kPayingRevenges = 3;
  return points > 0 && DvGM::shared()->getFcNum() >= kPayingRevenges ? 0 : points;
}

int contestPointsFor(float result) {
  const DvGM* game = DvGM::shared();
  return contestPoints(game->getRankingBattleScore(), game->getFRankingBattleScore(), result);
}

}  // namespace

WarStakes CommandUI::warStakes() const {
  return {.attacker = ask(ownAccount(), &NetAccount::getWarpoint),
          .defender = ask(currentAccount(false), &NetAccount::getWarpoint),
          .headquartersLevel = ask(ownAccount(), &NetAccount::getBasementLevel),
          .fix = DvGM::shared()->getrankPointFix()};
}

float CommandUI::result() const {
  const BattleRecordMgr* record = ask(battleLogic_.get(), &BattleLogic::getRecord);
  return record ? record->dPert() + (record->headquartersDown ? 0.5f : 0) : kWorstResult;
}

int CommandUI::warpointget() const {
  return getBattleStarted() ? unlessOverRevenged(attackerWarPoints(warStakes(), result())) : 0;
}

int CommandUI::warpointGhostLost() const {
  return getBattleStarted() ? defenderWarPoints(warStakes(), result()) : 0;
}

int CommandUI::rankingPointGetTrue() const {
  return getBattleStarted() ? unlessOverRevenged(contestPointsFor(result())) : 0;
}

int CommandUI::warpointBeattackLost() const {
  return unlessOverRevenged(attackerWarPoints(warStakes(), kBestResult));
}

int CommandUI::warpointlostTrue() const { return attackerWarPoints(warStakes(), kWorstResult); }
int CommandUI::rankingPointGetMax() const { return contestPointsFor(kBestResult); }
int CommandUI::rankingPointLostMax() const { return contestPointsFor(kWorstResult); }

int CommandUI::getCreditMax() const {
  const NetAccount* enemy = currentAccount(false);
  if (attackLevel_ != 0) return ask(enemy, &NetAccount::getCredit);
  return DvConfig::shared()->getCreditByDamagePersent(ask(ownAccount(), &NetAccount::getLevel),
                                                      ask(enemy, &NetAccount::getLevel), kBestResult);
}
