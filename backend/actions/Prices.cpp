/*
 * Turns prices, waiting times and missing resources into amounts to charge, and books them on the
 * user's record. discountedPrice lowers a price by headquarters level; pay charges one and, when
 * told to fill, has the shortfall priced in gold by goldForResource. goldToFinish prices the rest
 * of a wait through goldForTime. The calculated amounts are whole numbers with the fraction cut
 * off.
 */
#include <algorithm>
#include <cmath>

#include "backend/Records.h"
#include "backend/actions/Actions.h"

namespace backend {

int64_t discounted(const Call& call, Discount discount, int64_t amount) {
  const Json::Value& factors =
      at(call.info, "z", "a230", "discount", std::to_string(headquartersLevel(call.info)));
  if (!factors.isArray()) return amount;
  return static_cast<int64_t>(static_cast<double>(amount) * toReal(factors[static_cast<int>(discount)]));
}

Json::Value discountedPrice(const Call& call, const Json::Value& price) {
  Json::Value lowered;
  for (const char* resource : kResources)
    lowered[resource] = discounted(call, kOnPrice, toInt(at(price, resource)));
  return lowered;
}

// Both curves give about 20 gold at 3600 seconds, so the price does not jump there.
int64_t goldForTime(int64_t seconds) {
  if (seconds <= 0) return 0;
  if (seconds <= 60) return 1;
  const double t = static_cast<double>(seconds);
  return static_cast<int64_t>(seconds <= 3600 ? std::pow(t / 60, 0.7316756617999715)
                                              : 20 * std::pow(t / 3600, 0.8521095972888701));
}

int64_t goldToFinish(const Call& call, int64_t left) {
  return left > toInt(at(vipRow(call.tables(), call.user), "speedbuild")) ? goldForTime(left) : 0;
}

int64_t goldForResource(const std::string& resource, int64_t amount) {
  if (amount <= 0) return 0;
  const double unit = resource == "rc" ? 2 : 200;
  const auto units =
      static_cast<float>(static_cast<double>(amount) / unit);  // single precision, as in the game
  return std::max<int64_t>(1, static_cast<int64_t>(std::pow(units, 0.69897f)));
}

void payGold(Json::Value& user, int64_t gold) { lower(user["gold"], gold); }

void pay(Json::Value& user, const Json::Value& price, bool fill) {
  for (const char* resource : kResources) {
    const int64_t cost = toInt(at(price, resource));
    // The shortfall is measured before the cost leaves the stock. Enough stock makes it zero or
    // less, which costs no gold.
    if (fill) payGold(user, goldForResource(resource, cost - toInt(user[resource])));
    addResource(user, resource, -cost);
  }
}

void refund(Json::Value& user, const Json::Value& price) {
  for (const char* resource : kResources) {
    const int64_t cost = toInt(at(price, resource));
    // Half of the first resource with a cost comes back, rounded down: 101 returns 50.
    if (cost < 1) continue;
    addResource(user, resource, cost / 2);
    return;
  }
}

}  // namespace backend
