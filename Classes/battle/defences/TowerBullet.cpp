/*
 * Carries one tower shot from the muzzle to its hit. shootWithHolder stores the kind, the tower,
 * the target and the point of impact, then picks a flight. Flights that move are built as an
 * action and handed to arriveAfter, which runs it and then calls buckleBlood; bolts and beams go
 * through shine and hit at once. While a shot moves, tick shifts its end after the target, except
 * for shells. buckleBlood spreads the damage by the kind's Hit and, for Focus, by the tower's
 * mode.
 */
#include "Classes/battle/defences/TowerBullet.h"

#include <cmath>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/core/DVAudioGM.h"
#include "engine/base/Text.h"
#include "engine/nodes/Trail.h"

namespace {

using Flight = TowerKind::Flight;

constexpr int kArcSector = 33, kTrailTag = 10;
constexpr float kTracerShare = 0.75f, kSplitRadius = 80;
constexpr float kMissileTurn = 0.6f;  // seconds up to the top of its arc, and as many down again
constexpr float kLongShot = 240;
constexpr float kHitVolume = 1.2f;
constexpr float kBeamRoot = 0.05f;  // the share of its picture that lies behind the muzzle

// How far a shot's picture is turned for its bearing, in degrees: as it leaves, and then until it lands. The
// second is 0 for a shot straight up or down.
float startTilt(float angle) { return (angle < 180 ? -angle : 360 - angle) / 3; }
// The result stays within -90 to 90, and opposite bearings lean alike: 45 and 225 give -45 and 45,
// 135 and 315 give -45 and 45.
float lean(float angle) { return angle <= 90 ? -angle : angle < 270 ? angle - 180 : 360 - angle; }

}  // namespace

TowerBullet::TowerBullet() = default;
TowerBullet::~TowerBullet() = default;

// Place the picture before building a flight: flyArc and shine measure from position(), which
// setbulletType sets.
void TowerBullet::shootWithHolder(DVTower* tower, Soldier* target, int sector, Point muzzle) {
  kind_ = &tower->kind();
  tower_ = tower;
  target_ = target;
  origin_ = tower->position();
  // Taken once, at firing. Shells land here and area hits are measured from here, while tick asks
  // the target anew.
  impact_ = target->getBeAttackPoint();

  switch (kind_->flight) {
    case Flight::Tracer:
      setbulletType(sector, muzzle);
      return arriveAfter(flyStraight(), 1);
    case Flight::Rocket:
      setbulletType(sector, muzzle);
      addSmokeTrail();
      return arriveAfter(flyStraight(), 0.6f);
    case Flight::Shell:
      setbulletType(sector, muzzle);
      return flyShell();
    case Flight::Missile:
      setbulletType(sector, muzzle);
      return flyMissile();
    case Flight::Bolt:
    case Flight::Beam:
      // Rays and orbs start above the tower itself and have a single picture, so neither the
      // sector nor the muzzle counts.
      setbulletType(1, origin_);
      return shine();
    case Flight::Burst:
      return flyBurst(sector);
    case Flight::Orb:
      setbulletType(1, origin_);
      if (tower->getattacktype() == DVTower::kNarrow) setScale(0.6f);
      playForever(this, weaponAnimation(WeaponAnimation::T8Animation));
      return arriveAfter(flyStraight(), 1);
  }
}

// Kind number and sector make the picture's name: t1 in sector 5 shows "t1_1_1_5.png".
void TowerBullet::setbulletType(int sector, Point from) {
  setFrame(formatText("t%d_1_1_%d.png", kind_->number, sector));
  setPosition(from + Point{0, kind_->shotHeight});
}

// --- Flights

Action* TowerBullet::flyStraight() {
  // The time comes from the distance at firing: 400 points take a rocket of speed 200 two seconds
  // before paced(), and a shot of the default speed 0.4.
  MoveAction* flight = act::moveTo(paced(origin_.distance(impact_) / kind_->speed), impact_);
  flight->onStep = call(this, &TowerBullet::tick);
  return flight;
}

