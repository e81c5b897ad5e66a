/*
 * Works out a producer's holding from a start second, a rate and a cap, so nothing is counted as
 * time passes, and splits a collection between account and producer.
 */
#include "Classes/buildings/kinds/Production.h"

#include <algorithm>

#include "Classes/core/Ratio.h"

namespace {
constexpr double kLeastShareOfCap = 0.015;
}

int Output::amount(int now) const {
  const float seconds = static_cast<float>(int64_t{now} - origin);
  // At 0.5 per second, origin 1000 holds 50 at second 1100; a resting origin of -50 holds 50 at
  // any time.
  const int made = truncated(origin > 0 ? seconds * perSecond : -static_cast<double>(origin));
  return std::max(0, std::min(made, cap));
}

bool Output::worthCollecting(int amount) const { return amount >= kLeastShareOfCap * cap; }

int Output::originHolding(int amount, int now) const {
  // At least 1, since 0 or less would read as resting.
  return perSecond > 0 ? std::max(1, truncated(now - amount / double{perSecond})) : now;
}

Collection collectInto(int stock, int limit, int amount, int bonus, float buff) {
  if (stock >= limit) return {kCollectedNothing, stock};
  const int after = addClamped(stock, truncated(static_cast<float>(addClamped(amount, bonus)) * buff));
  if (after < limit) return {kCollectedAll, after, truncated(static_cast<float>(amount) * buff)};
  // With stock 900, limit 1000 and amount 300, 100 fit and 200 remain.
  const int fitting = addClamped(limit, -int64_t{stock});
  return {kCollectedToLimit, limit, fitting, std::max(0, amount - fitting)};
}
