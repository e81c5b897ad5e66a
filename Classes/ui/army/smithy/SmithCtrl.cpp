/*
 * The window switches between a page for strengthening equipment and a page for composing gems. On
 * the first, a tap in the grid puts a piece on the bench, and the upgrade button hands it to
 * SmithOrders with its costs. Nearly every change ends in updateRemoveLayerWithEquip, which
 * rebuilds the bench from piece_, useGold_ and the order in work. While an order is in work the
 * choice is locked; the notice that it is done comes back through pieceDone.
 */
#include "Classes/ui/army/smithy/SmithCtrl.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/SmithDiamondNode.h"
#include "Classes/ui/army/smithy/SmithParts.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/ItemIcons.h"
#include "engine/system/Notifications.h"

namespace {

constexpr StepLayout kStep{.now = {{155, 451}, {155, 516}, {155, 350}, {30, 215}},
                           .next = {{361, 451}, {361, 516}, {361, 350}, {310, 215}},
                           .arrow = {265, 260},
                           .nameSize = 20,
                           .captionSize = 24};
constexpr IconRow kPictures[] = {{"UI/upgradeEquipBg.png", {245, 456}, {.z = 0}},
                                 {"item_bg.png", kStep.now.icon},
                                 {"item_bg.png", kStep.next.icon}};
constexpr LabelLook kRateLook{.size = 20, .color = kPaleYellow, .fit = 190};
constexpr int kLastQuality = 3;

const ItemConfig::Equipment& pieces() {
  static const ItemConfig::Equipment kNone;
  const ItemConfig* inventory = currentItemConfig(true);
  return inventory ? inventory->getEquipData() : kNone;
}

EquipmentModel* pieceAt(int index) {
  // Null past the end, as the grid may have more cells than there are pieces. A negative index
  // turns into a huge one and gives null too.
  return static_cast<size_t>(index) < pieces().size() ? (pieces().begin() + index)->second.get() : nullptr;
}

// Half a percent of the credit price, cut to a whole number: 1150 credit gives 5.75, so 5 gold.
int goldToKeepLevel(const EquipmentModel& piece) { return truncated(piece.getNeedCredit() * 0.005); }
bool isWaiting() { return SmithOrders::shared()->pieceInWork(); }

}  // namespace

bool SmithCtrl::init() {
  if (!initUICtrl()) return false;
  Notifications::shared().listen(SmithOrders::kPieceDone, call(this, &SmithCtrl::pieceDone));
  gems_ = SmithDiamondNode::create(SmithDiamondNode::Window::Forge, call(this, &SmithCtrl::closeMenu));
  add(gems_, 1);
  Menu* menu = addMenu(this, priority::kPanelMenu, 101);
  const Callback<Node*> select = call(this, &SmithCtrl::selectTabIndex);
  Node* equipment = makeEquipmentPage();
  add(equipment, 1);
  tabs_.add(addButton(menu, kGreenButton, tr("upgradeEquip"), {380, 609}, select, {.tag = kEquipmentTab}),
            equipment);
  tabs_.add(addButton(menu, kGreenButton, tr("upgradeDiamond"), {580, 609}, select, {.tag = kGemTab}), gems_);
  // Counts in the order the tabs were added, not by tag, so 0 is the equipment page.
  tabs_.select(0);
  // If the window is opened while a piece is in work, that piece is back on the bench at once.
  // Needs grid_ and bench_, which makeEquipmentPage has set.
  updateRemoveLayerWithEquip(SmithOrders::shared()->pieceInWork());
  return true;
}

Node* SmithCtrl::makeEquipmentPage() {
  Node* page = Node::create();
  addIcons(page, kPictures);
  addStepCaptions(page, kStep);
  addLabel(page, tr("currentSuccessRate"), {210, 185}, kRateLook);
  addGridFrame(page, "equipTip");
  addShopButton(page, {876, 100}, "buyEquip", call(this, &SmithCtrl::calledIntoShop));
  grid_ = addList<GridView>(page, kSmithGrid, kSmithGridCell, 0, call(this, &SmithCtrl::fillCell), 2);
  grid_->setOnTouch(call(this, &SmithCtrl::cellTouched));
  bench_ = addGroup(page, 2);
  return page;
}

void SmithCtrl::selectTabIndex(Node* sender) {
  // Refused before anything changes, so the current tab and choice stay as they are.
  if (sender->tag() == kGemTab && refusedBelowHeadquarters(kGemsLevel)) return;
  tabs_.select(tabs_.indexOf(sender));
  // Both pages start afresh on a switch, except for what is in work: reset() brings back ordered
  // gems, and deSelectItem leaves a waiting piece alone.
  gems_->reset();
  deSelectItem(sender);
}

