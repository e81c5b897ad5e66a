/*
 * Moves the villagers and heroes that walk about in a base. A walk is a cycle: a search picks a
 * building, the path leads there, and on arrival a villager looks around before the next search,
 * while a hero goes on at once around his hall. The counter BuildingNum_ decides where the next
 * walk leads. Two states break the cycle: with End_ set the walker hurries and vanishes on
 * arrival, and with attack_ set a hero stops at his target.
 */
#include "Classes/map/DVFarmer.h"

#include <cmath>
#include <numbers>

#include "Classes/STL/Widgets.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/HeroFlyer.h"
#include "Classes/map/MapLayer.h"
#include "engine/base/Random.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr int kWalkHome = 4;      // every fourth walk leads to the headquarters
constexpr int kCirclePlaces = 9;  // 40 degrees apart
constexpr float kHurry = 3;       // times as fast
constexpr float kFrame = 0.08f, kVisit = 1.04f, kNextTry = 0.1f;  // seconds
constexpr float kLookAnchor = 0.22f, kLookDrop = 10;  // where the frames of looking around have their feet

}  // namespace

// Any name but "h2" gets the list of the other hero, so ask only with a hero's name.
std::vector<RefPtr<DVFarmer>>& DVFarmer::heroWalkers(const std::string& name) {
  return name == "h2" ? DvGM::shared()->getH2farmers() : DvGM::shared()->getHfarmers();
}

bool DVFarmer::init(const std::string& name, bool belongsToPlayer) {
  const bool hero = unitKind(name).isHero();
  Pictures::shared().loadAtlas((hero ? "UI/soldierres/soldier_" : "UI/soldierres/farmer_") + name + ".plist");
  const DVBuildingSystem* buildings = shownBuildingSystem();
  if (!buildings || !initWithName(name)) return false;
  setName(name);
  setisfly(name == "f2");
  sprite_->setScale(kind().figure.scale);  // a hero looks as he will when he fights
  standUp();
  // The headquarters have to be found before the home is chosen below, as a villager lives there.
  // The first basement counts.
  for (DVBuilding* building : buildings->getAllBuildings()) {
    if (building->category().isReal()) visits_.emplace_back(building);
    if (!headquarters_ && building->is(Category::Basement)) headquarters_ = building;
  }
  if (DVBuilding* home = hero ? buildings->getBuildingByInfo("herohall", name) : headquarters_.get())
    moveIn(home);
  return true;
}

// A hero starts at his hall and keeps it as his target for good, and the hall learns of him. A
// villager has his home at the door but starts at a random place.
void DVFarmer::moveIn(DVBuilding* home) {
  if (auto* hall = dynamic_cast<DVHeroHall*>(home)) {
    target_ = hall;
    hall->setnode(this);
    setHomePoint(hall->position());
    setPosition(hall->position());
    runflyanimation();
    if (Name_ == "h2") sprite_->setPosition(sprite_->position() + Point{0, 10});
  } else {
    setHomePoint(doorOf(home));
    setPosition(Pathing::getRandPoint(1));
  }
}

void DVFarmer::setBuildTarget(DVBuilding* building) { target_ = building; }

// --- Where to

void DVFarmer::beginToMove() {
  halt();
  searchBuildingTarget();
}

void DVFarmer::backHome() {
  setEnd(true);
  // The next search raises the counter from 3 to 4, which sends a villager to the headquarters
  // whatever building was drawn.
  setBuildingNum(kWalkHome - 1);
  beginToMove();
}

void DVFarmer::stopMoveTimer() {
  finishMove();
  setisMoving(false);
}

void DVFarmer::searchBuildingTarget() {
  if (isHero()) {
    halt();
    showDust(true);
    return setTarget(target_);
  }
  standUp();
  // Entries that have become null have to go before the draw: setTarget returns at once on null,
  // and no further walk would follow.
  std::erase(visits_, nullptr);
  if (!visits_.empty()) setTarget(visits_[Random::between(0, static_cast<int>(visits_.size()) - 1)]);
}

// A walker stops in front of a building; one that flies comes down on the roof.
Point DVFarmer::doorOf(const DVBuilding* building) const {
  // A building 3 cells wide is approached 3 / 2 + 1 = 2 cells from its centre, one 4 wide 3 cells.
  // The offset is taken on the grid and then turned back into pixels.
  if (getisfly()) return building->position();
  const auto before = static_cast<float>((building->getBulkCol() / 2 + 1) * Pathing::kCellUnits);
  return Pathing::toISOPixel(Pathing::fromISOPixel(building->position()) - Point{0, before});
}

void DVFarmer::setTarget(DVBuilding* building) {
  if (!building) return;
  ++BuildingNum_;
  target_ = building;
  if (isHero()) return circle();
  // The counter has just been raised, so three walks go to random buildings and the fourth goes
  // home.
  if (BuildingNum_ == kWalkHome && headquarters_) target_ = headquarters_;
  searchTarget(doorOf(target_));
}