Action* TowerBullet::flyArc(float seconds, Point end, float rise, float tiltTime, float endTiltShare) {
  // This flag makes tick follow the target all the way and arriveAfter play the impact animation.
  arcs_ = true;
  const float tilt = lean(pointAngle(position(), end));
  setRotation(startTilt(pointAngle(position(), impact_)));
  // A shell's middle point is raised from the height of its start, the others' from halfway along
  // the line. From (0, 0) to (200, 100) with a rise of 120, a shell gets (100, 120) and another
  // shot (100, 170).
  const Point top = kind_->flight == Flight::Shell ? Point{(position().x + end.x) / 2, position().y}
                                                   : lerp(position(), end, 0.5f);
  MoveAction* flight = act::bezierTo(paced(seconds), position(), top + Point{0, rise}, end);
  if (kind_->flight != Flight::Shell) flight->onStep = call(this, &TowerBullet::tick);
  return act::together(flight, act::sequence(act::rotateTo(paced(tiltTime), tilt / 10),
                                             act::rotateTo(paced(tiltTime), -tilt * endTiltShare)));
}

// The two turns of 0.75 seconds fill the 1.5 seconds of flight.
void TowerBullet::flyShell() { arriveAfter(flyArc(1.5f, impact_, 120, 0.75f, 1 / 1.5f), 1.3f); }

void TowerBullet::flyMissile() {
  addSmokeTrail();
  const Point way = impact_ - origin_;
  // Near targets get a flatter arc, and the limit depends on whether the target is above or below
  // the tower: 230 points away gives 100 upwards but 40 downwards.
  const float rise = way.y >= 0 ? (way.length() < 210 ? 40 : 100) : (way.length() < 250 ? 40 : 90);
  // Nine tenths of the way is only the first aim; tick moves the end to the target's hit point
  // during the flight.
  arriveAfter(flyArc(2 * kMissileTurn, position() + way * 0.9f, rise, kMissileTurn, 1 / 3.f), 1);
  // The smoke of a long shot sinks as the missile comes down, by 20 degrees at most.
  if (Node* trail = child(kTrailTag); trail && way.length() > kLongShot)
    trail->run(act::sequence(act::delay(paced(kMissileTurn)),
                             act::rotateTo(paced(kMissileTurn), lean(pointAngle({}, way)) * 20 / 90)));
}

void TowerBullet::flyBurst(int sector) {
  const bool wide = tower_->getattacktype() != DVTower::kNarrow;
  setbulletType(wide ? kArcSector : sector, origin_);
  setScale(wide ? 0.5f : 0.75f);
  if (!wide) return arriveAfter(flyStraight(), 1);
  // The bearing is worked out before the shot is moved aside, and flyArc then starts from the new
  // place.
  setPosition(position() + ellipseSidePos(34, 17, pointAngle(position(), impact_)) + Point{0, 20});
  // Passing scale() keeps the impact at the 0.5 of the shot, as arriveAfter sets the scale again.
  arriveAfter(flyArc(0.8f, impact_, 45, 0.35f, 1 / 1.5f), scale());
}

// A ray's picture is stretched from the tower to the target.
void TowerBullet::shine() {
  const float angle = pointAngle(position(), impact_);
  const float length = position().distance(impact_);
  const bool bolt = kind_->flight == Flight::Bolt;
  // The bolt's picture stands upright on its lower edge, the beam's lies on its side, hence the 90
  // degrees less below.
  setAnchor(bolt ? Point{0.5f, 0} : Point{kBeamRoot, 0.5f});
  setRotation(bolt ? angle : angle - 90);
  // Only the part before the muzzle has to span the distance: a beam picture 100 wide has 95 to
  // cover 190 points, so it is scaled by 2. The lower limit of 1 avoids a division by zero.
  bolt ? setScaleY(length / std::max(height(), 1.f))
       : setScaleX(length / std::max(width() * (1 - kBeamRoot), 1.f));
  playOnceAndRemove(this,
                    weaponAnimation(bolt ? WeaponAnimation::T5Animation : WeaponAnimation::T6Animation));
  Animation* flash = weaponAnimation(kind_->impact);
  // The flash is added to the parent, not to the ray, so the ray's stretching and turning don't
  // apply to it.
  playOnceAndRemove(addEffect(parent(), flash, impact_, kTopmostZ), flash);
  buckleBlood();
}

