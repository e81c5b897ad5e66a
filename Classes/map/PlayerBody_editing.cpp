// Dragging in the own base: the lit building, the one being placed, or a row of walls.
#include <algorithm>

#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "engine/scene/Action.h"
#include "engine/system/Settings.h"

namespace {

constexpr float kZoneSeconds = 4;  // after a move: how long the zones of the buildings are shown
constexpr int kZoneAction = 4146;

}  // namespace

void PlayerBody::setNewbuilding(DVBuilding* building) { newBuilding_ = building; }
void PlayerBody::setBatchWall(std::vector<RefPtr<DVBuilding>> walls) { batchWall_ = std::move(walls); }

// The buildings that follow the finger; none when it moves the map.
std::vector<DVBuilding*> PlayerBody::heldBuildings() const {
  if (!selected_ || !touchOnSelected_ || pinched_) return {};
  if (rowSelected() && std::count(batchWall_.begin(), batchWall_.end(), selected_.get()))
    return {batchWall_.begin(), batchWall_.end()};
  if (selected_.get() == DvGM::shared()->getLightBuilding()) return {selected_.get()};
  return {};
}

void PlayerBody::grab(const Touch* touch) {
  touchStart_ = touch->location;
  touchOnSelected_ = !newBuilding_ || newBuilding_->isTouchBuilding(touch);
  const std::vector<DVBuilding*> held = heldBuildings();
  // A drag starts from the middle of the building's cell: one of an even size stands on a corner, where any
  // tremble would move it.
  for (DVBuilding* building : held) building->setTmpPosition(Pathing::toISO(building->getUnitPosition()));
  mapLayer_->getZoomController()->setIsMoveBuilding(!held.empty());
  if (!touchOnSelected_)
    mapLayer_->setIsEnableScroll(true);
  else if (held.empty())
    EditableBody::grab(touch);
}

void PlayerBody::touchMoved(Touch* touch) {
  if (DvGM::shared()->getCurNewTask()) return;
  if (!touchMoved_ && touchStart_.distance(touch->location) < kDragDistance) return;
  const bool first = !std::exchange(touchMoved_, true);
  if (first && Settings::shared().getBool(setting::kBuildingNames)) {
    showAllBuildingNames(true);
    namesShown_ = true;
  }
  const std::vector<DVBuilding*> held = heldBuildings();
  mapLayer_->setIsEnableScroll(held.empty());
  if (held.empty()) return;
  if (first && !rowSelected()) setBuildingsShowArea(true);
  const Point step =
      (touch->location - std::exchange(touchStart_, touch->location)) * (1 / mapLayer_->scale());
  for (DVBuilding* building : held)
    if (!building->is(Category::Obstacle)) building->moving(building->getTmpPosition() + step);
}

// The server hears of a row at once, and of a single building when its light goes out.
void PlayerBody::endDrag() {
  if (rowSelected()) return putRowDown();
  setBuildingsShowArea(false);
  DvGM* game = DvGM::shared();
  DVBuilding* lit = game->getLightBuilding();
  if (!lit || !editMode_) return;
  game->setLightBuilding(lit);  // shows its footprint and its arrows again
  if (lit->getIsCollision() || newBuilding_) return;
  lit->addBlock();
  if (lit == selected_ && touchMoved_) playPlacingSound();
  GameBackground* background = game->getGameBg();
  if (!background) return;
  game->setisDrowLineMyHome(true);
  background->stopAction(kZoneAction);
  background->run(
      act::sequence(act::delay(kZoneSeconds), act::call([] { drawHome(); }))->tagged(kZoneAction));
}

// Everything that was lifted comes down here: where it is, and the server hears of it, or, where there is no
// room, back where it came from.
void PlayerBody::putDown(DVBuilding* lit) {
  const bool stands = buildingSystem_ && buildingSystem_->getBuildingByBid(lit->getBid()) == lit;
  if (!stands) return;  // it is only offered, or has just been removed
  if (!rowSelected()) return lit->resetPosition();
  if (rowCollides())
    for (DVBuilding* wall : batchWall_) wall->resetPosition2();
  fixRow();
  unselectAllWalls();
}

// --- A row of walls

bool PlayerBody::rowSelected() const { return DvGM::shared()->getBatchMove() && !batchWall_.empty(); }

bool PlayerBody::rowCollides() const {
  return std::ranges::any_of(batchWall_, [](const DVBuilding* wall) { return wall->getIsCollision(); });
}

void PlayerBody::fixRow() {
  Json::Value moves(Json::arrayValue);
  for (DVBuilding* wall : batchWall_) {
    wall->addBlock();
    wall->setStartUnitPosition(wall->getUnitPosition());
    Json::Value& move = moves.append(Json::arrayValue);
    move.append(wall->getBid());
    move.append(double{wall->position().x});
    move.append(double{wall->position().y});
  }
  NetAPI::shareInstance()->moveDefenseBatch(moves);
}

void PlayerBody::putRowDown() {
  if (rowSelected() && !rowCollides()) fixRow();
}

void PlayerBody::unselectAllWalls() {
  if (batchWall_.empty()) return;
  for (DVBuilding* wall : std::exchange(batchWall_, {})) wall->setDrawArea(false);
  DvGM::shared()->setBatchMove(false);
}
