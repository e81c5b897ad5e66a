/*
 * Keeps a row of pages in a DVScrollLayer, one for each unlocked kind, and makes them only when
 * they come near the view. initPager sets up an empty row; pages appear once setContainAtId or a
 * page turn reaches showCurrent. A kind's place in kinds_, counted from 1, gives its page both its
 * position and its tag, so whenever kinds_ changes the existing pages must be placed anew, which
 * followArmy does.
 */
#include "Classes/ui/army/KindPager.h"

#include <algorithm>

#include "Classes/core/Ask.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "engine/scene/Touches.h"

namespace {

constexpr int kPageTags = 5000;
constexpr float kMargin = 20;

}  // namespace

std::vector<ArmyKind> unlockedKinds(WithMissiles missiles) {
  const SoldierConfig* army = shownSoldierConfig();
  std::vector<ArmyKind> kinds;
  const auto add = [&](kSoldierType type, int before, int count) {
    // The count is capped at kTroopKinds, and a kind with neither a troop nor a missile model gets
    // no page.
    for (int rank = 1; rank <= std::min(count, kTroopKinds); ++rank)
      if (const ArmyKind kind{type, before + rank}; kind.troop() || kind.missile()) kinds.push_back(kind);
  };
  add(kTypeTroop, 0, ask(army, &SoldierConfig::getUnlockSoldiersCount));
  if (missiles == WithMissiles::Yes) add(kTypeMissile, 0, ask(army, &SoldierConfig::getUnlockMissileCount));
  add(kTypeTroop, kDarkIds, ask(army, &SoldierConfig::getUnlockDarkSoldiersCount));
  return kinds;
}

void KindPager::initPager(WithMissiles missiles, float viewWidth, int tag, float restSeconds) {
  missiles_ = missiles;
  kinds_ = unlockedKinds(missiles);
  restSeconds_ = restSeconds;
  pages_ =
      DVScrollLayer::create(kDesignArea.width, std::ssize(kinds_), Size{viewWidth, 590}, Point{kMargin, 0});
  pages_->setTarget(this, this);
  add(pages_, 1, tag);
  arrows_.addTo(this, call(pages_.get(), &DVScrollLayer::moveToLeft),
                call(pages_.get(), &DVScrollLayer::moveToRight));
}

// The pages stay: one of them may be waiting for an answer.
void KindPager::followArmy() {
  // The current kind and the existing pages are looked up before kinds_ is exchanged, because both
  // lookups go by the old numbers. With three troops and then missiles, unlocking a fourth troop
  // moves the first missile from page 4 to page 5.
  const ArmyKind current = currentKind();
  std::vector<std::pair<ArmyKind, Node*>> pages;
  for (const ArmyKind kind : kinds_)
    if (Node* page = pageOf(kind)) pages.emplace_back(kind, page);
  if (const std::vector<ArmyKind> before = std::exchange(kinds_, unlockedKinds(missiles_));
      before != kinds_) {
    pages_->setCount(std::ssize(kinds_));
    // The pages are held by pointer here, so it does no harm that two may share a tag while the
    // numbers shift.
    for (const auto& [kind, page] : pages) place(page, numberOf(kind));
    // Brings the kind that was in view back into view under its new number.
    if (!pages.empty()) setContainAtId(current);
  }
  for (const auto& [kind, page] : pages) refreshPage(kind);
}

void KindPager::place(Node* page, int number) {
  // The margin given to the layer is taken off again: page 1 stands at -20, the next a full design
  // width further on.
  page->setPosition(kDesignArea.width * (number - 1) - kMargin, 0);
  page->setTag(kPageTags + number);
}

int KindPager::numberOf(ArmyKind kind) const {
  const auto found = std::ranges::find(kinds_, kind);
  return found == kinds_.end() ? 0 : found - kinds_.begin() + 1;
}

// A kind that is not in the list has number 0, a tag that no listed kind's page carries, so the
// lookup finds nothing.
Node* KindPager::pageOf(ArmyKind kind) const { return pages_->child(kPageTags + numberOf(kind)); }
ArmyKind KindPager::currentKind() const {
  return kinds_.empty() ? ArmyKind{} : kinds_[pages_->getCurrentPage() - 1];
}

void KindPager::setContainAtId(ArmyKind kind) {
  pages_->setCurContain(numberOf(kind));
  showCurrent(false);
}

void KindPager::pageChanged(Node* sender) {
  showCurrent(true);
  Touches::shared().noteChange();
  setResting(true);
  // A second turn during the rest starts the wait afresh; without this the first turn's timer
  // would end it early.
  unschedule(call(this, &KindPager::resetArrowItem));
  scheduleOnce(call(this, &KindPager::resetArrowItem), restSeconds_);
}

void KindPager::showCurrent(bool turned) {
  const int current = pages_->getCurrentPage(), last = pages_->getCount();
  // Makes the current page and its neighbours ahead of a drag: on page 1 of 5 these are pages 1
  // and 2. Pages already made are kept, and one for which makePage gave null is tried again the
  // next time.
  for (int number = std::max(1, current - 1); number <= std::min(last, current + 1); ++number) {
    Node* page = pages_->child(kPageTags + number) ? nullptr : makePage(kinds_[number - 1]);
    if (!page) continue;
    pages_->add(page, 0);
    place(page, number);
  }
  arrows_.left->setVisible(current > 1);
  arrows_.right->setVisible(current < last);
  pageShown(turned);
}

void KindPager::setResting(bool resting) { arrows_.setEnabled(!resting); }
