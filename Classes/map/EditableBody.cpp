/*
 * Turns fingers on a base into taps, which collect, light a building or put the light out, and
 * into drags, which go to the endDrag hook. touchBegan gathers the fingers and chooses
 * `selected_`; liftFinger decides what the gesture was once the last finger has left. The lit
 * building is kept in DvGM and shared with the action bar, and setEditMode ties it to scrolling
 * and the map's border.
 */
#include "Classes/map/EditableBody.h"

#include "Classes/STL/Widgets.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/DvGM.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/GuideArrow.h"

namespace {

// The building's cell is where a drag starts, and where it comes back to when it ends on another building.
void pickUp(DVBuilding* building) {
  const Point cell = Pathing::fromISOForBuilding(building->position());
  building->setOldUnitPosition(cell);
  building->setStartUnitPosition(cell);
  building->setIsBlockRemoved(false);
  building->runClickAction();
}

}  // namespace

void EditableBody::setSelectedBuilding(DVBuilding* building) { selected_ = building; }

// Finds the building in front; but one that lies on others because it collides can always be taken up again.
DVBuilding* EditableBody::isTouchBuilding(const Touch* touch) const {
  if (!buildingSystem_) return nullptr;
  DVBuilding* front = nullptr;
  for (DVBuilding* building : buildingSystem_->getAllBuildings()) {
    if (!building->isTouchBuilding(touch)) continue;
    if (building->getIsCollision()) return building;
    // Of two at the same height the earlier in the list stays in front, and one at z 0 or below is
    // not found this way.
    if (building->z() > (front ? front->z() : 0)) front = building;
  }
  return front;
}

void EditableBody::setBuildingsShowArea(bool show, bool unused) {
  if (!buildingSystem_) return;
  for (DVBuilding* building : buildingSystem_->getAllBuildings()) building->setDrawArea(show);
}

// While a new building waits to be placed, switching off does nothing at all, not even to
// scrolling. Switching off with no building lit still frees the scrolling and hides the border.
void EditableBody::setEditMode(bool on) {
  DvGM* game = DvGM::shared();
  if (on) {
    editMode_ = true;
    if (!newBuilding_ && selected_) {
      game->setLightBuilding(selected_);
      BuildingOpUICtrl::openBuildOperateMenuWithBuilding(selected_, 0);
    }
  } else if (newBuilding_) {
    return;
  } else if (game->getLightBuilding()) {
    game->setLightBuilding(nullptr);
    editMode_ = false;
    setBuildingsShowArea(false);
    if (workers_) workers_->sendWorkersToJobs();
    selected_ = nullptr;
  }
  mapLayer_->setIsEnableScroll(!on);
  mapLayer_->setIsDrawBorder(on);
}

// --- Fingers

bool EditableBody::touchBegan(Touch* touch) {
  noteScreenAction();
  // Noted before the tutorial has its say, so that liftFinger knows this finger and can reset the
  // gesture even when the touch is refused.
  touches_.emplace_back(touch);
  if (touches_.size() > 1) pinched_ = true;
  if (!tutorialAllowsTouch()) return false;
  // A new building is taken up wherever the finger comes down.
  selected_ = newBuilding_ ? newBuilding_.get() : isTouchBuilding(touch);
  grab(touch);
  return true;
}

void EditableBody::grab(const Touch* touch) {
  if (!selected_ || !DvGM::shared()->getCurNewTask()) mapLayer_->setIsEnableScroll(true);
}

void EditableBody::liftFinger(Touch* touch, bool mayTap) {
  if (std::erase(touches_, touch) == 0) return;  // the finger came down on another base
  if (!touches_.empty()) {
    // One of several fingers has left: a lit building is put down now, while the gesture's flags
    // wait for the last finger.
    if (newBuilding_ || !DvGM::shared()->getLightBuilding()) return;
    return setEditMode(false);
  }
  if (std::exchange(namesShown_, false)) showAllBuildingNames(false);
  if (tutorialAllowsTouch()) {
    const bool tap = mayTap && !touchMoved_ && !pinched_;
    // The strong pointer keeps the building alive while the tap or the drag's end is handled.
    if (const RefPtr<DVBuilding> building = selected_.get())
      tap ? tapBuilding(building) : endDrag();
    else if (tap)
      tapGround();
  }
  touchMoved_ = pinched_ = false;
}

void EditableBody::tapGround() {
  setEditMode(false);
  BuildingOpUICtrl::closeBuildOperateMenu();
}

// Collecting comes first and uses up the tap if it succeeds. Otherwise the tap lights the
// building, puts out its light if it was lit, or moves the light over from another one without
// leaving edit mode.
void EditableBody::tapBuilding(DVBuilding* building) {
  if (collect(building) || newBuilding_) return;
  removeGuideArrows(building);

  DvGM* game = DvGM::shared();
  DVBuilding* lit = game->getLightBuilding();
  if (!lit) {
    // Must be set before setEditMode, which lights whatever is selected.
    selected_ = building;
    setEditMode(true);
    pickUp(building);
  } else if (lit == building) {
    if (!building->is(Category::Obstacle)) playPlacingSound();
    setEditMode(false);
  } else {
    game->setLightBuilding(building);
    BuildingOpUICtrl::openBuildOperateMenuWithBuilding(building, 0);
    pickUp(building);
  }
}

bool EditableBody::collect(DVBuilding* building) {
  auto* producer = dynamic_cast<DVProducer*>(building);
  if (!producer) return false;
  // The arrow goes even if there turns out to be nothing to collect.
  stopPointingAt(producer);
  if (producer->getStatus() != kStateIdle || !producer->isCollectable()) return false;
  return buildingSystem_->collectProduce(producer);
}

// Of the kinds that the HUD points at when something is lacking, a tap on any one will do.
void EditableBody::removeGuideArrows(const DVBuilding* tapped) {
  if (!tapped->is(Category::Barracks) && !tapped->is(Category::Storage)) return;
  for (DVBuilding* building : buildingSystem_->getBuildArrayByCategory(tapped->getCategory()))
    stopPointingAt(building);
}
