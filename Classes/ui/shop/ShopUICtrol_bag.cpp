// The bag's page: its tabs, the tips over its items, and their use.
#include <algorithm>

#include "Classes/STL/DVTableViewSpriteCell.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/hero/HeroItemNode.h"
#include "Classes/ui/shop/Bag.h"
#include "Classes/ui/shop/ItemTips.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "Classes/ui/shop/ShopUICtrol.h"

namespace {

// refreshBag casts the selected position straight to BagTab, so a new tab must go in at the same
// place here and in the enum.
constexpr const char* kTabs[] = {"all", "equip", "diamond", "items"};  // by BagTab
// Kinds that bagTouched shows in propTips_ besides cards and buffs. A kind that fits no branch
// there opens no tip.
constexpr const char* kKindsWithTip[] = {"order", "magic", "protect", "rename", "heroXpBook", "vipcard"};
constexpr int kFirstTabTag = 5, kTipZ = 998;

}  // namespace

// Puts the four tabs at x 210, 390, 570 and 750 with tags 5 to 8. It must run before hideTips,
// bagTouched or the sale, which use the tips made here without a test.
void ShopUICtrol::addBag() {
  for (int tab = 0; tab < std::ssize(kTabs); ++tab)
    bagTabs_.add(addButton(bagLayer_, kGreenButton, tr(kTabs[tab]),
                           {210 + 180 * static_cast<float>(tab), 612},
                           call(this, &ShopUICtrol::selectTabIndex), {.tag = kFirstTabTag + tab}));
  bagTabs_.select(0);

  // The tips are children of the shop, not of bagLayer_, so hiding that page does not hide them;
  // hideTips does. The anchor makes the position set in bagTouched the tip's top right corner.
  const auto addTip = [this](auto* tip) {
    tip->setAnchor(1, 1);
    add(tip, kTipZ);
    return tip;
  };
  equipTips_ = addTip(DVEquipTips::create(this));
  diamondTips_ = addTip(DiamondTips::create(this));
  propTips_ = addTip(DVPropTips::create(this));
  // In the bag a piece of equipment or a gem is only looked at.
  equipTips_->getActionMenu()->setVisible(false);
  equipTips_->getItemLabel()->setVisible(false);
  diamondTips_->getActionMenu()->setVisible(false);
}

void ShopUICtrol::hideTips() {
  equipTips_->setVisible(false);
  diamondTips_->setVisible(false);
  propTips_->setVisible(false);
}

// The tips go first, since they describe an item of the tab that is left. The selection must
// change before refreshBag reads it, and the offset is asked for after the reload, so that it fits
// the new tab's rows.
void ShopUICtrol::selectTabIndex(Node* sender) {
  hideTips();
  bagTabs_.select(bagTabs_.indexOf(sender));
  refreshBag();
  bagTable_->setOffset(bagTable_->minOffset());
}

// The grid stays where it is scrolled to.
void ShopUICtrol::refreshBag() {
  // Filled before the reload, so that getCurrentCount and getItemName already answer for the new
  // list while the table is rebuilt.
  bagKeys_ = bagKeys(static_cast<BagTab>(bagTabs_.selected()));
  bagTable_->reload();
}

int ShopUICtrol::getCurrentCount() const { return static_cast<int>(bagKeys_.size()); }

// An index outside the list gives an empty text instead of reading past the end.
std::string ShopUICtrol::getItemName(int index) const {
  return index >= 0 && index < getCurrentCount() ? bagKeys_[static_cast<size_t>(index)] : "";
}

void ShopUICtrol::bagTouched(Cell* cell) {
  const Point touch = bagTable_->getTouchPoint();
  // The touch must hit the picture itself, not just the cell around it. It is turned into world
  // coordinates first, as contains expects them.
  if (!cell->getSprite()->contains(bagTable_->toWorld(touch))) return;
  const ItemKey key(getItemName(cell->index()));
  // Across, the tip follows the cell; upwards, the finger plus 62. With six columns, index 9 is
  // column 3 and the tip reaches 425 to the right; index 10 is column 4 and it reaches 42.
  Point corner{cell->position().x, touch.y + 62};
  // The tip stands left of a cell in the last columns, and right of the others.
  const float reach = cell->index() % bagTable_->getColCount() > 3 ? 42 : 425;
  Node* tip = nullptr;
  if (key.kind == "diamond") {
    diamondTips_->setInfoWithInfo(key.name, kDiamondInBag);
    tip = diamondTips_;
  } else if (key.kind == "equipment") {
    equipTips_->setInfoWithInfo(json::toInt(key.name), kEquipTipShop);
    // showAt places this tip itself, hence the early return. A low touch is lifted: at y 200 the
    // corner would be 262, so 360 is used.
    return equipTips_->showAt({corner.x + reach, std::max(corner.y, 360.f)});
  } else if (key.isCard() || key.isBuff() || std::ranges::count(kKindsWithTip, key.kind) > 0) {
    propTips_->setPropWithName(key.text);
    tip = propTips_;
    corner.x = std::max(corner.x, 30.f);
  }
  if (!tip) return;
  tip->setPosition(corner.x + reach, std::max(corner.y, 240.f));
  tip->setVisible(true);
}