void SmithCtrl::calledIntoShop(Node* sender) {
  openShopFromSmithy(kSmithEquipment);
  closeMenu(sender);
}

// --- Choosing a piece

void SmithCtrl::fillCell(TableCell* cell, int index) {
  const EquipmentModel* piece = pieceAt(index);
  // The chosen piece lies on the bench, so its cell is left empty instead of showing it twice. The
  // other pieces keep their indices, on which cellTouched relies.
  fillGridCell(cell, piece && piece != piece_.get() ? makePieceIcon(*piece) : nullptr);
}

void SmithCtrl::cellTouched(TableCell* cell, int index) {
  EquipmentModel* piece = pieceAt(index);
  if (!piece || isWaiting()) return;
  if (piece->getP() == kRareQuality) return toast("rareEquipmentNotUpgrade");
  updateRemoveLayerWithEquip(piece);
}

void SmithCtrl::deSelectItem(Node* sender) {
  if (!isWaiting()) updateRemoveLayerWithEquip(nullptr);
}

void SmithCtrl::updateRemoveLayerWithEquip(EquipmentModel* piece) {
  // Set before the grid is refreshed, because fillCell compares with it. piece_ holds a reference,
  // so the piece outlives its removal from the inventory.
  piece_ = piece;
  grid_->setCount(gridCellsFor(pieces().size()));
  bench_->removeAll();
  if (!piece) return;
  addStep(bench_, *piece, kStep);
  // A button without pictures laid over the icon; a tap on it takes the piece off the bench.
  // Having no picture to take a size from, it is given that of a cell.
  Button* chosen =
      addButton(bench_, make<DVMenuItem>(nullptr, nullptr, nullptr, call(this, &SmithCtrl::deSelectItem)),
                kStep.now.icon, {.tag = kChosenPiece});
  chosen->setContentSize(kItemCell);
  addLabel(bench_, formatText("%d%%", successRate(*piece)), {340, 185}, kRateLook)->setTag(kRate);

  Button* box =
      addButton(bench_, kTickBox, "", {70, 138}, call(this, &SmithCtrl::toggleGou), {.tag = kGoldBox});
  showTick(box, useGold_);
  addLabel(bench_, tr("spendGoldToUpgrade", goldToKeepLevel(*piece)), {105, 138},
           {.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 360});
  Button* upgrade = addCostButton(bench_, "credit", piece->getNeedCredit(), {250, 70},
                                  call(this, &SmithCtrl::upgradeEquipment), {.tag = kUpgradeButton});
  upgrade->setScale(0.8f);
  // Neither the gold choice nor a second order is possible until the piece is done. The buttons
  // come back when pieceDone rebuilds the bench.
  for (Button* button : {box, upgrade}) button->setEnabled(!isWaiting());
  if (isWaiting()) playUpgradeAction(bench_, "strongAnim", {280, 440});
}

// --- Strengthening it

void SmithCtrl::toggleGou(Node* sender) {
  // The tick lives in useGold_, not in the box, since the box is made anew with each rebuild.
  useGold_ = !useGold_;
  showTick(sender, useGold_);
}

void SmithCtrl::upgradeEquipment(Node* sender) {
  const NetAccount* account = ownAccount();
  // piece_ is not null here: the button exists only while a piece is on the bench.
  if (!account || !mayRiseInQuality(*piece_, kLastQuality)) return;
  // Gold counts as 0 without the tick, so the check below cannot refuse for lack of gold.
  const int credit = piece_->getNeedCredit(), gold = useGold_ ? goldToKeepLevel(*piece_) : 0;
  if (refused({{account->getCredit() < credit, "tip3"}, {account->getGold() < gold, "tip4"}})) return;
  SmithOrders::shared()->strengthen(
      {.piece = piece_, .credit = credit, .gold = gold, .withGold = useGold_, .inForge = true});
  // Rebuilt after the order is placed, so that the bench shows the waiting state.
  updateRemoveLayerWithEquip(piece_);
}

void SmithCtrl::pieceDone(const std::string& status) {
  // With this status the tick is cleared, and gold is not spent on the next step unless it is
  // ticked again. Any other status keeps the choice.
  if (status == "0") useGold_ = false;
  // Costs, rate and level are read again from the piece. If none was chosen, only the grid is
  // refreshed.
  updateRemoveLayerWithEquip(piece_);
}
