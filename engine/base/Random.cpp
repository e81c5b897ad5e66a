/*
 * Draws all numbers from one shared 64-bit Mersenne Twister, started from the random device and
 * restarted by seed.
 */
#include "engine/base/Random.h"

#include <random>

namespace engine {

namespace {

std::mt19937_64& source() {
  static std::mt19937_64 numbers{std::random_device{}()};
  return numbers;
}

}  // namespace

void Random::seed(uint64_t seed) { source().seed(seed); }

int Random::between(int low, int high) {
  if (high <= low) return low;
  // Widened before subtracting, as the distance may not fit an int; 1 to 6 gives 6 values.
  uint64_t values = static_cast<uint64_t>(int64_t{high} - low) + 1;
  return static_cast<int>(low + static_cast<int64_t>(source()() % values));
}

double Random::unit() { return static_cast<double>(source()() >> 11) * 0x1p-53; }

}  // namespace engine
