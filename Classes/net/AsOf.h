// While one stands, serverTime() is the second at which something ended that nobody saw end: what follows
// from it begins there, and not when the game finds out. One that is still to come counts as now, and so does
// 0.
#pragma once

#include <climits>
#include <utility>

class AsOf {
 public:
  explicit AsOf(int second) : outer_(std::exchange(second_, second > 0 ? second : second_)) {}
  ~AsOf() { second_ = outer_; }
  AsOf(const AsOf&) = delete;
  AsOf& operator=(const AsOf&) = delete;
  static int second() { return second_; }

 private:
  static inline int second_ = INT_MAX;
  const int outer_;
};
