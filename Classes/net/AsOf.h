// While an AsOf exists, serverTime() answers its second instead of the present one. When the game finds out
// that something has ended a while ago, what follows from it begins at that second: const AsOf end(endTime).
// For 0 and for a second that is still to come, serverTime() stays as it is.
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
