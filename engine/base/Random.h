// The only source of chance; seeded by tests and scripts.
#pragma once

#include <cstdint>

namespace engine {

class Random {
 public:
  static void seed(uint64_t seed);
  static int between(int low, int high);  // both included; low when high is below it
  static double unit();                   // 0 <= value < 1
};

}  // namespace engine
