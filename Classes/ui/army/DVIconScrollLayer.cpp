/*
 * Draws the cards of the upgrade grid and sets them out in two rows that grow to the right. A card
 * redraws itself completely from its kind, so a refresh of the grid just passes the call on and
 * keeps the places.
 */
#include "Classes/ui/army/DVIconScrollLayer.h"

#include <algorithm>

#include "Classes/core/army/SoldierConfig.h"
#include "Classes/ui/army/KindPager.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"

namespace {

constexpr Size kView{880, 390};
constexpr float kColumn = 155;

}  // namespace

// Called from init rather than a constructor, because refreshInfo reaches the virtual info() and
// addDetails() of the derived card.
void KindCard::initCard(ArmyKind kind) {
  kind_ = kind;
  refreshInfo();
}

void KindCard::refreshInfo() {
  const std::vector<ArmyKind> unlocked = unlockedKinds(WithMissiles::Yes);
  // Must be known before the drawing below, since info() and addDetails() may read it.
  unlocked_ = std::ranges::count(unlocked, kind_) > 0;
  removeAll();
  setOpacity(255);
  setFrame(cardPicture(!unlocked_));
  dressCard(this, kind_, !unlocked_);
  addCardText(this, info(), 16);
  addDetails();
}

bool KindGrid::initGrid(Callback<Node*> tapped, float firstX) {
  if (!IconGrid::init(kView, std::move(tapped))) return false;
  firstX_ = firstX;
  setDirection(Direction::Horizontal);
  setPosition(40, 0);
  return true;
}

// Even places go in the upper row, odd ones in the lower. With firstX_ 23, the fifth card has
// place 4, column 2 and x 23 + 310 = 333. The eleventh is the first to need more than the view:
// 798 + 155 + 23 = 976 against 880, and the grid starts to bounce.
void KindGrid::addCard(KindCard* card) {
  const int place = std::ssize(items());
  const float x = firstX_ + kColumn * (place / 2);
  card->setAnchor(0, 0);
  card->setPosition(x, place % 2 == 0 ? 205 : 41);
  addItem(card);
  setContentExtent({std::max(kView.width, x + kColumn + firstX_), kView.height});
  setBounces(contentExtent().width > kView.width);
}

void KindGrid::refresh() {
  // The cast holds because cards enter through addCard, which takes nothing but a KindCard.
  for (Node* item : items()) static_cast<KindCard*>(item)->refreshInfo();
}

void KindGrid::refreshWithId(ArmyKind kind) {
  for (Node* item : items())
    if (auto* card = static_cast<KindCard*>(item); card->kind() == kind) card->refreshInfo();
}

// --- For upgrades

bool DVTrainButtonIcon::init(ArmyKind kind) {
  initCard(kind);
  return true;
}

void DVTrainButtonIcon::addDetails() {
  if (getIsUnlocked()) addLevelStar(this, kind().level(), {15, 140});
}

bool DVIconScrollLayer::init(Callback<Node*> tapped) {
  if (!initGrid(std::move(tapped), 23)) return false;
  for (int id = 1; id <= kTroopKinds; ++id) addCard(DVTrainButtonIcon::create(ArmyKind{kTypeTroop, id}));
  for (int id = 1; id <= kMissileKinds; ++id) addCard(DVTrainButtonIcon::create(ArmyKind{kTypeMissile, id}));
  // Dark ids start at 101; with none switched on the loop adds nothing.
  for (int rank = 1; rank <= darkKindsSwitchedOn(); ++rank)
    addCard(DVTrainButtonIcon::create(ArmyKind{kTypeTroop, kDarkIds + rank}));
  return true;
}
