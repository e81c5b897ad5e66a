// A building on the map: its footprint, dragging, rows, and the name over it.
#include "Classes/STL/Widgets.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/MapDepth.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"

namespace {

constexpr int kNamePlateZ = 99998;
constexpr float kNamePlateWidth = 140;

// How far the name stands above the progress point, to leave room for a bar.
float nameLift(const DVBuilding* building) {
  if (building->getStatus() != kStateIdle) return 52;
  const auto* hall = dynamic_cast<const DVHeroHall*>(building);
  const HeroModel* hero = hall ? hall->ownHero() : nullptr;
  return hero && (hero->getUpgradeSt() > 0 || hero->getRepairTime() > 0) ? 50 : 0;
}

}  // namespace

// --- The footprint

// A ruin is open ground in another's base, though nobody may land beside it. In the own base it is about to
// be repaired, and keeps its place.
void DVBuilding::addBlock() {
  IsBlockRemoved_ = false;
  setOldUnitPosition(getUnitPosition());
  setZ(standingZ(position()));
  const bool marked = Pathing::addBlock(toRect(), bid_, getCategory(), ownBaseIsShown(), getCategory());
  if (marked && life_ < 1 && !BelongPlayer_) removeBlock();
}

void DVBuilding::removeBlock() { Pathing::removeBlock(bid_, toRect(), ownBaseIsShown(), getCategory()); }
void DVBuilding::removeOldBlock() {
  Pathing::removeBlock(bid_, toOldRect(), ownBaseIsShown(), getCategory());
}

// --- Dragging

void DVBuilding::moving(Point point) {
  if (bid_ != -1 && !IsBlockRemoved_ && Pathing::fromISOForBuilding(point) != getUnitPosition()) lift();
  DVBuildingModel::moving(point);
}

// A row of walls leaves the grid as one, or its pieces would collide with each other.
void DVBuilding::lift() {
  const auto liftOne = [](DVBuilding* building) {
    if (building && !std::exchange(building->IsBlockRemoved_, true)) building->removeOldBlock();
  };
  if (PlayerBody* body = DvGM::shared()->getPlayer(); body && DvGM::shared()->getBatchMove())
    for (DVBuilding* wall : body->getBatchWall()) liftOne(wall);
  liftOne(this);
}

void DVBuilding::resetPosition() {
  showCollision(false);
  if (IsCollision_) return returnToStart();
  if (IsBlockRemoved_) addBlock();
  if (getUnitPosition() != StartUnitPosition_)
    NetAPI::shareInstance()->moveBuildWithCatogory(
        getCategory(), getName(), bid_, static_cast<int>(position().x), static_cast<int>(position().y));
  StartUnitPosition_ = Pathing::fromISOForBuilding(position());
}

void DVBuilding::resetPosition2() {
  if (DVBuilding* placed = parent() ? parent()->child<DVBuilding>(kTagNewBuilding) : nullptr)
    return placed->checkCollision();
  showCollision(false);
  returnToStart();
}

void DVBuilding::returnToStart() {
  settleAt(StartUnitPosition_);
  addBlock();
  IsCollision_ = false;
  playPlacingSound();
}

bool DVBuilding::isTouchBuilding(const Touch* touch) const { return lookContains(toLocal(touch)); }

// --- Rows

tBuildDirection DVBuilding::getBuildDirectionWithNewBuilding(Point cell) const {
  if (const DVBuilding* last = DvGM::shared()->getlastBuilding())
    for (tBuildDirection direction : {kBuildRight, kBuildLeft, kBuildDown, kBuildUp})
      if (cell == last->getUnitPosition() + stepTowards(direction)) return direction;
  return kBuildAnywhere;
}

Point DVBuilding::findNextBuildPosition() const {
  const tBuildDirection direction = DvGM::shared()->getCurBuildDirection();
  if (direction == kBuildAnywhere) return findFirstBuildPosition();
  const Point step = stepTowards(direction);
  return step == Point() ? Point() : getUnitPosition() + step;
}

// --- The name

// Plate and label are made when they are first wanted: most bases are never dragged with the names on.
void DVBuilding::showBuildingName() {
  if (category().has(BuildingCategory::kNameless)) return;
  if (!nameLabel_) {
    namePlate_ = addIcon(this, "UI/building_tips_Bg.png", {}, {.z = kNamePlateZ});
    nameLabel_ = addLabel(this, "", {}, {.size = 20, .z = kNamePlateZ + 1});
    showBuildingNameTips(false);
  }
  nameLabel_->setText(tr(kindKey()));
  if (namePlate_) namePlate_->setScaleX(std::max(1.0f, nameLabel_->width() / kNamePlateWidth));
}

void DVBuilding::showBuildingNameTips(bool shown) {
  if (shown && !nameLabel_) showBuildingName();
  if (!nameLabel_) return;
  const Point place = ProgressPoint_ + Point{0, nameLift(this)};
  nameLabel_->setVisible(shown);
  nameLabel_->setPosition(place - Point{5, 0});
  if (!namePlate_) return;
  namePlate_->setVisible(shown);
  namePlate_->setPosition(place);
}
