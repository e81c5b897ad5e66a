// Sums and shares that hold whatever numbers a server sends.
#pragma once

#include <algorithm>
#include <climits>
#include <cstdint>

// A sum that stops at the limits of an int instead of overflowing.
inline int addClamped(int64_t a, int64_t b) {
  return static_cast<int>(std::clamp<int64_t>(a + b, INT_MIN, INT_MAX));
}

// The whole part of a number, within the limits of an int.
inline int truncated(double value) {
  return value >= INT_MAX   ? INT_MAX
         : value > INT_MIN  ? static_cast<int>(value)
         : value <= INT_MIN ? INT_MIN
                            : 0;
}

// How full something is: clamped to 0 to 100; a total of 0 or less gives `empty`.
inline float percent(double value, double total, float empty = 0) {
  return total > 0 ? static_cast<float>(std::clamp(value * 100 / total, 0.0, 100.0)) : empty;
}
