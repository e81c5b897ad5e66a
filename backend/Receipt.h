// What a purchase of gold has done to an account.
#pragma once

#include <cstdint>

namespace backend {

struct Receipt {
  int64_t gold = 0;          // with any bonus; 0: there is no such product
  bool changedMore = false;  // a VIP level, a bonus that is spent, the month card
};

}  // namespace backend
