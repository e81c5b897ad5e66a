/*
 * Reckons what a price lacks in the own stock and what gold that costs, and runs the offers that
 * ask for it. `payOrOffer` buys at once or goes through `offerForGold` to `makeQuestion`, which
 * ties the answer to a fresh price. A `PriceWatch` inside the question swaps it for a new one when
 * the price falls. Nothing here reserves stock or price between question and answer.
 */
#include "Classes/ui/common/Shortfall.h"

#include <algorithm>

#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/scene/Touches.h"

int Cost::lacking() const {
  // The stock is widened before its sign is turned, so that this cannot overflow. 500 wanted and
  // 300 held lack 200; 800 held lack 0.
  return std::max(0, addClamped(amount, -int64_t{stockOf(ownAccount(), resource)}));
}

int Cost::gold() const {
  return lacking() == 0 ? 0 : (resource == Resource::rc ? goldForRareShortfall : goldForShortfall)(lacking());
}

// A stock that already covers the price passes, whatever the capacity.
bool Cost::exceedsStorages() const { return lacking() > 0 && amount > capacityOf(ownAccount(), resource); }

void Cost::pay() const {
  // The gold comes first, as its amount is read from the untouched stock. With 500 wanted and 300
  // held, the stock then changes by 200 - 500 = -300.
  if (lacking() > 0) DvGM::shared()->payGoldOnUICtrl(gold());
  addStock(ownAccount(), resource, lacking() - amount);
}

namespace {

// Lives as a child of the question it watches, and so goes with it.
class PriceWatch : public Node {
 public:
  CREATE(PriceWatch)
  using Node::init;
  bool init(int shown, std::function<int()> price, std::function<ModalWindow*()> again) {
    shown_ = shown;
    price_ = std::move(price);
    again_ = std::move(again);
    schedule(call(this, &PriceWatch::look), 1);
    return true;
  }

 private:
  void look() {
    // Holds the question until the end of the call, since removing it could otherwise destroy this
    // watch while it runs.
    const RefPtr<Node> question = parent();
    const int now = price_();
    // A finger may be on the answer already, or have given it.
    if (now == kOver || now >= shown_ || Touches::shared().fingers() > 0 ||
        Touches::shared().isLeaving(question))
      return;
    ModalWindow* next = again_();
    if (!next) return;
    const bool popsIn = next->getIsPlayAction();
    // The new question must stand at once instead of popping in; its own setting is put back after
    // the adding.
    next->setIsPlayAction(false);
    question->parent()->add(next, question->z(), question->tag());
    next->setIsPlayAction(popsIn);
    question->removeFromParent();
  }

  int shown_ = 0;
  std::function<int()> price_;
  std::function<ModalWindow*()> again_;
};

// Null when there is nothing to pay for any more.
ModalWindow* makeQuestion(const GoldOffer& offer, const WeakPtr<Node>& holder, const OfferLook& look) {
  const int shown = offer.price();
  if (shown == kOver) return nullptr;
  const auto yes = [=](Node*) {
    if (!holder) return;
    // The tag must be free, or `offerForGold` would return without asking again.
    holder->remove(look.tag);  // at once: another offer may follow
    Touches::shared().rest();
    const int now = offer.price();
    // Shown 50: a price of 60 asks anew, while 40 is accepted as 40.
    if (now > shown) return offerForGold(offer, holder, look);
    if (now != kOver) offer.accept(now);
  };
  ModalWindow* question = offer.question(shown, yes);
  followPrice(question, shown, offer.price, [=] { return makeQuestion(offer, holder, look); });
  return question;
}

}  // namespace

void followPrice(ModalWindow* question, int shown, std::function<int()> price,
                 std::function<ModalWindow*()> again) {
  if (question) question->add(make<PriceWatch>(shown, std::move(price), std::move(again)));
}

void offerForGold(const GoldOffer& offer, Node* parent, const OfferLook& look) {
  if (!parent || parent->child(look.tag)) return;
  if (ModalWindow* question = makeQuestion(offer, parent, look)) parent->add(question, look.z, look.tag);
}

bool payOrOffer(const std::function<Cost()>& cost, Node* parent, const Callback<bool>& buy,
                const OfferLook& look) {
  const Cost now = cost();
  if (now.lacking() == 0) {
    buy(false);
    return true;
  }
  // With no capacity for this resource a toast takes the place of the offer.
  if (now.resource == Resource::rc && capacityOf(ownAccount(), Resource::rc) == 0) {
    toast("needRcStorage");
    return false;
  }
  // `cost` is called anew for each price. If the stock has become enough, the gold is 0 and `buy`
  // gets false.
  offerForGold({.price = [=] { return cost().gold(); },
                .question = &SmallDialog::creatShopBuyItem,
                .accept = [=](int gold) { buy(gold > 0); }},
               parent, look);
  return false;
}

bool payOrOffer(Cost cost, Node* parent, const Callback<bool>& buy, const OfferLook& look) {
  // The amount is fixed here, but the stock is still read at each reckoning.
  return payOrOffer([=] { return cost; }, parent, buy, look);
}

bool refusedByStorages(Cost cost, const char* key) {
  if (!cost.exceedsStorages()) return false;
  toast(key);
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (!hud || hud->getisLackStorage()) return true;  // one arrow is enough
  hud->showArrowTipsToBuilding("storage", cost.resource == Resource::rc ? "s2" : "s1", "");
  return true;
}
