// What an attack shows: fire at the muzzle, a shot on its way, and the impact. None of it does any damage.
#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/UnitFrames.h"
#include "Classes/battle/BattleEffects.h"
#include "engine/base/Random.h"

namespace {

using Fire = UnitKind::Fire;

// The first two values order a fire among the children of the unit's own node. The last two work
// in the parent's node: one is added to the unit's z, from the other the y of the impact is taken.
constexpr int kBehindFigureZ = 20, kBeforeFigureZ = 32767, kShotAboveUnit = 100, kImpactZ = 2121;
constexpr Point kAboveGround{0, 20};
constexpr float kRayLength = 145, kRayHeight = 60;
constexpr float kAfterglow = 0.01f;  // seconds for each picture of a fire

}  // namespace

// Picks the direction, turns the figure, then starts up to three effects: fire, bullet and impact.
// They are created together, but bullet and impact wait inside their own action sequences, so
// their timing rests on fireTime and getBulletMoveTime.
void Soldier::runanimwithindexforbullet() {
  const Soldier* unit = victim_.unit();
  // Against anything but a unit the line of aim starts raised by the kind's rise, 60 for c9, so
  // the chosen picture fits a shot that leaves high above the ground.
  const Point from = !unit    ? position() + Point{0, kind_->bullet.rise}
                     : isfly_ ? getBeAttackPoint()
                              : position();
  const float angle = pointAngle(from, unit && unit->isfly_ ? victim_.hitPoint() : victim_.position());
  // One sector number serves both the fire and the bullet pictures.
  const int index = kind_->fire.sixteenWays ? CalculateIndex(angle) : CalculateIndex2(angle);

  changeSoldierFrame(false);  // no shot leaves a figure that still looks elsewhere
  switch (kind_->fire.form) {
    case Fire::None:
      break;
    case Fire::Plain:
    case Fire::ByDirection:
      runFrieAnimation(angle, index);
      break;
    case Fire::Rotating:
      runFireAnimationUseRotateTo(angle);
      break;
    case Fire::Stretched:
      runFireAnimationUseRotateAndScaleTo(angle);
      break;
  }
  if (kind_->bullet.form != UnitKind::Bullet::None) runBulletAction(angle, index);
  if (kind_->impact.frames) runBombAnimation();
}

Point Soldier::getFirePoint(float angle) const {
  const UnitKind::Muzzle& muzzle = kind_->muzzle;
  // The muzzle travels on a flat ellipse around its place. For c1, with a reach of 60, the two
  // radii handed over are about 17.1 and 15, and the result is shifted by (0, 28).
  return muzzle.place + ellipseSidePos(muzzle.reach / 3.5f, muzzle.reach * 0.25f, angle);
}

float Soldier::fireTime() const { return paced(static_cast<float>(kind_->fire.frames) * kEffectFrameTime); }

void Soldier::runFrieAnimation(float angle, int index) {
  Animation* fire = frames_->getFireAnimationArray(index);
  playOnceAndRemove(addEffect(this, fire, getFirePoint(angle), kBeforeFigureZ, kind_->fire.scale), fire);
}

void Soldier::runFireAnimationUseRotateTo(float angle) {
  Animation* fire = frames_->getFireAnimationArray(1);
  Sprite* sprite = addEffect(this, fire, getFirePoint(angle), kBehindFigureZ, 0.5f);
  sprite->setAnchor(0, 0.5f);
  // The left edge of the picture sits on the muzzle and the picture points right, so an angle of
  // 90 needs no turn.
  sprite->setRotation(angle - 90);
  sprite->run(act::sequence(act::animate(fire),
                            act::delay(paced(static_cast<float>(kind_->fire.frames) * kAfterglow)),
                            act::removeSelf()));
}

void Soldier::runFireAnimationUseRotateAndScaleTo(float angle) {
  const bool down = kind_->fire.downward;
  const float length = (position() + Point{0, kRayHeight}).distance(victim_.hitPoint());
  Animation* fire = frames_->getFireAnimationArray(1);
  Sprite* ray = addEffect(this, fire, getFirePoint(angle) + (down ? Point() : kAboveGround), kBehindFigureZ);
  // The anchor is the end at the muzzle: stretching then moves the far end alone. A downward ray
  // hangs from its top edge and is not turned.
  ray->setAnchor(0.5f, down ? 1 : 0);
  ray->setRotation(down ? 0 : angle);
  // A length of 145 gives scale 1. Beyond 150 a tenth is added, so 290 gives 2.1.
  ray->setScaleY(length / kRayLength + (length > 150 ? 0.1f : 0));
  playOnceAndRemove(ray, fire);
}

void Soldier::runBulletAction(float angle, int index) {
  const UnitKind::Bullet& bullet = kind_->bullet;
  // The shot belongs to the unit's parent, so it doesn't move along with the unit; hence the
  // unit's position is added to the muzzle point.
  Sprite* shot = addEffect(parent(), frames_->getBulletSpriteFrame(index), position() + getFirePoint(angle),
                           z() + kShotAboveUnit, bullet.scale);
  if (bullet.form == UnitKind::Bullet::Animated) playForever(shot, frames_->bulletInFlight());

  const Point aim = bullet.dropped ? position() : victim_.hitPoint();
  MoveAction* flight = act::moveTo(paced(getBulletMoveTime()), aim + kAboveGround);
  if (victim_.unit() && !bullet.dropped) {
    Point miss;
    if (bullet.scatters)
      miss = {static_cast<float>(Random::between(-2, -1)), static_cast<float>(Random::between(-18, -1))};
    // The target and the miss are copied, so a new victim of the unit does not divert a shot on
    // its way. Once the target is gone, the flight goes on to the last end it was given.
    flight->onStep = [target = victim_, miss](MoveAction* move) {
      if (target) move->setEnd(target.hitPoint() + miss);
    };
  }
  shot->run(act::sequence(act::delay(fireTime()), flight, act::removeSelf()));
}

void Soldier::runBombAnimation() {
  const UnitKind::Impact& impact = kind_->impact;
  const bool below = kind_->fire.downward, atTarget = !below && !impact.aboveUnit;
  Point place = atTarget ? victim_.position() + kAboveGround : position();
  if (victim_.building() && atTarget) place.x += static_cast<float>(Random::between(-10, 9));
  // A lower place on the map gets a higher depth: y 400 gives 1721, y 300 gives 1821. With
  // aboveUnit the burst is tied to the unit's own z instead.
  const int depth = impact.aboveUnit ? z() + impact.aboveUnit : kImpactZ - static_cast<int>(place.y);
  const float scale = impact.scale > 0 ? impact.scale : victim_.unit() ? 0.7f : 0.8f;

  Animation* burst = frames_->impact();
  Sprite* sprite = addEffect(parent(), burst, place, depth, scale);
  sprite->setVisible(false);
  // A unit may have moved during the wait, so the burst goes to where it is now; for a building
  // the place chosen above stays.
  const auto show = [target = victim_](Node* node) {
    node->setVisible(true);
    if (target.unit()) node->setPosition(target.hitPoint());
  };
  const float wait = paced((below ? 0 : fireTime()) + getBulletMoveTime());
  sprite->run(
      act::sequence(act::delay(wait), act::callWithNode(show), act::animate(burst), act::removeSelf()));
}
