/*
 * Builds both halves of the tab and keeps them in step with one chosen troop and one chosen slot.
 * A change of troop runs through refreshSoldierInfo and outfitChanged, which reload the slots,
 * pick the first filled one and then bring the right half up to date. A finished order runs
 * through pieceDone instead, which leaves the chosen slot alone. refreshRightHalf updates just the
 * page that is selected, so a tab has to be switched before it is called.
 */
#include "Classes/ui/army/smithy/SmithEquipNode.h"

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Notices.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/DVEquipScroll.h"
#include "Classes/ui/army/smithy/SmithOrders.h"
#include "Classes/ui/army/smithy/SmithParts.h"
#include "Classes/ui/army/smithy/SmithSoldierLayer.h"
#include "Classes/ui/army/smithy/SmithUIController.h"
#include "Classes/ui/army/smithy/StrengthenView.h"
#include "Classes/ui/army/smithy/TroopOutfit.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/system/Notifications.h"

namespace {

constexpr IconRow kPictures[] = {{"solid_shineBg.png", {151, 438}},
                                 {"UI/beattacked/beattackedline.png", {252, 268}}};
constexpr TroopOutfit::Layout kOutfit{
    .firstStat = {45, 340}, .valueX = 245, .statPitch = 26, .firstSlot = {260, 403}};

// Rounds up to whole pages. Taking 1 off first keeps an exactly full page from adding another;
// without pieces, -1 / kCellsAPage truncates to 0, which still gives one page as long as a page
// holds more than one cell.
int bagPages() {
  const ItemConfig* inventory = currentItemConfig(ownBaseIsShown());
  const int pieces = inventory ? static_cast<int>(inventory->getEquipData().size()) : 0;
  return (pieces - 1) / DVEquipScroll::kCellsAPage + 1;
}

}  // namespace

bool SmithEquipNode::init(SmithUIController* owner) {
  if (!Layer::init()) return false;
  owner_ = owner;
  Notifications::shared().listen(SmithOrders::kPieceDone, call(this, &SmithEquipNode::pieceDone));
  Notifications::shared().listen(notice::kTeachingChanged, call(this, &SmithEquipNode::refreshOutfit));
  addFrame(this, Style::Field, {436, 532}, {35, 25}, {.anchor = {0, 0}, .z = 0});
  addIcons(this, kPictures);
  addLabel(this, tr("clickChangeSoldier"), {252, 241}, {.size = 22, .color = kPaleBlue, .fit = 400});
  addSmithHelp(this, call(this, &SmithEquipNode::showHelpInfo));
  portrait_ = addGroup(this, 2);
  outfit_ = TroopOutfit::create(kOutfit, call(this, &SmithEquipNode::takeOffEquip));
  add(outfit_, 2);
  add(SmithSoldierLayer::create(this), 2);
  addRightHalf();
  // Has to come last: it fills the portrait, the outfit and the right half, which must all exist
  // by then.
  refreshSoldierInfo();
  return true;
}

void SmithEquipNode::addRightHalf() {
  addFrame(this, Style::Field, {450, 484}, {480, 25}, {.anchor = {0, 0}, .z = 0});
  strengthening_ = StrengthenView::create(this);
  add(strengthening_, 3);

  Node* bag = addGroup(this, 3);
  const int pages = bagPages();
  // Each page moves this point 20 to the left: x is 710 for one page and 670 for three.
  addBag(bag, pages, {647, 80}, {static_cast<float>(730 - pages * 20), 155});
  addShopButton(bag, {870, 82}, "buyEquip", call(this, &SmithEquipNode::calledIntoShop));

  Menu* menu = addMenu(this, priority::kTabMenu, 4);
  float left = 490;
  // Buttons are placed by their centre, hence the half width: a first tab 120 wide is centred at
  // 550, and the next one starts at 630.
  const auto addTab = [&](const char* title, Tag tag, Node* page, void (SmithEquipNode::*action)(Node*)) {
    DVMenuItem* tab = DVAttentionMenuItem::createWithTitle(tr(title), call(this, action));
    tabs_.add(addButton(menu, tab, {left + tab->width() / 2, 532}, {.tag = tag}), page);
    left += tab->width() + 20;
  };
  // Keep these two calls in the order of Page, whose values are used to select the tabs.
  addTab("upgradeEquip", kStrengthenTab, strengthening_, &SmithEquipNode::doStrenghenItem);
  addTab("bag", kBagTab, bag, &SmithEquipNode::doBagItem);
  tabs_.select(DvGM::shared()->getInEquipTask() ? kBag : kStrengthening);
}

