#include "Classes/ui/army/DVIconScrollLayer.h"

#include <algorithm>

#include "Classes/core/army/SoldierConfig.h"
#include "Classes/ui/army/KindPager.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"

namespace {

constexpr Size kView{880, 390};
constexpr float kColumn = 155;
constexpr int kBadgeTag = 1;

}  // namespace

void KindCard::initCard(ArmyKind kind) {
  kind_ = kind;
  const std::vector<ArmyKind> unlocked = unlockedKinds(WithMissiles::Yes);
  unlocked_ = std::ranges::count(unlocked, kind) > 0;
  setFrame(cardPicture(!unlocked_));
  dressCard(this, kind, !unlocked_);
  info_ = addCardText(this, unlocked_ ? "" : kind.lockedText(), 16);
}

bool KindGrid::initGrid(Callback<Node*> tapped, float firstX) {
  if (!IconGrid::init(kView, std::move(tapped))) return false;
  firstX_ = firstX;
  setDirection(Direction::Horizontal);
  setPosition(40, 0);
  return true;
}

void KindGrid::addCard(KindCard* card) {
  const int place = std::ssize(items());
  const float x = firstX_ + kColumn * (place / 2);
  card->setAnchor(0, 0);
  card->setPosition(x, place % 2 == 0 ? 205 : 41);
  addItem(card);
  setContentExtent({std::max(kView.width, x + kColumn + firstX_), kView.height});
  setBounces(contentExtent().width > kView.width);
}

void KindGrid::refreshWithId(ArmyKind kind) {
  for (Node* item : items())
    if (auto* card = static_cast<KindCard*>(item); card->kind() == kind) card->refreshInfo();
}

// --- For upgrades

bool DVTrainButtonIcon::init(ArmyKind kind) {
  initCard(kind);
  if (getIsUnlocked()) addLevelStar(this, 1, {15, 140})->setTag(kBadgeTag);
  refreshInfo();
  return true;
}

void DVTrainButtonIcon::refreshInfo() {
  if (auto* badge = child<DVSoldierLevelStar>(kBadgeTag)) badge->setLevel(kind().level());
  getInfoLabel()->setText(kind().statusText());
}

bool DVIconScrollLayer::init(Callback<Node*> tapped) {
  if (!initGrid(std::move(tapped), 23)) return false;
  for (int id = 1; id <= kTroopKinds; ++id) addCard(DVTrainButtonIcon::create(ArmyKind{kTypeTroop, id}));
  for (int id = 1; id <= kMissileKinds; ++id) addCard(DVTrainButtonIcon::create(ArmyKind{kTypeMissile, id}));
  for (int rank = 1; rank <= darkKindsSwitchedOn(); ++rank)
    addCard(DVTrainButtonIcon::create(ArmyKind{kTypeTroop, kDarkIds + rank}));
  return true;
}