// --- Use

void ShopUICtrol::refreshOpenBag() {
  if (ShopUICtrol* shop = shared()) shop->refreshBag();
}
void ShopUICtrol::closeOpenShop() {
  if (ShopUICtrol* shop = shared()) shop->closeMenu(nullptr);
}

void ShopUICtrol::uesPropByName(const std::string& text, int count) {
  const ItemKey key(text);
  ItemConfig* items = currentItemConfig(ownBaseIsShown());
  // A dialog may still offer an item that has been used up meanwhile; then nothing happens.
  if (!items || ownedCount(key) < 1) return;
  // The false tells a use from the bag; a purchase passes true in useAtOnce.
  if (key.kind == "order") items->useOrderByInfo(key.name, false);
  if (key.kind == "magic") items->useMagicByInfo(key.name, false);
  if (key.kind == "vipcard") items->removeItemByInfo(text, count);
  if (key.kind == "protect") {
    // While this rest lasts the item is kept and the player is told how long to wait. Nothing has
    // changed, so the bag is not refreshed.
    if (const int left = shieldRestLeft(key.name); left > 0)
      return toast("useProtectLater", durationText(left));
    items->useProtectByInfo(key.name, false);
  }
  refreshOpenBag();
}

void ShopUICtrol::useSoldierCard(const Card& card, int count) {
  NetAccount* account = ownAccount();
  SoldierConfig* army = currentSoldierConfig(true);
  if (!account || !army || card.refuseExpired()) return;
  const std::string troop = json::textAt(card.row(), "t");
  // The housing the troops need, in 64 bits so that the product cannot overflow. Ten soldiers of
  // size 5 need 50: with 80 of 120 places taken, 130 is too many and the card is refused.
  const int64_t room =
      int64_t{count} * json::intAt(DvConfig::shared()->getSoldierConfig(), troop, "1", "_data", "h");
  if (account->getPopulation() + room > account->getMaxPopulation()) return toast("houseNotEngough");
  // Taken after the checks, so that a refusal costs no card, and before the troops are added, so
  // that a failed take gives none.
  if (!card.take(count)) return;
  army->addSoilderWithName(troop, count);
  account->setPopulation(addClamped(account->getPopulation(), room));
  NetAPI::shareInstance()->useSoldierCard(card.type, card.gtime, count);
  cheer("soldierCardUseSuccessful");
  closeOpenShop();
}

void ShopUICtrol::useSpecialCard(const Card& card, int count) {
  const SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return;
  // Near and far heroes are counted against the sum of both limits, not each against its own.
  const bool full = card.kind == "herocard" &&  // a book brings no hero, and would lapse
                    army->allHeroseCount() >= army->getMaxNearHeroNum() + army->getMaxFarHeroNum();
  if (refused({{full, "HeroNumMaxAllready"}}) || card.refuseExpired()) return;
  if (card.kind == "herocard" && card.take(1)) {
    // The hero is not added here: it comes with the server's reply, which setHeroValue presents.
    NetAPI::shareInstance()->useHeroCard(card.type, card.gtime, count);
    refreshOpenBag();
  } else if (card.kind == "heroJfBook" && card.take(count)) {
    cheer("specialCardUseSuccessful", tr(card.kind));
    NetAPI::shareInstance()->useHeroJfBook(card.type, card.gtime, count);
    closeOpenShop();
  }
}

bool ShopUICtrol::useInShopTimeAllCard(const Card& card, int count) {
  // The order matters: an expired card is refused before it is taken. On false the caller must
  // give no goods.
  if (card.refuseExpired() || !card.take(count)) return false;
  NetAPI::shareInstance()->useTimeCardAll(card.kind, card.type, card.gtime, count);
  refreshOpenBag();
  return true;
}

void ShopUICtrol::setHeroValue(const Json::Value& data) { HeroItemNode::present(data); }

void ShopUICtrol::sellEquipToGetCredit(Node*) {
  remove(DVEquipTips::kSaleDialogTag);
  hideTips();
  // The piece is the one equipTips_ last showed. Its id is read after hideTips, so hiding the tip
  // must not clear it.
  outfit::sell(std::to_string(equipTips_->getEid()));
  refreshCredit();
  refreshBag();
}
