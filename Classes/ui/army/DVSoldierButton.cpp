/*
 * Builds the card of one kind out of picture, text and info button; an unlocked card also gets a
 * price, and a star once its level is above 0. The two later calls, refresh() and switchOff(),
 * rework the nodes that init() made and add none.
 */
#include "Classes/ui/army/DVSoldierButton.h"

#include "Classes/ui/common/DVSoldierLevelStar.h"

namespace {
constexpr int kColumns = 5;
}

// Ranks count from 1 and fill rows of five downwards. Rank 7 has column 1 and row 1, which gives
// {310, 154}.
Point DVSoldierButton::placeOf(int rank) {
  return {135 + 175.0f * ((rank - 1) % kColumns), 310 - 156.0f * ((rank - 1) / kColumns)};
}

bool DVSoldierButton::init(ArmyKind kind, bool unlocked, Callback<Node*> order, Callback<ArmyKind> showInfo) {
  if (!Button::init(makePicture(cardPicture(!unlocked)), nullptr, nullptr, std::move(order))) return false;
  kind_ = kind;
  unlocked_ = unlocked;
  dressCard(this, kind, !unlocked);
  text_ = addCardText(this, unlocked ? "" : kind.lockedText(), 16);
  if (unlocked) addPrice();
  if (unlocked && kind.level() > 0) badge_ = addLevelStar(this, kind.level(), {15, 140});
  info_ = addButton(this, kInfoButton, "", {127, 127.5f}, [=](Node*) { showInfo(kind); },
                    {.z = 4, .priority = priority::kScrollView});
  info_->setScale(0.75f);
  return true;
}

void DVSoldierButton::addPrice() {
  addIcon(this, "cost_bg.png", {9, 10}, {.anchor = {0, 0}, .z = 2});
  addIcon(this, iconOf(kind_.resource()), {22, 25}, {.scale = 0.7f, .z = 3});
  price_ = addLabel(this, kind_.unitCost(), {39, 24},
                    {.size = 21, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 66, .z = 3});
}

// A locked card has neither star nor price, so both pointers are tested before use.
void DVSoldierButton::refresh() {
  if (badge_) badge_->setLevel(kind_.level());
  if (price_) price_->setText(amountText(kind_.unitCost()));
}

void DVSoldierButton::switchOff() {
  setEnabled(false);
  info_->setVisible(false);
  text_->setText(tr("Stay_tuned"));
}
