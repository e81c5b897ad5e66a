/*
 * Shows one piece of equipment beside its next step and orders the upgrade. updateSmithEquipLayer
 * builds the whole view anew, for a chosen piece and again after an order. The two boxes only
 * switch withGold_, from which showChoice draws the rate and the ticks and upgradeEquipment takes
 * the currency. Prices pass through charged both when drawn and when ordered, so the two agree.
 */
#include "Classes/ui/army/smithy/StrengthenView.h"

#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/army/smithy/SmithEquipNode.h"
#include "Classes/ui/army/smithy/SmithOrders.h"
#include "Classes/ui/army/smithy/SmithParts.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/ItemIcons.h"

namespace {

constexpr StepLayout kStep{.now = {{601, 413}, {602, 485}, {590, 340}, {495, 210}},
                           .next = {{808, 413}, {810, 485}, {810, 340}, {770, 210}},
                           .arrow = {728, 255},
                           .nameSize = 16,
                           .captionSize = 20};
constexpr LabelLook kRateLook{.size = 20, .color = kPaleYellow, .fit = 190};
constexpr int kLastQuality = 4;

// The price is multiplied by the VIP factor and cut to a whole number: at 0.75, a price of 50
// gives 37.5 and so 37.
int charged(int price) {
  return truncated(static_cast<float>(price) * VipInfo::getVipDiscountValue("gequipDiscount"));
}

}  // namespace

bool StrengthenView::init(SmithEquipNode* owner) {
  owner_ = owner;
  return true;
}

void StrengthenView::updateSmithEquipLayer(const std::string& id) {
  removeAll();
  EquipmentModel* inWork = SmithOrders::shared()->pieceInWork();
  // The piece in work comes first; the id is not even looked up then.
  piece_ = inWork ? inWork : outfit::piece(id);
  if (!piece_) {
    addIcon(this, "UI/noneStronger_Bg.png", {695, 280}, {.z = 0});
    addLabel(this, tr("noEquipToSmith"), {705, 220}, {.size = 22, .color = kPaleBlue, .box = {350, 0}});
    return;
  }
  if (piece_->getP() == kRareQuality) {
    addLabel(this, tr("rareEquipmentNotUpgrade"), {700, 280}, {.size = 30, .color = kPaleYellow, .fit = 410});
    return;
  }
  addIcon(this, "UI/upgradeEquipBg.png", {695, 425}, {.z = 0});
  addStepCaptions(this, kStep);
  addStep(this, *piece_, kStep);
  // rate_ and boxes_ are made only for a piece with a next step. showChoice uses them unchecked,
  // which holds because it is called just from here and from a tap on one of the boxes.
  if (piece_->getNewEquip()) {
    addLabel(this, tr("currentSuccessRate"), {630, 120}, kRateLook);
    rate_ = addLabel(this, "", {760, 120}, kRateLook);
    rate_->setTag(kRate);
    boxes_ = addMenu(this);
    addCurrency(kGoldBox, 545, "icon_gold.png", piece_->getNeedGold());
    addCurrency(kCreditBox, 745, "icon_credit.png", piece_->getNeedCredit());
    showChoice();
  }
  addButtons(inWork != nullptr);
  if (inWork) playUpgradeAction(this, "strongAnim", {730, 405});
}

void StrengthenView::addCurrency(Tag box, float x, const char* icon, int price) {
  addButton(boxes_, kTickBox, "", {x, 170}, call(this, &StrengthenView::toggleGou), {.tag = box});
  addIcon(this, icon, {x + 48, 170}, {.scale = 0.9f});
  const auto addPrice = [&](int amount, float y) {
    return addLabel(this, amount, {x + 72, y}, {.color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 95});
  };
  // Compared after the cut, so a price that the factor leaves unchanged, such as 0, is shown once
  // and without a stroke.
  if (charged(price) == price) {
    addPrice(price, 168);
    return;
  }
  addPrice(charged(price), 182);
  // The full price goes below the reduced one, and its bounds give the place and length of the
  // stroke.
  const Rect old = addPrice(price, 152)->bounds();
  Sprite* stroke = addIcon(this, "saleIcon.png", {old.x + old.width / 2, 152}, {.z = 2});
  // Stretched to reach 5 past each end of the number: a price 60 wide gets a stroke 70 wide.
  stroke->setScale((old.width + 10) / stroke->width(), 0.7f);
}

void StrengthenView::addButtons(bool waiting) {
  addWorkButton(this, kYellowButton, tr("doSmith"), {690, 70}, call(this, &StrengthenView::upgradeEquipment),
                kSmithButton)
      ->setEnabled(!waiting);
  const std::string badge = getVipPicNameByLevel(ownVipLevel());
  if (!badge.empty())
    addButton(this, {badge.c_str()}, "", {860, 70}, call(owner_.get(), &SmithEquipNode::jumpVipPrivilege));
}

void StrengthenView::toggleGou(Node* box) {
  // The boxes exclude each other, and a tap on the ticked one changes nothing. The choice is a
  // member, so it outlives the rebuilding of the view and holds for the next piece too.
  withGold_ = box->tag() == kGoldBox;
  showChoice();
}

void StrengthenView::showChoice() {
  // Paying in gold makes success certain; with credit the piece's own rate counts.
  rate_->setText(formatText("%d%%", withGold_ ? 100 : successRate(*piece_)));
  showTick(boxes_->child(kGoldBox), withGold_);
  showTick(boxes_->child(kCreditBox), !withGold_);
}

void StrengthenView::upgradeEquipment(Node* sender) {
  // Comes before the checks, so the guide hears of the tap even when the order is refused.
  tellEquipmentGuide();
  const NetAccount* account = ownAccount();
  if (!account || !mayRiseInQuality(*piece_, kLastQuality)) return;
  // One of the two amounts is always 0, so the check of the currency that was not chosen does not
  // stand in the way.
  const int credit = withGold_ ? 0 : charged(piece_->getNeedCredit());
  const int gold = withGold_ ? charged(piece_->getNeedGold()) : 0;
  // The troop chosen in the owner has to reach the level that the next step asks for, not that of
  // the present piece.
  const int troopLevel = ask(outfit::troop(owner_->getCurSoldierId()), &SoldierModel::getLevel);
  if (refused({{account->getCredit() < credit, "tip3"},
               {account->getGold() < gold, "tip4"},
               {troopLevel < ask(piece_->getNewEquip(), &EquipmentModel::getSLevel), "smithMaxSLevel"}}))
    return;
  SmithOrders::shared()->strengthen({.piece = piece_, .credit = credit, .gold = gold, .withGold = withGold_});
  updateSmithEquipLayer(piece_->getKey());
}
