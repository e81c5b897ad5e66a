/*
 * Settles the orders that have come back at the moment someone asks: ordersNow writes the new
 * count and the moved time stamp into the account, and addOrders goes through it first, so that
 * nothing due is lost.
 */
#include "Classes/core/Orders.h"

#include <algorithm>

#include "Classes/core/DvConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"

// Bought orders may exceed the maximum; those that come back with time do not.
int ordersNow() {
  NetAccount* account = ownAccount();
  if (!account) return 0;
  const int interval = DvConfig::shared()->getOrderRecoverSpeed();
  const int64_t waited = int64_t{serverTime()} - account->getLastUseorder();
  if (account->getOrder() < account->getMaxOrder() && interval > 0 && waited >= interval) {
    account->setOrder(std::min(account->getMaxOrder(), addClamped(account->getOrder(), waited / interval)));
    // With an interval of 600 and 1500 seconds waited, 2 orders come back and the stamp moves by
    // 1200; the other 300 seconds count towards the next order.
    account->setLastUseorder(addClamped(account->getLastUseorder(), waited / interval * interval));
  }
  return account->getOrder();
}

void addOrders(int count) {
  if (NetAccount* account = ownAccount()) account->setOrder(addClamped(ordersNow(), count));
}