void TowerBullet::addSmokeTrail() {
  Trail* trail = Trail::create("UI/towerBullet/trail.png");
  // Without a trail the shot flies on; flyMissile looks the child up again before turning it.
  if (!trail) return;
  trail->setPosition(width() / 2, height() / 2);
  add(trail, 1, kTrailTag);
}

void TowerBullet::tick(MoveAction* flight) {
  const Point aim = target_->getBeAttackPoint();
  // Missiles, wide bursts and rockets reach the target. Tracers and orbs stop at three quarters of
  // the way from the tower: 300 of 400 points.
  if (arcs_ || kind_->flight == Flight::Rocket) return flight->setEnd(aim);
  flight->setEnd(kind_->flight == Flight::Burst ? burstEnd() : lerp(origin_, aim, kTracerShare));
}

// A burst's picture is long, and its middle stops short of the target.
Point TowerBullet::burstEnd() const {
  const Point way = target_->getBeAttackPoint() - origin_;
  const float length = way.length();
  if (length < 80) return origin_ + Point{0, 26};
  const bool close = std::abs(way.x) < 90 && std::abs(way.y) < 70;
  // A target 120 points straight to the right is not close, for its x exceeds 90, so the share is
  // 0.55 and the end lies 66 + 10 = 76 points from the tower.
  const float share = close ? 0.4f : length < 160 ? 0.55f : length < 210 ? 0.65f : kTracerShare;
  return origin_ + way * share + Point{10, 0};
}

void TowerBullet::arriveAfter(Action* flight, float impactScale) {
  run(act::sequence(flight, act::call([this, impactScale] {
                      // The damage comes first, so it is dealt whether or not the bullet still has
                      // a parent.
                      buckleBlood();
                      const bool bursts = arcs_ || kind_->flight == Flight::Rocket;
                      if (!bursts || !parent()) return removeFromParent();
                      // The bullet itself becomes the explosion, and a trail left on it would show
                      // there and be scaled along.
                      remove(kTrailTag);
                      setScale(impactScale);
                      setRotation(0);
                      if (kind_->flight == Flight::Shell) {
                        playSound(kind_->hitSound, kHitVolume);  // twice, for this shot is the heaviest
                        addEffect(groundMarks(parent()), "t3_sprite.png", impact_, 0);
                      }
                      playOnceAndRemove(this, weaponAnimation(kind_->impact));
                    })));
}

// --- Hits

void TowerBullet::buckleBlood() {
  if (kind_->hitSound) playSound(kind_->hitSound, kHitVolume);
  using Hit = TowerKind::Hit;
  if (kind_->hit == Hit::Ground || kind_->hit == Hit::All) return hitArea();
  // Only Focus looks at the tower's mode; a Single hit counts as narrow and strikes the target
  // alone.
  const int mode = kind_->hit == Hit::Focus ? tower_->getattacktype() : DVTower::kNarrow;
  if (mode != DVTower::kNarrow && mode != DVTower::kWide) return;
  if (hit(target_)) tower_->dropTarget();
  if (mode == DVTower::kWide) hitSeveral();
}

// True when the unit dies of the hit.
bool TowerBullet::hit(Soldier* unit) {
  // A unit that is already dead gives false, so dropTarget is called only by the hit that kills.
  if (unit->isDead()) return false;
  unit->beAttacked(tower_->getbattleBase(), 1);
  return unit->isDead();
}

void TowerBullet::hitArea() {
  const auto radius = static_cast<float>(tower_->getbrCfg());
  for (Soldier* unit : Soldiers::inField()) {
    if (unit->getisfly() && kind_->hit == TowerKind::Hit::Ground) continue;
    if (impact_.distance(unit->getBeAttackPoint()) <= radius && hit(unit)) tower_->dropTarget();
  }
}

// The loop may hit the target a second time. A limit below 2 is no limit.
void TowerBullet::hitSeveral() {
  // The target has been hit before the loop and counts as one: a limit of 3 leaves two hits for
  // the loop.
  int hits = 1;
  for (Soldier* unit : Soldiers::inField()) {
    if (unit->isDead() || target_->position().distance(unit->getBeAttackPoint()) > kSplitRadius) continue;
    hit(unit);
    if (++hits == tower_->getDamageNum()) return;
  }
}
