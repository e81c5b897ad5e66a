// Gold that was bought for money. The server has booked it already; this is the game's own copy.
#include <algorithm>
#include <cmath>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVBasement.h"
#include "Classes/core/Constants.h"
#include "Classes/core/I18N.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "engine/base/Log.h"

namespace {

void extendMonthCard() {
  constexpr int kMonth = 30 * kDaySeconds;
  updateMessageConfig([](Json::Value& config) {
    Json::Value& end = json::into(config, "monthcard", "et");
    // Counts from the later of the old end and now: a card with 5 days left then runs for 35, an
    // expired or missing one for 30.
    end = addClamped(std::max(json::toInt(end), serverTime()), kMonth);
  });
}

// A VIP level brings housing, and allows more walls and mines.
void raiseBuildingLimits() {
  DVBuildingSystem* base = currentBuildingSystem(true);
  if (!base) return;
  // The cast gives null for a missing building as well as for one of another kind.
  if (const auto* headquarters = dynamic_cast<DVBasement*>(base->getBuildingByInfo("basement", "basement")))
    headquarters->limitBuildings(base);
  base->calculateSpecialParamWithCatogory("house");
}

// These two answer whether a purchase earns a bonus, and count that bonus as used.
bool takeFirstDouble() {
  if (!json::boolAt(DvConfig::shared()->getActiveConfig(), "a5", "firstDouble")) return false;
  // Cleared as soon as it is granted, so the next purchase is not doubled again.
  updateActiveConfig([](Json::Value& config) { json::into(config, "a5", "firstDouble") = false; });
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setFirstDoubleItemVisible(false);
  return true;
}

std::optional<int> takePurchaseBonus(int gold) {
  // A copy, because goldFix is still read after updateActiveConfig() has stored a changed
  // configuration.
  const Json::Value event = json::get(DvConfig::shared()->getActiveConfig(), "a103");
  const int used = json::intAt(event, "times", "used");
  // Missing numbers read as 0, so without such an event 0 >= 0 ends here.
  if (used >= json::intAt(event, "times", "total")) return {};
  updateActiveConfig([&](Json::Value& config) { json::into(config, "a103", "times", "used") = used + 1; });
  // Rounded up: a goldFix of 0.5 on 55 gold gives 27.5 and so 28.
  return truncated(std::ceil(json::floatAt(event, "goldFix") * static_cast<float>(gold)));
}

}  // namespace

void NetAccount::addBuyGoldCoins(int gold) {
  setBuyGoldCoins(addClamped(getBuyGoldCoins(), gold));
  // One purchase can pass several levels, so the need is asked for again after each.
  while (getVipLevel() < VipInfo::kTopLevel) {
    const int need = VipInfo::getNextVipNeedGoldValue();
    if (need == 0 || getBuyGoldCoins() < need) return;
    // Read before and after the level rises, so that only the difference is added: from 2 to 5,
    // MaxOrder grows by 3. setVipLevel() has to stay between the two reads.
    const int orders = VipInfo::getVipAddNumberValue(kVipMaxOrderAdd);
    setVipLevel(getVipLevel() + 1);
    setMaxOrder(getMaxOrder() + VipInfo::getVipAddNumberValue(kVipMaxOrderAdd) - orders);
    raiseBuildingLimits();
  }
}

void NetAccount::buyGoldSuccessWithType(int type) {
  log("type %d", type);
  const bool monthCard = type == 0;
  // Widened before subtracting, as the smallest int would overflow. An unknown product reads as 0
  // gold.
  const std::string product = monthCard ? "f1" : "g" + std::to_string(int64_t{type} - 1);
  const int gold = json::intAt(DvConfig::shared()->getConfig(), "gold", product, "add");
  if (monthCard) extendMonthCard();
  addBuyGoldCoins(gold);
  addGold(gold);

  ShopUICtrol* shop = ShopUICtrol::shared();
  // The double is tried first, and when it applies, no event bonus is used up. The month card
  // skips the double but can earn the event bonus. Extra gold doesn't count towards VIP, which was
  // credited above.
  if (!monthCard && takeFirstDouble()) {
    addGold(gold);
  } else if (const auto bonus = takePurchaseBonus(gold)) {
    addGold(*bonus);
    showCheer(tr("charge_success", gold) + " " + tr("gift_gold", *bonus));
    // This way the shop stays open with fresh offers; the other two close it.
    if (shop) shop->refreshOffers();
    return;
  } else {
    cheer("charge_success", gold);
    NetAPI::shareInstance()->updatestatusBySp(true, 0);
  }
  if (shop) shop->closeMenu(nullptr);
}
