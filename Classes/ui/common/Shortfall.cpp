#include "Classes/ui/common/Shortfall.h"

#include <algorithm>

#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/MainUICtrl.h"

int Cost::lacking() const {
  return std::max(0, addClamped(amount, -int64_t{stockOf(ownAccount(), resource)}));
}

int Cost::gold() const {
  return lacking() == 0 ? 0 : (resource == Resource::rc ? goldForRareShortfall : goldForShortfall)(lacking());
}

bool Cost::exceedsStorages() const { return amount > capacityOf(ownAccount(), resource); }

void Cost::pay() const {
  if (lacking() > 0) DvGM::shared()->payGoldOnUICtrl(gold());
  addStock(ownAccount(), resource, lacking() - amount);
}

bool payOrOffer(Cost cost, Node* parent, Callback<bool> buy, const OfferLook& look) {
  if (cost.lacking() == 0) {
    buy(false);
    return true;
  }
  if (parent->child(look.tag)) return false;
  const auto accept = [=, shown = cost.gold(), holder = WeakPtr<Node>(parent)](Node*) {
    if (!holder) return;
    if (look.needsVault && cost.resource == Resource::rc && capacityOf(ownAccount(), Resource::rc) == 0)
      return toast("needRcStorage");
    holder->remove(look.tag);
    if (cost.lacking() > 0 && cost.gold() <= shown) return buy(true);
    payOrOffer(cost, holder, buy, look);  // the stock has changed under the offer
  };
  parent->add(SmallDialog::creatShopBuyItem(cost.gold(), accept), look.z, look.tag);
  return false;
}

bool refusedByStorages(Cost cost, const char* key) {
  if (!cost.exceedsStorages()) return false;
  toast(key);
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl())
    hud->showArrowTipsToBuilding("storage", cost.resource == Resource::rc ? "s2" : "s1", "");
  return true;
}
