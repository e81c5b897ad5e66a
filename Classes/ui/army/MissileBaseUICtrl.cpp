/*
 * Runs the missile base's page on top of QueuePage: buttons to order missiles, and a row of places
 * for those in stock. Each missile counts as one, and stock and queue together are held against
 * the base's level. init puts an empty picture in each place and fills the row from the account's
 * stock; addMissileWithName then adds to it kind by kind.
 */
#include "Classes/ui/army/MissileBaseUICtrl.h"

#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/kinds/DVMissileBase.h"
#include "Classes/core/Ask.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/MissileModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/DVSoldierButton.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/UnitKeys.h"

namespace {

constexpr int kStockTags = 1000, kEmptyTags = 2000;  // and the number of the place, from 1

Point stockPlace(int number) { return {100.0f * number + 37, 127}; }
int inStock() { return ask(ownAccount(), &NetAccount::getMissileNumber); }

// One filled place of the row: the card of a kind with its level and count. The name is what
// addMissileWithName compares to find the place a kind already has.
class DVMissileIcon : public Node {
 public:
  CREATE(DVMissileIcon)
  using Node::init;
  bool init(ArmyKind kind) {
    name_ = kind.name();
    Sprite* card = addUnitCard(this, name_, {0, 0});
    DVSoldierLevelStar* badge = addLevelStar(card, 1, {card->width() + 5, -2});
    badge->setAnchor(1, 0);
    // The kind is captured by value, because the badge may ask for the level long after init has
    // returned.
    badge->follow([kind] { return kind.level(); });
    label_ = addLabel(card, "", {card->width() / 2, card->height() - 3},
                      {.size = 19, .anchor = {0.5f, 1}, .z = 3});
    return true;
  }
  const std::string& getName() const { return name_; }
  int getCount() const { return count_; }
  void setCount(int count) {
    count_ = count;
    label_->setText("x" + amountText(count));
  }

 private:
  std::string name_;
  int count_ = 0;
  WeakPtr<Label> label_;
};

}  // namespace

MissileBaseUICtrl* MissileBaseUICtrl::shared() { return OpenWindow<MissileBaseUICtrl>::shared(); }

bool MissileBaseUICtrl::init(DVMissileBase* base) {
  if (!initPage(base, "missilebase_is_free")) return false;
  OpenWindow<MissileBaseUICtrl>::set(this);
  hint_ = addLabel(this, tr("clickMissile"), {480, 45}, {.size = 20, .fit = 820});
  warning_ = addLabel(this, tr("missile_full"), {480, 45}, {.size = 20, .fit = 820});
  stockLine_ = addLabel(this, "", {64, 191}, {.color = kPaleBlue, .anchor = {0, 0}, .fit = 820});
  for (int id = 1; id <= kMissileKinds; ++id) {
    const ArmyKind kind{kTypeMissile, id};
    DVSoldierButton* button = addOrderButton(kind);
    // A kind beyond the base's highest level keeps its button, switched off, so the row of buttons
    // has no gap.
    if (id > getBuildingMaxLevel("missilebase", "m1")) button->switchOff();
    // The empty picture comes before the missiles of the same round: at most id kinds are in stock
    // by then, so the place each one takes already has its picture to remove.
    addIcon(this, "commadsoldier_empty.png", stockPlace(id), {.tag = kEmptyTags + id});
    if (const int count = ask(kind.missile(), &MissileModel::getC); count > 0)
      addMissileWithName(kind.name(), count);
  }
  base->synWithUI();
  return true;
}

// Takes the first place that is free or already holds this kind. Places fill from the left in
// order of arrival and not by id: with only kinds 2 and 4 in stock, they stand in places 1 and 2.
// There are as many places as kinds, so distinct kinds do not run out of them.
void MissileBaseUICtrl::addMissileWithName(const std::string& kind, int count) {
  for (int place = 1; place <= kMissileKinds; ++place) {
    auto* icon = child<DVMissileIcon>(kStockTags + place);
    if (!icon) {
      remove(kEmptyTags + place);
      icon = DVMissileIcon::create(ArmyKind::named(kind));
      icon->setPosition(stockPlace(place));
      add(icon, 1, kStockTags + place);
    } else if (icon->getName() != kind) {
      continue;
    }
    // A new icon starts at 0, so one sum serves both cases: 3 more of a kind shown as x2 give x5.
    return icon->setCount(addClamped(icon->getCount(), count));
  }
}

int MissileBaseUICtrl::missileCount() const { return addClamped(inStock(), getQueuedPopulation()); }

void MissileBaseUICtrl::refreshPopulation() {
  // With room for 5 and 3 in stock, a queue of 3 is too long for the 2 free places, and the
  // warning takes the hint's spot.
  const bool overfull = getQueuedPopulation() > freeRoom();
  showTitle(missileCount(), line()->getLevel());
  stockLine_->setText(tr("completed_misssile", inStock(), line()->getLevel()));
  warning_->setVisible(overfull);
  hint_->setVisible(!overfull);
}

const char* MissileBaseUICtrl::whyNotOrder(ArmyKind kind) const {
  // Unlike the barracks, the base counts its finished stock here too: at level 4, 2 in stock and 1
  // queued leave room for one more, and then orders are refused, whatever the kind.
  return missileCount() >= line()->getLevel() ? "missile_popilation_full" : nullptr;
}

int MissileBaseUICtrl::freeRoom() const {
  // Goes below 0 when the stock exceeds the maximum; the queue is not taken off, so callers
  // compare it themselves.
  return addClamped(ask(ownAccount(), &NetAccount::getMaxMissileNumber), -int64_t{inStock()});
}

void MissileBaseUICtrl::reportFinished(int seconds) const {
  NetAPI::shareInstance()->completeMissileBaseWithInfo(line()->getBid(), seconds);
}
