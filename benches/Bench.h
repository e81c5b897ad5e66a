// The little harness of ./bench: each program of this folder prints one line a case, `name value unit ratio`.
// The ratio is the time over that of a bare loop doing the same work, where there is one.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <limits>
#include <string>

namespace bench {

// Milliseconds of the fastest run: whatever else the machine does only makes the others slower.
template <class Work>
double fastest(Work work, int runs = 50) {
  double best = std::numeric_limits<double>::max();
  while (runs-- > 0) {
    auto start = std::chrono::steady_clock::now();
    work();
    best = std::min(
        best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  return best;
}

// The processor time of this thread alone: a single frame cannot be run again when the machine had other
// things to do.
inline double workedMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

inline void row(const std::string& name, double value, const char* unit, double bare = 0) {
  std::printf("%-24s %9.4f %-3s", name.c_str(), value, unit);
  if (bare > 0) std::printf(" %5.1f", value / bare);
  std::printf("\n");
  std::fflush(stdout);
}

}  // namespace bench
