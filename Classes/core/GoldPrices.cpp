#include "Classes/core/GoldPrices.h"

#include <cmath>

namespace {

int priceOf(double units) {
  if (units <= 1) return 1;
  // Single precision throughout: the server computes the same price.
  return static_cast<int>(std::pow(static_cast<float>(units), 0.69897f));
}

}  // namespace

int goldForShortfall(int amount) { return priceOf(amount / 200.0); }
int goldForRareShortfall(int amount) { return priceOf(amount * 0.5); }
