/*
 * Runs the troop window as a ring of pages, one page alive at a time except during a slide. The
 * idle producers are collected once, at opening, and the arrows step through that list. A slide
 * adds the next page, moves both pages by one screen width, and removes the old one at the end;
 * leavingPage_ is set just for that time and so doubles as the sign that a slide is running.
 */
#include "Classes/ui/army/ArmsUICtrl.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVMissileBase.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/FactoryUICtrl.h"
#include "Classes/ui/army/MissileBaseUICtrl.h"
#include "Classes/ui/common/OpenWindow.h"
#include "engine/nodes/ScrollView.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kBarracksPage = 2013, kMissilePage = 2014;  // tags
constexpr float kSlideSeconds = 0.2f;

// The order here is the order of the pages: both kinds of barracks, then the missile base, which
// may be null. The pointers are weak because the list outlives this call, and a building may go in
// the meantime.
std::vector<WeakPtr<DVBuilding>> idleProducers(const DVBuildingSystem& system) {
  std::vector<DVBuilding*> all = system.getBuildArrayByCategory("barracks", "b1");
  for (DVBuilding* second : system.getBuildArrayByCategory("barracks", "b2")) all.push_back(second);
  all.push_back(system.getBuildingByInfo("missilebase", "m1"));
  std::vector<WeakPtr<DVBuilding>> idle;
  for (DVBuilding* building : all)
    if (building && building->getStatus() == kStateIdle) idle.emplace_back(building);
  return idle;
}

}  // namespace

ArmsUICtrl* ArmsUICtrl::create(DVBuilding* building) { return make<ArmsUICtrl>(building); }
ArmsUICtrl* ArmsUICtrl::shared() { return OpenWindow<ArmsUICtrl>::shared(); }

bool ArmsUICtrl::init(DVBuilding* building) {
  if (!shownBuildingSystem() || !initUICtrl()) return false;
  OpenWindow<ArmsUICtrl>::set(this);
  ScrollView* view = ScrollView::create(kDesignArea);
  view->setScrollEnabled(false);
  add(view, 1);
  container_ = view;

  buildings_ = idleProducers(*shownBuildingSystem());
  for (int i = 0; i < std::ssize(buildings_); ++i)
    if (buildings_[i].get() == building) index_ = i;
  arrowMenu_ =
      arrows_.addTo(this, call(this, &ArmsUICtrl::leftMoveRight), call(this, &ArmsUICtrl::leftMoveLeft));
  setArrowVisile(true);
  return addPage(building);
}

// A null building fails both casts and gives no page. For the first page the exchange leaves
// leavingPage_ null, so getIsScroll() is false after opening.
bool ArmsUICtrl::addPage(DVBuilding* building) {
  QueuePage* page = nullptr;
  if (auto* barracks = dynamic_cast<DVBarrack*>(building)) page = FactoryUICtrl::create(barracks);
  if (auto* base = dynamic_cast<DVMissileBase*>(building)) page = MissileBaseUICtrl::create(base);
  if (!page) return false;
  container_->add(page, 0, building->is(Category::Barracks) ? kBarracksPage : kMissilePage);
  leavingPage_ = std::exchange(currentPage_, page);
  return true;
}

bool ArmsUICtrl::getIsBarrack() const { return currentPage_->tag() == kBarracksPage; }
void ArmsUICtrl::setArrowVisile(bool visible) { arrowMenu_->setVisible(visible && buildings_.size() > 1); }

void ArmsUICtrl::slide(int way) {
  const int count = std::ssize(buildings_);
  // Adding count keeps the remainder from going negative: from 0 with way -1 and three buildings,
  // (0 - 1 + 3) % 3 = 2. The list is never empty here, as the arrows are hidden for fewer than
  // two.
  index_ = (index_ + way + count) % count;
  if (!addPage(buildings_[index_])) return;
  // Off until moveEnd: a second slide would overwrite leavingPage_ before its page was removed.
  arrows_.setEnabled(false);
  leavingPage_->leave(false);
  const Point step{kDesignArea.width * way, 0};
  // With way 1 the new page starts one width to the left and both move right; with -1 it is the
  // reverse.
  currentPage_->setPosition(-step.x, 0);
  currentPage_->run(act::moveBy(kSlideSeconds, step));
  leavingPage_->run(
      act::sequence(act::moveBy(kSlideSeconds, step), act::call(call(this, &ArmsUICtrl::moveEnd))));
}

void ArmsUICtrl::moveEnd() {
  std::exchange(leavingPage_, nullptr)->removeFromParent();
  arrows_.setEnabled(true);
}

void ArmsUICtrl::closeMenu(Node* sender) {
  currentPage_->leave(true);
  DVUIController::closeMenu(sender);
}
