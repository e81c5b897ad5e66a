// Stars, loot, merit and points, as the battle stands. The HUD shows them, and each upload tells them.
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/BattlePoints.h"
#include "Classes/battle/BattleResBaseBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {

// The same player can't be milked by revenge after revenge.
int unlessOverRevenged(int points) {
  constexpr int kPayingRevenges = 3;
  // At 3 revenges a gain of 20 becomes 0, while a loss of 20 stays.
  return points > 0 && DvGM::shared()->getFcNum() >= kPayingRevenges ? 0 : points;
}

WarStakes warStakes() {
  return {.attacker = ask(ownAccount(), &NetAccount::getWarpoint),
          .defender = ask(currentAccount(false), &NetAccount::getWarpoint),
          .headquartersLevel = ask(ownAccount(), &NetAccount::getBasementLevel),
          .fix = DvGM::shared()->getrankPointFix()};
}

}  // namespace

// The record wants per cent, so a fraction of 0.5 goes in as 50.
int BattleLogic::cupNum() const { return record_->starsAt(record_->dPert() * 100); }

// Half destroyed with the headquarters down gives 0.5 + 0.5 = 1, while total destruction with them
// gives 1.5.
float BattleLogic::result() const { return record_->dPert() + (record_->headquartersDown ? 0.5f : 0); }

Resources BattleLogic::lootLeft() const {
  Resources left;
  const DVBuildingSystem* buildings = ask(beAttack_.get(), &BaseBody::getBuildingSystem);
  // Buildings that hold nothing to rob have another kind of battle element; the cast yields null
  // for them and they add nothing.
  for (const DVBuilding* building : ask(buildings, &DVBuildingSystem::getAllBuildings))
    if (const auto* holder = dynamic_cast<const BattleResBaseBuilding*>(building->getbattleBase()))
      left += holder->onOffer();
  return left;
}

int BattleLogic::getCredit() const {
  if (attackLevel_ == 0) return record_->creditByDamagePert(result());
  // A level above 0 pays a share of the shown account's credit; one below 0 starts from 0.
  const int credit = attackLevel_ > 0 ? ask(currentAccount(false), &NetAccount::getCredit) : 0;
  return BattleRecordMgr::creditShare(static_cast<float>(credit), result());
}

int BattleLogic::warPointsFor(float result) {
  return unlessOverRevenged(attackerWarPoints(warStakes(), result));
}

int BattleLogic::rankingPointsFor(float result) {
  const DvGM* game = DvGM::shared();
  return unlessOverRevenged(
      contestPoints(game->getRankingBattleScore(), game->getFRankingBattleScore(), result));
}

// Nothing is at stake before the preparation has ended.
bool BattleLogic::warPointsAtStake() const {
  // warPoints and warPointsOfDefender both ask this, so the points of the two sides start at the
  // same moment.
  return rowOf(mode_).hud.againstPlayer && CommandUI::getBattleStarted();
}

int BattleLogic::warPoints() const { return warPointsAtStake() ? warPointsFor(result()) : 0; }

int BattleLogic::warPointsOfDefender() const {
  return warPointsAtStake() ? defenderWarPoints(warStakes(), result()) : 0;
}

int BattleLogic::rankingPoints() const {
  // Looks only at the start and not at the mode, so the caller decides whether these points apply.
  return CommandUI::getBattleStarted() ? rankingPointsFor(result()) : 0;
}
