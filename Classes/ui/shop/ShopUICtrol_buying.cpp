// From the touch on an offer to the goods: refusals, the question, paying, and the stores of real money.
#include <algorithm>

#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/Loss.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudBadges.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "Classes/ui/social/MessageUICtrol.h"
#include "engine/base/Clock.h"

namespace {

constexpr int kMonthCardRenewal = 3 * kDaySeconds;      // seconds before its end
// How long offerTouched ignores touches: the first after a finished purchase, the second after a
// call to the store.
constexpr double kDoubleTap = 0.25, kStoreOpening = 1;  // seconds
// Package names for which goldTouched shows a payment alert first; with another name it goes
// straight to the store.
constexpr const char* kEditionsThatAskFirst[] = {"com.pexal.kr.tstore.dovrane", "com.pexal.kr.olleh.dovrane",
                                                 "com.pexal.kr.naver.dovrane"};

// --- What a paid purchase does

struct Purchase {
  // The key and the references point to locals of payGoldToBuy or to shared objects, so a handler
  // must not keep a Purchase beyond its call.
  ItemKey key;
  bool forGold;
  NetAccount& account;
  ItemConfig& items;
  NetAPI& server;
};

// payGoldToBuy settles by this: Bought and Told count for the daily task, Bought alone brings the
// cheer, Refused returns the price, and Unknown does none of these.
enum class Outcome {
  Bought,
  Told,  // bought, and the player has heard of it
  Refused,
  Unknown,  // no answer: the game has been halted, and the next log-in will tell
};

// Makes a kGoods entry of an ItemConfig method. The item is used on the spot and does not pass
// through the bag; the true marks that, where uesPropByName passes false.
template <void (ItemConfig::*use)(const std::string&, bool)>
Outcome useAtOnce(const Purchase& buy) {
  (buy.items.*use)(buy.key.name, true);
  return Outcome::Told;
}

// The server is told even when no worker system is shown; the count on the map is then left alone.
Outcome hireBuilder(const Purchase& buy) {
  if (DVWorkerSystem* workers = shownWorkers()) workers->setWorkerCount(workers->workerCount() + 1);
  buy.server.buyWorker();
  return Outcome::Bought;
}

Outcome takeGem(const Purchase& buy) {
  buy.items.addaddDiamondByInfo(buy.key.name);
  if (buy.key.level == "3") AchievementInfo::shareInstance()->setAchievemen(kAchieveGem, 1);
  buy.server.buyDiamondByInfo(buy.key.type, buy.forGold, 1, json::toInt(buy.key.level));
  return Outcome::Bought;
}

Outcome takeSuite(const Purchase& buy) {
  buy.items.addItem(buy.key.text, 1, 0, 0);
  AchievementInfo::shareInstance()->setAchievemen(kAchieveGem, 1);
  buy.server.buyItemsWithInfo("suite", buy.key.name, true, 1);
  return Outcome::Bought;
}

// The server gives a piece its id, so the shop waits for it.
Outcome takeEquipment(const Purchase& buy) {
  constexpr int kDone = 1;
  const Json::Value reply = buy.server.buyEquipmentByInfo(buy.forGold, buy.key.type, 1);
  // Tested before the other codes: without an answer the server may have sold the piece, so this
  // must not count as Refused, which would return the price.
  if (isNoAnswer(json::intAt(reply, "c"))) return Outcome::Unknown;
  if (json::intAt(reply, "c") != kDone || !replyOk(reply)) return Outcome::Refused;
  // The reply is a list of events. Those without a filled "addEquipment" are passed over, and the
  // others add their piece under the server's id.
  for (const Json::Value& event : json::get(reply, "e"))
    if (const Json::Value& piece = json::get(event, "addEquipment"); json::size(piece) > 0)
      buy.items.addEquipmentByInfo(json::get(piece, "info"), json::textAt(piece, "id"));
  return Outcome::Bought;
}

Outcome takeResources(const Purchase& buy) {
  const auto resource = resourceNamed(buy.key.name.substr(0, 2));
  // The first two letters of the name choose the resource. An unknown one is refused before stock
  // or server is touched, and payGoldToBuy then returns the price.
  if (!resource) return Outcome::Refused;
  addStock(&buy.account, *resource, resourcePackAmount(buy.key.name));
  buy.server.buyResourceByType(
      keyOf(*resource), buy.key.name,
      json::floatAt(DvConfig::shared()->getPropConfig(), buy.key.kind, buy.key.name, "percent"));
  return Outcome::Bought;
}

Outcome takeMap(const Purchase& buy) {
  buy.account.addMapToOwerMap(json::toInt(buy.key.name));
  buy.server.buyMap(json::toInt(buy.key.name));
  return Outcome::Bought;
}

Outcome startBuff(const Purchase& buy) {
  if (DVBuffInfo* buffs = currentBuffInfo(true)) buffs->userBuffInfo(buy.key.kind, buy.key.name);
  buy.server.buyBufferWithInfo(buy.key.kind, buy.key.name);
  return Outcome::Bought;
}

// Ties a kind to the handler that delivers it. A kind that is missing here cannot be bought
// through payGoldToBuy. Matching is by ending and the first hit wins, so a new entry must not be
// the end of a kind that a later entry should handle.
constexpr struct Goods {
  const char* kind;  // or the end of it: "Buff" stands for all groups of boosts
  Outcome (*take)(const Purchase&);
  bool keepsShopOpen = false;
} kGoods[] = {
    {"order", useAtOnce<&ItemConfig::useOrderByInfo>},
    {"magic", useAtOnce<&ItemConfig::useMagicByInfo>},
    {"protect", useAtOnce<&ItemConfig::useProtectByInfo>},
    {"exWorker", hireBuilder},
    {"buyResource", takeResources},
    {"Buff", startBuff},
    {.kind = "diamond", .take = takeGem, .keepsShopOpen = true},
    {.kind = "suite", .take = takeSuite, .keepsShopOpen = true},
    {.kind = "equipment", .take = takeEquipment, .keepsShopOpen = true},
    {.kind = "basementMap", .take = takeMap, .keepsShopOpen = true},
};

// Null for an unknown kind; payGoldToBuy tests this before it takes any money.
const Goods* goodsOfKind(const std::string& kind) {
  const Goods* found =
      std::ranges::find_if(kGoods, [&](const Goods& goods) { return kind.ends_with(goods.kind); });
  return found == std::end(kGoods) ? nullptr : found;
}

// The counterpart of pay: a currency that pay lets through without charging is not returned here
// either. Credit is clamped so that the sum cannot overflow.
void giveBack(NetAccount& account, const std::string& currency, int price) {
  if (currency == "gold") account.addGold(price);
  if (currency == "credit") account.setCredit(addClamped(account.getCredit(), price));
}

// The guide's next steps need the piece; without it they would point at buttons that cannot be pressed.
void endEquipmentGuide() { DvGM::shared()->setInEquipTask(false); }

}  // namespace

