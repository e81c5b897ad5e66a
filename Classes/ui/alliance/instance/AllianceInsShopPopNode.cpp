/*
 * Lets the player choose how often to buy one offer and sends the order. createWithJson works out
 * the highest count once, from the offer, the points and the room, and isCanConvertd holds the
 * picker to it. confirm updates the shop page and then sends.
 */
#include "Classes/ui/alliance/instance/AllianceInsShopPopNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/instance/AllianceInsShopNode.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/main/HudSlots.h"

AllianceInsShopPopNode* AllianceInsShopPopNode::createWithJson(const Json::Value& offer, int points, int area,
                                                               int rewardId) {
  auto* window = ReleasePool::add(new AllianceInsShopPopNode);
  window->price_ = std::max(json::intAt(offer, "jf"), 0);
  // The highest count is the least of three limits. With a limit of 10 and 4 bought, 6 are left;
  // 500 points at 120 pay for 4; with room for 9 the result is 4. The negation is done in 64 bits,
  // as the lowest int has no positive counterpart.
  window->most_ = addClamped(json::intAt(offer, "limit"), -int64_t{json::intAt(offer, "buy")});
  // An offer without a price is not limited by the points, and would divide by zero here.
  if (window->price_ > 0) window->most_ = std::min(window->most_, points / window->price_);
  window->most_ = std::min(window->most_, purchasesWithRoom(offer));
  window->area_ = area;
  window->rewardId_ = rewardId;

  Node* middle = window->initPicker(-30);
  addLabel(middle, offerName(offer), {0, 192}, {.size = 22, .color = kPaleBlue, .fit = 480});
  addOfferIcon(middle, offer, {0, 80});
  addLabel(middle, tr("AllianceIns_userScore"), {-4, -88}, {.size = 22, .anchor = kRightMiddle, .fit = 250});
  addIcon(middle, AllianceInstanceUICtrl::kPointsIcon, {18, -88}, {.scale = 0.8f});
  window->PriceRF_ =
      addLabel(middle, "", {38, -88}, {.size = 22, .color = kPaleYellow, .anchor = kLeftMiddle});
  // initPicker does not call this itself, so the price of the first piece is set here, once the
  // label exists.
  window->countChanged();
  // The count starts at 1, so with nothing to buy the buttons have to be shut.
  if (window->most_ < 1) window->disable();
  return window;
}

void AllianceInsShopPopNode::countChanged() { PriceRF_->setText(amountText(count() * price_)); }
void AllianceInsShopPopNode::refuseMore() { toast("TipsMaxText"); }

void AllianceInsShopPopNode::confirm() {
  if (!isCanConvertd(count())) return toast("AllianceIns_noScore");
  if (Node* window = onHud(hud::kInstance))
    window->child<AllianceInsShopNode>(AllianceInstanceUICtrl::kShop)->reloadTable(count(), count() * price_);
  NetAPI::shareInstance()->sendexchangeFubenReward(area_, rewardId_, count());
  close();
}