// --- What is shown

SoldierModel* SmithEquipNode::troop() const { return outfit::troop(getCurSoldierId()); }

void SmithEquipNode::refreshSoldierInfo() {
  portrait_->removeAll();
  // Stops here without a troop, because outfitChanged dereferences it.
  if (!troop()) return;
  const std::string kind = troop()->getTypeName();
  addIcon(portrait_, "UI/soilders/" + kind + "_l.png", {68, 380}, {.scale = 0.52f, .anchor = {0, 0}});
  addLabel(portrait_, tr("soldiers.name." + kind), {146, 533}, {.size = 22, .color = kPaleBlue, .fit = 200});
  // Holds the id and not the troop, which is looked up anew whenever the level is asked for.
  addLevelStar(portrait_, 1, {60, 500})->follow([id = getCurSoldierId()] {
    return ask(outfit::troop(id), &SoldierModel::getLevel);
  });
  if (Sprite* grade = shownSoldierConfig()->soldierGradeIconWithName(kind)) {
    grade->setPosition(220, 496);
    grade->setScale(0.8f);
    portrait_->add(grade, 10);
  }
  outfitChanged();
}

// Needs a troop. The slots are reloaded first because firstFilledSlot reads them, and the slot is
// chosen before the right half asks for its piece.
void SmithEquipNode::outfitChanged() {
  outfit_->refreshEquipmentInfo(*troop());
  chooseSlot(outfit_->firstFilledSlot());
  refreshRightHalf();
}

// Unlike outfitChanged, this keeps the chosen slot and does not touch the right half.
void SmithEquipNode::refreshOutfit() {
  if (troop()) outfit_->refreshEquipmentInfo(*troop());
}

// Also runs for an order that ended without an answer; the status is not looked at, since
// everything is read afresh from the models.
void SmithEquipNode::pieceDone(const std::string&) {
  refreshOutfit();
  getTip()->setVisible(false);
  refreshRightHalf();
}

// The stored slot and the frame drawn around it change together here, so that they cannot
// disagree.
void SmithEquipNode::chooseSlot(int slot) {
  setCurEquipType(slot);
  outfit_->resetEquipFrame(slot);
}

std::string SmithEquipNode::getCurEquipId() const { return outfit_->idIn(getCurEquipType()); }

void SmithEquipNode::refreshRightHalf() {
  tabs_.selected() == kBag ? equipmentSort() : strengthening_->updateSmithEquipLayer(getCurEquipId());
}

// --- Buttons

void SmithEquipNode::takeOffEquip(Node* slotButton) {
  const int slot = TroopOutfit::slotOf(slotButton);
  // An empty slot cannot be chosen; the earlier choice stays.
  if (outfit_->idIn(slot).empty()) return;
  chooseSlot(slot);
  // With the bag open, a tap shows the worn piece beside its slot; otherwise the piece goes to the
  // strengthening page.
  if (tabs_.selected() == kBag) return showWornPiece(getCurEquipId(), slotButton, slotButton->position().y);
  refreshRightHalf();
}

void SmithEquipNode::doBagItem(Node* sender) {
  tabs_.select(kBag);
  refreshRightHalf();
}

void SmithEquipNode::doStrenghenItem(Node* sender) {
  tellEquipmentGuide();
  // The tip may still show a piece opened from the bag page, which is about to be left.
  getTip()->setVisible(false);
  tabs_.select(kStrengthening);
  refreshRightHalf();
}

// Here and below closeMenu2, since closeMenu would open the gems of a tower over the new window.
void SmithEquipNode::calledIntoShop(Node* sender) {
  openShopFromSmithy(kSmithEquipment);
  owner_->closeMenu2(sender);
}

void SmithEquipNode::jumpVipPrivilege(Node* sender) {
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  // Without the HUD there is nowhere to go, so the flag stays unset and the smithy stays open.
  if (!hud) return;
  DvGM::shared()->setIsSmithToVip(true);
  hud->jumpVipPrivilege();
  owner_->closeMenu2(sender);
}

void SmithEquipNode::showHelpInfo(Node* sender) {
  openOnHud(HelpInfoUIController::create("helpinfo_equipment", "equipment", 4), hud::kSmithyHelp);
}
