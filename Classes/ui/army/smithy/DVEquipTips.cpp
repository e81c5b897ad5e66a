/*
 * The card is built once, hidden, and refilled for each piece. setInfoWithInfo must come before
 * showAt, because it stores the id by which showAt decides whether there is anything to show. The
 * kind given with the piece then decides what the action button asks of the listener. A sale goes
 * through a confirming dialog on the panel before the listener hears of it. panel_ is weak and
 * listener_ is a plain pointer to the same object, so panel_ is tested before the listener is
 * called.
 */
#include "Classes/ui/army/smithy/DVEquipTips.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/items/EquipmentModel.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/army/smithy/SmithOrders.h"
#include "Classes/ui/common/DVPinJieStar.h"
#include "Classes/ui/common/ItemIcons.h"
#include "Classes/ui/common/SmallDialog.h"
#include "engine/scene/Touches.h"

namespace {

// The lines of text, in the order of Line.
constexpr struct {
  float y, size;
  Color color;
  float fit = 269;
} kLines[] = {
    {.y = 308, .size = 26, .color = kPaleBlue},   {.y = 274, .size = 18, .color = kPaleBlue},
    {.y = 220, .size = 22, .color = kPaleYellow}, {.y = 180, .size = 22, .color = kPaleYellow, .fit = 140},
    {.y = 140, .size = 22, .color = kPaleBlue},   {.y = 106, .size = 22, .color = kPaleBlue}};
constexpr IconRow kDividers[] = {{"tip_line.png", {6, 267}, {.anchor = {0, 0}}},
                                 {"tip_line.png", {6, 174}, {.anchor = {0, 0}}}};
constexpr int kCardPriority = priority::kScrollView - 2;  // it lies over lists and their buttons

std::string bonusName(const std::string& slot) {
  // Any slot other than the first three, such as "s", gets the text for all attributes.
  return tr(slot == "d" ? "attack" : slot == "df" ? "defend" : slot == "l" ? "life" : "allAttribute");
}

}  // namespace

bool DVEquipTips::init(DVEquipTipsListener* listener, Node* panel) {
  initStyle(this, Style::Field, kSize);
  listener_ = listener;
  panel_ = panel;
  // The position means the upper right corner, on which showAt and its callers count.
  setAnchor(1, 1);
  setVisible(false);
  addIcons(this, kDividers);
  for (size_t line = 0; line < kLineCount; ++line) {
    const auto& [y, size, color, fit] = kLines[line];
    lines_[line] = addLabel(this, "", {12, y}, {.size = size, .color = color, .anchor = {0, 0}, .fit = fit});
  }
  lines_[kQuality]->setText(tr("pinjieNUm"));
  // Measured after the caption has its text, as its width depends on the language. The stars and
  // the word for a rare piece share this place, and only one of them is visible at a time.
  const Point behind{lines_[kQuality]->bounds().right() + 8, kLines[kQuality].y};
  rare_ =
      addLabel(this, tr("rare"), behind, {.size = 22, .color = kPaleYellow, .anchor = {0, 0}, .fit = 120});
  stars_ = DVPinJieStar::create();
  stars_->setPosition(behind);
  add(stars_, 2);

  ActionMenu_ = addMenu(this);
  ItemLabel_ = addButtonText(
      addButton(ActionMenu_, kOrangeButton, "", {145, 81}, call(this, &DVEquipTips::doButtonAciton)), "", 22);
  // The sale has a menu of its own, so it can be hidden while the action stays.
  CreditMenu_ = addMenu(this);
  addButtonText(
      addButton(CreditMenu_, kOrangeButton, "", {145, 32}, call(this, &DVEquipTips::doSellEquipToCredit)),
      tr("changeCredit"), 22);
  TipsLabel_ = addLabel(this, tr("equipIsEquiped"), {145, 60}, {.fit = 260, .z = 2});
  return true;
}

