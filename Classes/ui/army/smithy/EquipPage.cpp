/*
 * These are the parts shared by pages that equip a troop: the bag, its page dots, the card and the
 * actions behind them. A derived page calls addBag first, since the other methods use the bag,
 * dots and card without a null check. Each action asks troop() afresh, changes the outfit through
 * the outfit functions and leaves the redrawing to outfitChanged().
 */
#include "Classes/ui/army/smithy/EquipPage.h"

#include "Classes/STL/DVEquipPointControl.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/EquipmentModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/DVEquipScroll.h"

void EquipPage::addBag(Node* parent, int pages, Point bestButton, Point firstDot) {
  bag_ = DVEquipScroll::create(this, 450.0f, pages);
  bag_->setTarget(this, this);
  parent->add(bag_, 7, kBagTag);
  addButton(parent, {.normal = "battlefieldbutton.png", .textSize = 20}, tr("bestEquip"), bestButton,
            call(this, &EquipPage::doBestEquip), {.z = 3, .priority = priority::kScrollView});
  dots_ = DVEquipPointControl::create(pages);
  dots_->setPosition(firstDot);
  parent->add(dots_, 3);
  // The card belongs to the page itself, not to parent, so its sale dialog becomes a child of the
  // page too, where sellEquipToGetCredit removes it.
  tip_ = DVEquipTips::create(this);
  add(tip_, 102);
}

void EquipPage::equipmentSort() {
  // Without a troop both lists are empty, which clears the bag.
  const outfit::Bag bag = troop() ? outfit::sortedBag(*troop()) : outfit::Bag{};
  bag_->refreshWithInfo(bag.fitting, bag.others);
}

void EquipPage::pageChanged(Node* sender) { dots_->setLightNumber(bag_->getCurrentPage()); }

void EquipPage::showWornPiece(const std::string& id, const Node* slotButton, float top) {
  tip_->setInfoWithInfo(json::toInt(id), kEquipTipTakeOff);
  // The position is the card's right edge, so its own width is added to put its left edge at the
  // slot's right one. A slot at x 100, 80 wide, gives 140 + 293 = 433.
  tip_->showAt({slotButton->position().x + slotButton->width() / 2 + tip_->width(), top});
}

void EquipPage::wearEquipWithId(const std::string& id) {
  EquipmentModel* piece = outfit::piece(id);
  if (!piece || !troop()) return;
  // Checked here as well, because the card offers to wear any piece of the troop's group, whatever
  // level it needs.
  if (!outfit::isStrongEnough(*troop(), *piece)) return toast("Insufficient_Soldier_Level");
  outfit::wear(*troop(), *piece);
  outfitChanged();
}

void EquipPage::takeOffEquipWithId(const std::string& id) {
  EquipmentModel* piece = outfit::piece(id);
  if (!piece || !troop()) return;
  outfit::takeOff(*troop(), *piece);
  outfitChanged();
}

void EquipPage::showTipsWithSoldier() {
  if (troop()) toast("canNotEquip", shownSoldierConfig()->getSoldiersTypeString(troop()->getType()));
}

void EquipPage::sellEquipToGetCredit(Node* sender) {
  // Sells the piece last described on the card, so the card must not be refilled while the dialog
  // is open.
  outfit::sell(std::to_string(tip_->getEid()));
  equipmentSort();
  remove(DVEquipTips::kSaleDialogTag);
  tip_->setVisible(false);
}

void EquipPage::doBestEquip(Node* sender) {
  tip_->setVisible(false);
  SoldierModel* wearer = troop();
  if (!wearer) return;
  // Taken once, before any change. That is enough for all slots, as each piece has one target and
  // a swap in one slot offers nothing to another.
  const outfit::Pieces fitting = outfit::sortedBag(*wearer).fitting;
  bool found = false, changed = false;
  for (size_t slot = 0; slot < outfit::kSlots.size(); ++slot) {
    EquipmentModel* best = outfit::bestFor(*wearer, slot, fitting);
    if (!best) continue;
    found = true;
    // A tie keeps the worn piece: 12 against 12 changes nothing and sends nothing.
    if (best->getAddValue() <= ask(outfit::worn(*wearer, slot), &EquipmentModel::getAddValue)) continue;
    outfit::wear(*wearer, *best);
    changed = true;
  }
  // Three outcomes: no piece that can be worn, something better put on, or pieces found that do
  // not beat the worn ones.
  if (!found) return toast("noEquip");
  changed ? outfitChanged() : foundNothingBetter();
}
