/*
 * Computes the points that change hands from both sides' standings and the result of the battle.
 * rawPoints weighs the result by the gap between the two; war points then pass through scaled,
 * which bends them by the attacker's standing and limits them, while contest points are only
 * rounded and kept from falling below zero.
 */
#include "Classes/battle/BattlePoints.h"

#include <algorithm>
#include <cmath>

#include "Classes/core/Ratio.h"

namespace {

constexpr float kWarBand = 200, kContestBand = 1000;
constexpr float kFullStakesAt = 1500;  // war points: below, losses shrink; above, gains do

// Who leads by the whole band wins nothing; who trails by it wins threefold.
float gapFactor(float gap, float band) {
  // With a band of 200, a lead of 100 gives 100/300, a tie 1, and a deficit of 100 gives 500/300.
  // Doubling the band for deficits makes the curve reach 3 just where the constant takes over.
  if (gap >= band) return 0;
  if (gap <= -band) return 3;
  if (gap < 0) band *= 2;
  return (band - gap) / (band + gap);
}

float rawPoints(int own, int other, float band, float result) {
  constexpr float kDraw = 0.5f, kPerWin = 15, kPerLoss = 20;
  // Written as a negation so that NaN is turned away too.
  if (!(result >= kWorstResult && result <= kBestResult)) return 0;
  const auto gap = static_cast<float>(int64_t{own} - other);
  const float margin = result - kDraw;
  // For a loss the gap is turned round, so a leader loses more. Between equals, 1.5 gives 15 and 0
  // gives -10; a leader by the whole band loses 30.
  return margin >= 0 ? margin * kPerWin * gapFactor(gap, band) : margin * kPerLoss * gapFactor(-gap, band);
}

// Both sides' points are scaled by where the attacker stands.
int scaled(float points, const WarStakes& stakes, float fix) {
  const auto held = static_cast<float>(stakes.attacker);
  if (points > 0) {
    const float gain = std::ceil(held <= kFullStakesAt ? points * fix : points * kFullStakesAt * fix / held);
    const float ceiling = static_cast<float>(stakes.headquartersLevel) * 450 - 600;
    // The upper bound of at least 1 keeps clamp's limits in order. Holding 3000 at level 10, 15
    // points with fix 1 become 7.5, rounded up to 8; the ceiling of 3900 leaves room for them.
    return truncated(std::clamp(ceiling - held, 0.0f, std::max(1.0f, gain)));
  }
  if (points == 0) return 0;
  const float loss = std::floor(held < kFullStakesAt ? points * held / kFullStakesAt : points);
  // A loss costs at least one point, but no more than the attacker holds.
  return truncated(std::max(std::min(loss, -1.0f), -held));
}

}  // namespace

int attackerWarPoints(const WarStakes& stakes, float result) {
  return scaled(rawPoints(stakes.attacker, stakes.defender, kWarBand, result), stakes, stakes.fix);
}

int defenderWarPoints(const WarStakes& stakes, float result) {
  // With 1000 points each and a result of 1.5, the raw 15 turn into -15 and shrink to -10.
  return scaled(-rawPoints(stakes.attacker, stakes.defender, kWarBand, result), stakes, 1);
}

int contestPoints(int own, int other, float result) {
  const float points = rawPoints(own, other, kContestBand, result);
  const int rounded = points > 0   ? std::max(1, truncated(points))
                      : points < 0 ? std::min(-1, truncated(points))
                                   : 0;
  // A loss stops at what is held: with 3 points, -10 becomes -3.
  return std::max(rounded, addClamped(0, -int64_t{own}));
}