// The id is stored even when no such piece exists; the card hides then, and showAt finds the same
// and keeps it hidden.
void DVEquipTips::setInfoWithInfo(int id, kEquipTipType kind) {
  setEid(id);
  kind_ = kind;
  const EquipmentModel* piece = outfit::piece(std::to_string(id));
  if (!piece) return setVisible(false);
  // A free piece can be sold. A worn one has no sale button, and in the shop kind a note that it
  // is worn appears instead.
  const bool free = outfit::isFree(*piece), rare = piece->getP() == kRareQuality;
  setNeedLv(piece->getSLevel());
  ItemLabel_->setText(tr(kind == kEquipTipTakeOff ? "takeOff" : "equip_action"));
  CreditMenu_->setVisible(free);
  TipsLabel_->setVisible(!free && kind == kEquipTipShop);
  lines_[kName]->setText(tr("equipment." + piece->getName()));
  // A rare piece cannot be strengthened, so its level gives way to a text that says so.
  lines_[kLevel]->setText(rare ? tr("rareEquipmentNotUpgrade") : tr("levelNum", piece->getLevel()));
  lines_[kBonus]->setText(bonusName(piece->getTarget()) + formatText(" + %.1f%%", piece->getAddValue()));
  lines_[kType]->setText(tr("typeNum", tr("equipment.type." + piece->getType())));
  lines_[kNeededLevel]->setText(tr("needLevelNum", getNeedLv()));
  stars_->setPinjieNum(piece->getP());
  stars_->setVisible(!rare);
  rare_->setVisible(rare);
}

void DVEquipTips::showAt(Point upperRight) {
  // Keeps the lower edge at least 10 above the panel's bottom: the card is 359 high, so a y of 200
  // is raised to 369.
  setPosition(upperRight.x, std::max(upperRight.y, kSize.height + 10));
  setVisible(outfit::piece(std::to_string(getEid())) != nullptr);
  Touches::shared().cancelUnder(this);  // another finger may be about to choose another troop
}

// --- Touches

void DVEquipTips::onEnter() {
  Touches::shared().add(this, kCardPriority, true);  // added before its buttons, which are then asked first
  NineSlice::onEnter();
}

void DVEquipTips::onExit() {
  Touches::shared().remove(this);
  NineSlice::onExit();
}

bool DVEquipTips::touchBegan(Touch* touch) {
  if (!contains(touch->location)) return false;
  // Reached when no button of the card took the touch. Returning true keeps the touch from what
  // lies beneath.
  setVisible(false);
  return true;
}

void DVEquipTips::doButtonAciton(Node* sender) {
  tellEquipmentGuide();
  // A button can still fire after the card has been hidden, so visibility is checked again. In the
  // shop kind the action does nothing.
  if (!visible() || !panel_ || kind_ == kEquipTipShop) return;
  // Only explains why the piece does not fit, and leaves the card open.
  if (kind_ == kEquipTipUnfit) return listener_->showTipsWithSoldier();
  if (kind_ == kEquipTipWear)
    listener_->wearEquipWithId(std::to_string(getEid()));
  else
    listener_->takeOffEquipWithId(std::to_string(getEid()));
  setVisible(false);
}

void DVEquipTips::doSellEquipToCredit(Node* sender) {
  tellEquipmentGuide();
  const EquipmentModel* piece = outfit::piece(std::to_string(getEid()));
  // The last test keeps a second tap from stacking another dialog on the first.
  if (!visible() || !piece || !panel_ || panel_->child(kSaleDialogTag)) return;
  if (piece == SmithOrders::shared()->pieceInWork())
    return toast("smithBusy");  // its price is about to change
  panel_->add(
      SmallDialog::createUseEquipToChangeCredit(piece->getSellCredit(), call(this, &DVEquipTips::sell)),
      kSaleDialogTag, kSaleDialogTag);
}

void DVEquipTips::sell(Node* sender) {
  // The panel may have gone by the time the dialog is answered, and listener_ would then point
  // nowhere.
  if (panel_) listener_->sellEquipToGetCredit(sender);
}
