/*
 * Turns plain loot and points into what the attacker is paid. The constructor stores the boost
 * factors once, while the event's factors are read from the game state at each call. The paid
 * methods apply the boost first and the event second, and storedAtHome then fits one amount into
 * the room at home.
 */
#include "Classes/battle/BattlePay.h"

#include <algorithm>

#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/map/CurrentBody.h"

namespace {

// Nothing multiplies a loss. The server counts in single precision too.
int times(int amount, float factor) {
  // A factor of 1 skips the trip through float, which cannot hold every int above 16777216.
  return amount > 0 && factor != 1 ? truncated(static_cast<float>(amount) * factor) : amount;
}

}  // namespace

BattlePay::BattlePay(BattleMode mode) : againstPlayer_(rowOf(mode).hud.againstPlayer) {
  const DvGM* game = DvGM::shared();
  const bool revenge = game->getIsRevenge() != 0 || game->getIsAllianceRevenge();
  const DVBuffInfo* boosts = againstPlayer_ && !revenge ? currentBuffInfo(true) : nullptr;
  // Without a boost the factors keep their default of 1, and boosted returns its input.
  if (!boosts) return;
  ra_ = boosts->getBaseBuffAttackRaAdd();
  rb_ = boosts->getBaseBuffAttackRbAdd();
  points_ = boosts->getBaseBuffFightingAdd();
}

Resources BattlePay::boosted(Resources loot) const {
  return {times(loot.ra, ra_), times(loot.rb, rb_), loot.rc};
}
int BattlePay::boosted(int points) const { return times(points, points_); }

float BattlePay::lootFactor() const {
  // An event factor below 1 counts as 1, so it cannot shrink the loot.
  return againstPlayer_ ? std::max(1.0f, DvGM::shared()->getresouseMultiple()) : 1;
}
float BattlePay::pointFactor() const {
  return againstPlayer_ ? std::max(1.0f, DvGM::shared()->getrankMultiple()) : 1;
}

Resources BattlePay::paid(const Resources& loot) const {
  // The boost is truncated before the event multiplies: 15 at 1.25 gives 18, and doubled 36, not
  // 37.
  const Resources all = boosted(loot);
  return {times(all.ra, lootFactor()), times(all.rb, lootFactor()), all.rc};
}
int BattlePay::paid(int points) const { return times(boosted(points), pointFactor()); }

Stored storedAtHome(Resource resource, int won, float factor) {
  const int paid = times(won, factor), kept = std::min(paid, roomAtHome(resource));
  // If 100 are won at factor 2 and there is room for 50, named is 25 and lost is 150. When all
  // fits, won is returned as it is, since dividing back could lose one to truncation.
  return {.named = kept == paid ? won : times(kept, 1 / factor), .lost = paid - kept};
}