// Place 1 lies at 40 degrees and place 9 at 360. The angle is worked out before the counter is set
// back, so the ninth place is still visited.
void DVFarmer::circle() {
  const float angle = static_cast<float>(BuildingNum_) * 2 * std::numbers::pi_v<float> / kCirclePlaces;
  // An attacking hero gets radius 0 and flies to the centre of his target. Otherwise a hall 3
  // cells wide is circled at (3 / 2 + 1) * 2 = 4 cells.
  const auto radius =
      static_cast<float>(attack_ ? 0 : (target_->getBulkCol() / 2 + 1) * 2 * Pathing::kCellUnits);
  if (BuildingNum_ >= kCirclePlaces) setBuildingNum(1);
  const Point hall = Pathing::toISOPixel(Pathing::fromISOPixel(target_->position()));
  searchTarget(hall + Point{std::cos(angle), std::sin(angle)} * radius);
}

// --- On the way

std::vector<Point> DVFarmer::findPath(Point target) const {
  std::vector<Point> steps = searchGrid(target, true);
  // One that flies needs no way around buildings: of the path only the last step is kept, and an
  // empty path still means that there is none.
  if (getisfly() && !steps.empty()) return {steps.back()};
  return steps;
}

float DVFarmer::getMoveTime(Point point) const {
  // For 300 units "f2" takes 6 seconds, or 2 when it hurries home.
  const float speed = Name_ == "h1" ? 40 : Name_ == "f2" ? 50 : 60;
  return position().distance(point) / (End_ ? kHurry * speed : speed);
}

// The walker may stand at its target already. The next try waits, or in a base of one building it would try
// for ever.
void DVFarmer::foundNoPath() {
  if (isHero()) return showDust(!attack_ || Change_);
  if (End_) return setVisible(false);
  // Sets 4 back to 0, as lookAround does. If the counter ran past 4, the test for the walk home
  // would not hold again.
  BuildingNum_ %= kWalkHome;
  run(act::sequence(act::delay(kNextTry), act::call(call(this, &DVFarmer::searchBuildingTarget))));
}

void DVFarmer::arrived() {
  // This comes first, so that a walker sent home starts no new walk.
  if (End_) return setVisible(false);
  if (!isHero()) return lookAround();
  if (!attack_) return searchBuildingTarget();
  if (!Change_) showDust(false);
}

void DVFarmer::lookAround() {
  BuildingNum_ %= kWalkHome;
  if (target_) faceToUnitPos(target_->position());
  // These frames have their feet elsewhere than the walking ones; standUp restores anchor and
  // position before the next walk.
  sprite_->setAnchor(0.5f, kLookAnchor);
  sprite_->setPosition(0, getisfly() ? 0 : -kLookDrop);
  // Twelve frames of 0.08 seconds last 0.96, so they are over before the visit of 1.04 ends.
  sprite_->run(act::animate(frames(Name_ + "_stand2_1_%d.png", 1, 12, kFrame)));
  run(act::sequence(act::delay(kVisit), act::call(call(this, &DVFarmer::searchBuildingTarget))));
}

void DVFarmer::standUp() {
  sprite_->setAnchor(0.5f, kind().figure.anchor);
  sprite_->setPosition(0, 0);
  runAnimWithIndex(1, getIndex(), getActionName(), false);
}

// --- Heroes

void DVFarmer::runflyanimation() {
  Pictures::shared().loadAtlas("UI/soldierres/heroflyer.plist");
  // The dust lies behind the hero and is kept as his shadow sprite, where showDust finds it.
  Sprite* dust = addIcon(this, "h1_smoke_effect_1.png", {0, 0}, {.scale = 1.1f, .z = -1});
  playForever(dust, frames("h1_smoke_effect_%d.png", 1, 9, kFrame));
  setShadownSp(dust);
}

void DVFarmer::showDust(bool shown) {
  if (Sprite* dust = getShadownSp()) dust->setVisible(shown);
}

// The flight is shown on the own map, and the hero goes back to his rounds only when its dust has
// settled. Without that map nothing is scheduled.
void DVFarmer::throwHeroEffict(Point point) {
  MapLayer* map = ask(currentBody(true), &BaseBody::getMapLayer);
  if (!map) return;
  const HeroFlight flight{
      .waitSeconds = 0.3f, .leavesTo = map->height(), .leaveSeconds = 3, .dustSeconds = 3.3f};
  flyHeroIn(map, point, flight);
  scheduleOnce(call(this, &DVFarmer::callbackToMove), HeroFlight::kDustAfter + flight.dustSeconds);
}

// The flags have to be cleared before the search, for circle would still use radius 0 while
// attack_ is set.
void DVFarmer::callbackToMove() {
  setChange(false);
  setattack(false);
  searchBuildingTarget();
}
