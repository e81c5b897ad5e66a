/*
 * Sells tickets of the instance for attack orders, on top of the count picker. The base asks
 * isCanConvertd before it raises the count, and confirm asks again before it spends. The purchase
 * is booked on the account and on the map page first, and then sent.
 */
#include "Classes/ui/alliance/instance/AllianceInsBuyTicketNode.h"

#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Orders.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/instance/AllianceBattleFieldNode.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr int kOrdersPerTicket = 5;

}  // namespace

AllianceInsBuyTicketNode* AllianceInsBuyTicketNode::createWithJson(const Json::Value& member) {
  auto* window = ReleasePool::add(new AllianceInsBuyTicketNode);
  Node* middle = window->initPicker(-62);
  addText(middle, tr("AllianceIns_buyTicketmsg1"), {0, 110}, {.size = 22, .box = {550, 0}});
  addLabel(middle, tr("AllianceIns_usedTickets", json::intAt(member, "jl")), {0, 60},
           {.size = 22, .color = kPaleBlue, .fit = 550});
  addLabel(middle, tr("AllianceIns_buyTicketmsg2"), {}, {.color = kPaleYellow, .fit = 550});
  return window;
}

bool AllianceInsBuyTicketNode::isCanConvertd(int count) const {
  // Whole tickets only: 23 orders pay for 4, and the fifth is refused.
  return count <= ordersNow() / kOrdersPerTicket;
}

void AllianceInsBuyTicketNode::refuseMore() {
  openOnHud(SmallDialog::createUICtrlJumpOrderShop(), hud::kDialog);
  close();
}

void AllianceInsBuyTicketNode::confirm() {
  // The count starts at 1 without a check, so fewer than 5 orders are noticed only here.
  if (!isCanConvertd(count())) return refuseMore();
  Node* window = onHud(hud::kInstance);
  auto* page = window ? window->child<AllianceBattleFieldNode>(AllianceInstanceUICtrl::kMap) : nullptr;
  // Looked up before anything is spent: without the map page, or when mayFight refuses, the window
  // closes and the orders stay.
  if (!page || !page->mayFight()) return close();
  NetAccount* account = ownAccount();
  // Orders grow from the moment at which some are missing.
  if (account->getOrder() >= account->getMaxOrder()) account->setLastUseorder(serverTime());
  // This has to come after the comparison with the maximum, which needs the count before the
  // purchase. Below the maximum the old moment stays, so growth under way is not set back.
  account->setOrder(account->getOrder() - kOrdersPerTicket * count());
  page->addTicket(count());
  NetAPI::shareInstance()->sendbuyFubenMp(count());
  cheer("AllianceIns_successBuyTickey", count());
  close();
}