// --- The touch. The offer is worked out anew: time has passed since its card was drawn.

void ShopUICtrol::offerTouched(int index) {
  // Refusals come before any branch by kind. Gold and zelborPay go to the store, an owned map to
  // its change, buildings to the map to be placed, and what remains to askToBuy.
  if (Clock::steady() < busyUntil_) return;
  const Offer offer(itemKeys_[static_cast<size_t>(index)]);
  const ItemKey& key = offer.key;
  if (offer.errorCode > 0) return showToast(offer.refusal());
  if (key.isBuff() && refuseLongBuff(key.kind)) return;
  if (key.kind == "gold") return goldTouched(offer);
  if (key.kind == "zelborPay") return doPayment(nullptr);
  if (key.kind == "basementMap" && offer.owned) return mapTouched(offer);
  if (offer.count) {  // paid when it has found its place
    if (DVBuildingSystem* own = currentBuildingSystem(true)) own->createNewBuilding(key.kind, key.name);
    return closeMenu(nullptr);
  }
  if (key.kind == "equipment" && equipmentGuideWaits()) {
    closeMenu(nullptr);
    if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->msgCenterMenuWithId(MessageUICtrol::kGuide);
    return toast("smithBeforeCompleteGuide");
  }
  askToBuy(offer);
}

// Whoever removes this dialog while the shop stays open must also reset the flag, or askToBuy will
// refuse every later offer.
void ShopUICtrol::showQuestion(Node* dialog) {
  setIsOpenSmallDialog(true);
  replaceChild(this, hud::kDialog.tag, dialog, 101);
}

void ShopUICtrol::askToBuy(const Offer& offer) {
  // The fields below belong to the purchase already being asked about; a second touch must not
  // change them under the open question.
  if (getIsOpenSmallDialog()) return;
  // payGoldToBuy gets no offer from its button and works from these three fields. It compares
  // price_ with a fresh offer, so this must be the price shown.
  itemKey_ = offer.key.text;
  payType_ = offer.currency;
  price_ = offer.price;
  SmallDialog* dialog = SmallDialog::creatCallBack(price_, payType_, call(this, &ShopUICtrol::payGoldToBuy));
  const bool pack = offer.key.kind == "buyResource";
  dialog->getSmallLabel()->setText(
      tr("buyConfirmInfo", pack ? resourcePackText(offer.key.name) : shopItemDisplayName(itemKey_)));
  showQuestion(dialog);
}

// --- Gold and credit

bool ShopUICtrol::pay() {
  // True means go on: the price was taken or there was none to take. False means the player has
  // too little, and nothing may be delivered.
  DvGM* game = DvGM::shared();
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (price_ < 1) return true;
  if (payType_ == "credit") return game->payCredit(price_, hud, false);
  // A currency other than gold or credit passes without a charge.
  if (payType_ != "gold" || game->payGold(price_, hud, false)) return true;
  game->setIsSmithToShop(false);  // the way to more gold is offered instead
  game->setSmithType(0);
  return false;
}

