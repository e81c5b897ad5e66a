/*
 * Shows one kind's portrait, level, bars and facts, and for a troop also its grade and equipment.
 * init builds the fixed parts once and then calls refreshInfo, which writes in all that depends on
 * the level and can be called again after a change. The numbers and texts come from KindStats;
 * stats() chooses between troop and missile, and bars_ holds one widget for each entry it returns,
 * in the same order.
 */
#include "Classes/ui/army/KindSheet.h"

#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/DVEquipIcon.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/Grades.h"

namespace {

constexpr int kFactsTag = 711, kGradeTag = 712, kFirstSlotTag = 2010;
constexpr float kBarStep = 54;

// Where the portrait's lower-left corner stands: the largest machines reach further down.
Point portraitPlace(ArmyKind kind, StatView view) {
  const bool inPopup = view == StatView::Info;
  const float x = !inPopup ? 90 : kind.isMissile() ? 77 : 107;
  // A lower y puts the picture further down: ids 104 and 105 start at 286 and 106 at 277, the
  // others at 309.
  return {x, kind.id == 104 || kind.id == 105 ? 286.0f : kind.id == 106 ? 277.0f : 309.0f};
}

}  // namespace

bool KindSheet::init(ArmyKind kind, StatView view) {
  // Kind and view are stored first, since stats() and refreshInfo read them further down.
  kind_ = kind;
  view_ = view;
  const SoldierModel* troop = kind.troop();
  if (!troop && !kind.missile()) return false;

  addIcon(this, "UI/traingcenter/train_soldier_bg.png", {5, 292}, {.anchor = {0, 0}, .z = 0});
  addIcon(this, kind.picture('l'), portraitPlace(kind, view), {.anchor = {0, 0}});
  title_ = addLabel(this, "", {255, 560}, {.size = 20, .color = kPaleBlue, .fit = 300, .z = 2});
  badge_ = addLevelStar(this, 1, {view == StatView::Info ? 100.0f : 65.0f, 520});
  // The field reaches up behind the bars too: the aptitudes' colours need a dark ground.
  addFrame(this, Style::Field, {442, troop ? 366.0f : 330.0f}, {486, 204}, {.anchor = {0, 0}});
  // Cells are made for troops only, 105 apart from x = 95. Their tags follow the slot number, and
  // showEquipment finds them by it.
  for (int slot = 0; troop && slot < std::ssize(outfit::kSlots); ++slot) {
    DVEquipIcon* cell = DVEquipIcon::create(outfit::kSlots[slot], troop->getType());
    cell->setPosition(95 + 105.0f * slot, 250);
    add(cell, 2, kFirstSlotTag + slot);
  }
  // The bars are stacked downwards: a troop's four stand at 515, 461, 407 and 353, and a missile's
  // begin at 475. They start at 0 and without a title, which refreshInfo fills in below.
  for (float y = troop ? 515 : 475; const StatBar& stat : stats()) {
    PXProgressTimer* bar = PXProgressTimer::createWithType(stat.type, 0, 0);
    bar->setAnchor(0, 0);
    bar->setPosition(535, std::exchange(y, y - kBarStep));
    add(bar, 2);
    bars_.emplace_back(bar);
  }
  refreshInfo();
  return true;
}

std::vector<StatBar> KindSheet::stats() const {
  if (const SoldierModel* troop = kind_.troop()) return troopBars(*troop, view_);
  if (const MissileModel* missile = kind_.missile()) return missileBars(kind_.id, *missile, view_);
  return {};
}

void KindSheet::refreshInfo() {
  title_->setText(kind_.title() + " (Level " + std::to_string(kind_.level()) + ")");
  badge_->setLevel(kind_.level());
  showBars();
  showFacts();
  const SoldierModel* troop = kind_.troop();
  if (!troop) return;
  // The old grade is replaced by its tag, so repeated refreshes do not pile up icons. If there is
  // no icon for this kind, the one already shown stays.
  if (Sprite* grade = shownSoldierConfig()->soldierGradeIconWithName(kind_.name())) {
    grade->setPosition(420, 520);
    replaceChild(this, kGradeTag, grade, 2);
  }
  showEquipment(*troop);
}

// --- Bars

void KindSheet::showBars() {
  // Bars and stats are matched by index alone. This holds because the number and order of the
  // stats depend on the kind, not on its level; a stat that came and went with the level would run
  // past bars_ or land on the wrong bar.
  for (size_t i = 0; const StatBar& stat : stats()) {
    PXProgressTimer* bar = bars_[i++];
    bar->setPercentage1(stat.now);
    bar->getTitleLabel()->setText(stat.title);
    bar->getTitleLabel()->setColor(stat.color);
  }
  // Only the training centre's view shows the second part, the next level's value.
  if (view_ == StatView::Upgrade) setPercentpage2();
}

void KindSheet::showUpgradePercentpageAfterDelay() {
  // The second part drops to 0 at once, and a second later setPercentpage2 sets it again, so that
  // its growth can be seen.
  for (PXProgressTimer* bar : bars_) bar->setPrecentage2WithoutAnimation(0);
  scheduleOnce(call(this, &KindSheet::setPercentpage2), 1);
}

void KindSheet::setPercentpage2() {
  for (size_t i = 0; const StatBar& stat : stats()) bars_[i++]->setPercentage2(stat.next);
}

// --- Facts and equipment

void KindSheet::showFacts() {
  const SoldierModel* troop = kind_.troop();
  const MissileModel* missile = kind_.missile();
  if (!troop && !missile) return;
  const auto facts = troop ? troopFacts(*troop) : missileFacts(kind_.id, *missile, view_);
  const bool fromRight = readsFromRight();
  PXTextInfoNode* block = fromRight ? PXTextInfoNode::textInfo2ColWithArrayRight(facts)
                                    : PXTextInfoNode::textInfo2ColWithArray(facts);
  // The x is the block's right edge, 894, where the language reads from the right, and otherwise
  // its left edge, 520.
  block->setPosition(fromRight ? 894 : 520, troop ? 213 : 238);
  replaceChild(this, kFactsTag, block, 7);
  if (!troop || !block->getFirstLabel()) return;
  // The first fact of a troop is its speed, so this pair takes the colour of the speed aptitude.
  // Reordering troopFacts would colour another fact.
  block->getFirstTitle()->setColor(gradeColor(troop->getSP()));
  block->getFirstLabel()->setColor(gradeColor(troop->getSP()));
}

void KindSheet::showEquipment(const SoldierModel& troop) {
  // In the popup an empty slot is passed over and its cell stays as it was made; in the training
  // centre each cell is told of its piece, or that there is none.
  for (int slot = 0; slot < std::ssize(outfit::kSlots); ++slot)
    if (const EquipmentModel* piece = outfit::worn(troop, slot); piece || view_ == StatView::Upgrade)
      child<DVEquipIcon>(kFirstSlotTag + slot)->show(piece);
}
