/*
 * Ties each resource to its key, its icon and the account's getters and setters in one table, so
 * that the other functions need no case for each resource. The account functions pick a row and
 * call through its member pointers; Resources loops over kResources and uses the same keys for
 * JSON. Sums go through addClamped.
 */
#include "Classes/core/Resource.h"

#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"

namespace {

// The member pointers let one line of code reach the getters and setters of whichever resource the
// row stands for.
struct Row {
  const char *key, *icon;
  int (NetAccount::*stock)() const, (NetAccount::*capacity)() const;
  void (NetAccount::*setStock)(int), (NetAccount::*setCapacity)(int);
};
using A = NetAccount;
// The rows must stand in the order of the enum, because row() uses the enum's value as the index.
constexpr Row kRows[] = {{"ra", "icon_ra.png", &A::getRa, &A::getMaxRa, &A::setRa, &A::setMaxRa},
                         {"rb", "icon_rb.png", &A::getRb, &A::getMaxRb, &A::setRb, &A::setMaxRb},
                         {"rc", "icon_rc.png", &A::getRc, &A::getMaxRc, &A::setRc, &A::setMaxRc}};

const Row& row(Resource resource) { return kRows[static_cast<int>(resource)]; }

}  // namespace

const char* keyOf(Resource resource) { return row(resource).key; }
const char* iconOf(Resource resource) { return row(resource).icon; }

int stockOf(const NetAccount* account, Resource resource) {
  return account ? (account->*row(resource).stock)() : 0;
}

int capacityOf(const NetAccount* account, Resource resource) {
  return account ? (account->*row(resource).capacity)() : 0;
}

void setStock(NetAccount* account, Resource resource, int amount) {
  if (account) (account->*row(resource).setStock)(amount);
}

void addStock(NetAccount* account, Resource resource, int amount) {
  // Held to the limits of an int, not to the capacity: 2000000000 plus 500000000 gives 2147483647.
  // A negative amount takes away and may lead below 0.
  setStock(account, resource, addClamped(stockOf(account, resource), amount));
}

void setCapacity(NetAccount* account, Resource resource, int amount) {
  if (account) (account->*row(resource).setCapacity)(amount);
}

Resources Resources::from(const Json::Value& amounts) {
  Resources all;
  for (Resource each : kResources) all[each] = json::intAt(amounts, keyOf(each));
  return all;
}

Json::Value Resources::toJson() const {
  Json::Value amounts;
  for (Resource each : kResources) amounts[keyOf(each)] = (*this)[each];
  return amounts;
}

// The same object as toJson, but with each amount as a string: 500 becomes "500".
Json::Value Resources::toJsonTexts() const {
  Json::Value amounts;
  for (Resource each : kResources) amounts[keyOf(each)] = std::to_string((*this)[each]);
  return amounts;
}

Resources& Resources::operator+=(const Resources& other) {
  for (Resource each : kResources) (*this)[each] = addClamped((*this)[each], other[each]);
  return *this;
}

Resources& Resources::operator-=(const Resources& other) {
  // Widened before the sign is turned, since the negative of INT_MIN does not fit into an int.
  for (Resource each : kResources) (*this)[each] = addClamped((*this)[each], -int64_t{other[each]});
  return *this;
}

// Keys are compared exactly; an unknown one gives an empty optional, which the caller must check.
std::optional<Resource> resourceNamed(const std::string& key) {
  for (Resource resource : kResources)
    if (key == keyOf(resource)) return resource;
  return {};
}