// Checks, takes the price, delivers, then settles by the outcome. What can be tested beforehand is
// tested before pay, so that money is seldom taken for goods that cannot be given.
void ShopUICtrol::payGoldToBuy(Node* sender) {
  tellGuides();
  const ItemKey key(itemKey_);
  const Goods* goods = goodsOfKind(key.kind);
  NetAccount* account = ownAccount();
  ItemConfig* items = currentItemConfig(true);
  if (!goods || !account || !items || (key.isBuff() && refuseLongBuff(key.kind))) return;
  // A pack, for one, is a share of the storages, which may have changed under the question.
  if (const Offer now(itemKey_); now.price != price_ || now.blocked()) {
    // The flag must fall before askToBuy, which returns at once while it is set. If 50 was asked
    // and the price is now 60, the player gets a new question with 60.
    setIsOpenSmallDialog(false);
    remove(hud::kDialog.tag);
    return now.blocked() ? showToast(now.refusal()) : askToBuy(now);
  }
  if (!pay()) {
    endEquipmentGuide();
    return closeMenu(sender);
  }

  // The price has been taken by now, so a handler that cannot deliver must report Refused to have
  // it returned.
  const Outcome outcome = goods->take({key, payType_ == "gold", *account, *items, *NetAPI::shareInstance()});
  if (outcome != Outcome::Bought) endEquipmentGuide();
  if (outcome == Outcome::Refused) giveBack(*account, payType_, price_);
  if (outcome == Outcome::Bought || outcome == Outcome::Told)
    DailyTaskInfo::shareInstance()->setDailyTaskAdd("b3", 1);
  refreshOffers();
  // The dialog and its flag stay, so askToBuy opens no further question while the result is
  // unknown.
  if (outcome == Outcome::Unknown) return;
  if (outcome == Outcome::Bought) cheer("buySuccess");
  if (outcome != Outcome::Refused) playSound("Buy.mp3");

  // With the key gone, a late second press on the question finds no goods and ends before pay.
  itemKey_.clear();
  busyUntil_ = Clock::steady() + kDoubleTap;
  setIsOpenSmallDialog(false);
  remove(hud::kDialog.tag);
  // A running equipment guide closes the shop even after goods that would keep it open, as its
  // next steps lie elsewhere. After any outcome but Bought the guide has already been ended above.
  if (!goods->keepsShopOpen || DvGM::shared()->getInEquipTask()) closeMenu(sender);
}

// --- Maps

void ShopUICtrol::mapTouched(const Offer& offer) {
  // An owned map costs nothing to change to, so this question carries no price and leads to
  // changeMap instead of payGoldToBuy.
  if (offer.inUse) return;
  mapIdToUse_ = json::toInt(offer.key.name);
  SmallDialog* dialog = SmallDialog::creatCallBack(-1, "", call(this, &ShopUICtrol::changeMap));
  dialog->getSmallLabel()->setText(tr("confirmChangeMap"));
  showQuestion(dialog);
}

void ShopUICtrol::changeMap() {
  const PlayerBody* own = DvGM::shared()->getPlayer();
  // Without the player's own map layer there is nothing to load into, and neither account nor
  // server is told of a change.
  if (!own || !own->getMapLayer()) return;
  own->getMapLayer()->loadBg(mapIdToUse_);
  ownAccount()->setUsingMapId(mapIdToUse_);
  NetAPI::shareInstance()->useMap(mapIdToUse_);
  cheer("mapChangeSuccess");
  closeMenu(nullptr);
}

// --- Real money. The store calls back through NetAccount::buyGoldSuccessWithType.

void ShopUICtrol::goldTouched(const Offer& offer) {
  if (refused({{!isSwitchedOn("gold"), "shopClosed"}})) return;
  // The store knows a product by its place among all of them, whatever the list leaves out.
  const auto product = std::ranges::find(kProductKeys, offer.key.name);
  if (refused({{product == std::end(kProductKeys), "shopClosed"}})) return;
  // The third entry of kProductKeys gives 2, even if the shop happens to list it first. Reordering
  // that array would make the store sell another product.
  payIndex_ = static_cast<int>(product - std::begin(kProductKeys));
  if (std::ranges::count(kEditionsThatAskFirst, DvGM::shared()->getAndroid_package_name()) == 0)
    return startStorePurchase();
  showQuestion(SmallDialog::creatPaymentAlertCallBack(
      tr("paymentAlert", tr(offer.key.text), offer.priceText()), call(this, &ShopUICtrol::paymentCallback)));
}

// The alert is closed whether or not startStorePurchase refuses, so the shop can be used again.
void ShopUICtrol::paymentCallback(Node*) {
  startStorePurchase();
  setIsOpenSmallDialog(false);
  remove(hud::kDialog.tag);
}

void ShopUICtrol::startStorePurchase() {
  // Place 0 is the month card. With five days left it is refused; with three days or less it can
  // be renewed.
  if (refused({{payIndex_ == 0 && monthCardSecondsLeft() > kMonthCardRenewal, "monthCardBuyLimit"}})) return;
  busyUntil_ = Clock::steady() + kStoreOpening;
  Platform::sharePlantform()->payGold(payIndex_);
}

// Has no question and no product index; it just blocks further touches for a second while the
// store opens.
void ShopUICtrol::doPayment(Node*) {
  busyUntil_ = Clock::steady() + kStoreOpening;
  Platform::sharePlantform()->payGoldForZelbor();
}
