/*
 * Shows one slot per buff group, each with its remaining time, and opens the shop at the goods of
 * a touched slot. The window builds the slots once; from then on each slot refreshes itself every
 * second from the buff info of the base on show. Groups are numbered from 1 outside and from 0 in
 * kBuffGroups, so group_ - 1 is the index throughout.
 */
#include "Classes/ui/shop/DVBuffUICrol.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/BattlefieldUICtrl.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "Classes/ui/shop/ShopUICtrol.h"

namespace {

constexpr int kGroups = std::size(kBuffGroups), kGoodsOfAGroup = 3, kAttackButtonTag = 10010;

// Three slots to a row, counted from the top left: index 4 lies in column 1, row 1, at (481, 267).
Point placeOfSlot(int index) {
  return {static_cast<float>(index % 3 * 258 + 223), static_cast<float>(469 - index / 3 * 202)};
}

}  // namespace

DVBuffUICrol* DVBuffUICrol::shareBuffUICrol() { return OpenWindow<DVBuffUICrol>::shared(); }

bool DVBuffUICrol::init() {
  if (!initUICtrl()) return false;
  OpenWindow<DVBuffUICrol>::set(this);
  addTitle(tr("buffer"));
  for (int index = 0; index < kGroups; ++index) {
    DVBuffButton* slot = DVBuffButton::create(index + 1);
    slot->setPosition(placeOfSlot(index));
    add(slot, 1);
  }
  // The index kGroups is the first free place after the slots, and the placeholder fills it.
  addIcon(this, "trainCenterDotLine.png", placeOfSlot(kGroups));
  addLabel(this, tr("waitForOpen"), placeOfSlot(kGroups), {.size = 28})->fitInto({120, 80});
  return true;
}

void DVBuffUICrol::setAttackMenu(BattlefieldUICtrl* menu) {
  addButton(this, {.normal = "battlefieldbutton.png", .textSize = 28}, tr("loot"), {480, 90},
            call(menu, &BattlefieldUICtrl::atkBut),
            {.z = 3, .tag = kAttackButtonTag, .priority = -203, .costs = true});
}

// --- A slot

DVBuffButton* DVBuffButton::create(int group) {
  auto* button = ReleasePool::add(new DVBuffButton);
  return button->initWithInfo(group) ? button : nullptr;
}

bool DVBuffButton::initWithInfo(int group) {
  if (group < 1 || group > kGroups) return false;
  group_ = group;
  Menu* menu = addMenu(this);
  const Callback<Node*> buy = call(this, &DVBuffButton::goToShopBuyBuff);
  slot_ = addButton(menu, {"head_bg.png"}, "", {0, 0}, buy);
  plus_ = addButton(menu, {"btnDecrease.png", "btnDecrease_Down.png"}, "",
                    {slot_->width() / 2 - 10, slot_->height() / 2 - 10}, buy);
  time_ = addLabel(slot_, "", {76, -14}, {.size = 20, .fit = 230, .z = 2});
  // Needs slot_, plus_ and time_ in place. Called here so that the slot has its icon before the
  // first tick.
  resetTimeLabel();
  schedule(call(this, &DVBuffButton::resetTimeLabel), 1);
  return true;
}

void DVBuffButton::resetTimeLabel() {
  const char* group = kBuffGroups[group_ - 1];
  const DVBuffInfo* buffs = currentBuffInfo(ownBaseIsShown());
  const int left = buffs ? buffs->getBuffTimesStatus(group) : 0;
  time_->setText(left > 0 ? durationText(left) : "");
  // The text changes with each tick, but the icon is replaced only when the buff starts or ends.
  // The test of icon_ lets the first call through, when running_ still has its default.
  if (icon_ && running_ == (left > 0)) return;
  running_ = left > 0;
  plus_->setVisible(!running_);
  if (icon_) icon_->removeFromParent();
  icon_ = addIcon(slot_, formatText(running_ ? "UI/items/%s.png" : "UI/items/%s_grey.png", group),
                  {slot_->width() / 2, slot_->height() / 2}, {.z = 2});
}

void DVBuffButton::goToShopBuyBuff() {
  // With a shop already open nothing happens, so no second one is stacked on it.
  ShopUICtrol* shop = ShopUICtrol::shared() ? nullptr : ShopUICtrol::create();
  if (!shop) return;
  shop->openBlock(kBuffBlock, "");
  // Each group takes three goods in a row, so group 4 starts at index 9. The block must be open
  // before the table can be moved.
  shop->setTableViewContentOffSetIndex(kGoodsOfAGroup * (group_ - 1));
  openOnHud(shop, hud::kBuffShop);
}
