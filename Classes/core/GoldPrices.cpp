/*
 * Converts shortfalls and waiting times into gold, along curves that rise more slowly than the
 * amount, so that large purchases are cheaper per unit.
 */
#include "Classes/core/GoldPrices.h"

#include <cmath>

#include "Classes/core/Constants.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/VipInfo.h"

namespace {

int priceOf(double units) {
  // Ten units cost about 5 gold and a hundred about 25.
  if (units <= 1) return 1;
  // Single precision throughout: the server computes the same price.
  return static_cast<int>(std::pow(static_cast<float>(units), 0.69897f));
}

}  // namespace

int goldForShortfall(int amount) { return priceOf(amount / 200.0); }
int goldForRareShortfall(int amount) { return priceOf(amount * 0.5); }

int goldForWalls(float ra, int capacity) {
  constexpr double kUnit = 200;
  if (ra <= kUnit) return ra > 0 ? 1 : 0;
  // Kept at 1 or more, so the division below never meets a power of zero. For 2000 ra the price is
  // 4 with a capacity of 2000, but 5 with 1000.
  const int held = std::max(1, std::min(truncated(ra), capacity));
  return std::max(1, truncated(ra / kUnit / std::pow(static_cast<float>(held / kUnit), 0.30103f) * 0.85));
}

int goldForTime(int seconds) {
  if (seconds <= 60) return 1;
  const double minutes = seconds / 60.0, hours = seconds / 3600.0;
  // Both curves meet at about 20 gold for one hour; a day costs about 300.
  return static_cast<int>(seconds <= 3600 ? minutes / std::pow(minutes, 0.2683243382000285)
                                          : 20 * hours / std::pow(hours, 0.14789040271112988));
}

int goldForBuildSpeedUp(int seconds) {
  const int freeSeconds = VipInfo::getVipAddNumberValue(kVipSpeedBuild);
  // A wait longer than the free time is charged in full, without deducting the free part.
  return freeSeconds > 0 && seconds <= freeSeconds ? 0 : goldForTime(seconds);
}

int goldForHeroSpeedUp(int seconds) {
  return static_cast<int>(2.0f * static_cast<float>(goldForTime(seconds)) *
                          VipInfo::getVipDiscountValue(kVipHeroRepairDiscount));
}
