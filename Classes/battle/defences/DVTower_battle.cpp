// A tower on guard: it chooses, aims and fires.
#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/battle/BattleRecordMgr.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/TowerBullet.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/DVAnimSprite.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Json.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"

namespace {

// A unit is in reach up to this share of the range: a range of 400 covers grid distances up to
// 280.
constexpr double kReachOfRange = 0.7;
// Only handed to the battle statistics; the tower's own choice of target goes by actualR().
constexpr int kStatsRange = 375;
// The turn uses a frame time so short that the weapon seems to jump, yet the shot still waits for
// the end of the animation.
constexpr float kEyeHeight = 20, kInstantTurn = 1e-10f;
constexpr int kEffectZ = 200, kShellCasesKept = 70;

// Both positions are converted from screen to grid first, since the isometric view squeezes
// distances differently by direction.
float gridDistance(const Node* a, const Node* b) {
  return Pathing::fromISOPixel(a->position()).distance(Pathing::fromISOPixel(b->position()));
}

float randomUpTo(int most) { return static_cast<float>(Random::between(0, most)); }

}  // namespace

void DVTower::enterBattlefield() {
  // The actual values below all build on the gem percentages, so these are renewed first.
  calculateDiamondByAttr();
  lastShot_.reset();
  lastGuard_.reset();
  target_ = nullptr;
  shellCases_ = 0;

  // Taken once and kept: setLife() below writes the boosted life back, and actualLife() starts
  // from getLife(), so asking again afterwards would apply gems and buffs twice.
  const int life = actualLife(), damage = json::toInt(static_cast<double>(actualDm()) + DamageAreaAdd_);
  stats_ = BattleBaseAttackBuilding::create(this, getCategory(), getName(), life, actualLifeMaxCfg(),
                                            actualDf(), getBid(), actualBj(), damage, kStatsRange,
                                            kStatsRange, DamageRankOne_);
  // Damage that grows from hit to hit belongs to the narrow mode, which stays on one unit.
  if (attacktype_ == kNarrow) stats_->setDamageAddpersent(DamageAddpersent_);
  setbattleBase(stats_);
  mapTips()->freeProgressWithNode(this);
  setLife(life);
  DVBuilding::enterBattlefield();
  DVWeaponsSystem::shareInstance()->addAnimationCath(kind_->number, 0);
}

int DVTower::beAttacked(BattleBaseElement* attacker, float factor) {
  const int result = DVBuilding::beAttacked(attacker, factor);
  if (result == kHitRefused || result == kHitDestroyed) dropTarget();
  return result;
}

Soldier* DVTower::target() const { return target_; }

// The count of successive hits goes with the target, so the next one starts at the plain damage.
void DVTower::dropTarget() {
  target_ = nullptr;
  if (stats_) stats_->setdamageAddNum(0);
}

void DVTower::tick(int battleTime) {
  // At most one look-out per shot interval of battle time: with 1000 ms and the last one at 5000,
  // a tick at 5900 does nothing and one at 6000 goes on. The time is noted even during a pause, so
  // a resumed tower may wait out the rest of an interval.
  if (!stats_ || isBeingBuilt() || isDead() || (lastGuard_ && battleTime - *lastGuard_ < lsCfg_)) return;
  lastGuard_ = battleTime;
  if (!isGuardPaused()) guardSchedule();
}

void DVTower::guardSchedule() {
  if (isEmpty()) return dropTarget();
  // A target is kept while it lives and stays in reach, even if another unit comes nearer.
  if (target_ && (target_->getlife() < 1 || !reaches(gridDistance(this, target_), actualR()))) dropTarget();
  if (!target_) target_ = searchSoldier();
  if (!target_) return;

  const int64_t now = Pathing::millisecondNow();
  // A second limit, by the wall clock and shortened by the play speed: 1000 ms become 500 at
  // double speed. The target stays chosen when it is too early to fire.
  if (lastShot_ &&
      static_cast<double>(now - *lastShot_) < lsCfg_ / static_cast<double>(CommandUI::getPlaySpeed()))
    return;
  lastShot_ = now;
  if (kind_->ammunition) {
    setbulletRemainNum(bulletRemainNum_ - 1);
    if (BattleRecordMgr* record = BattleRecordMgr::running())
      record->includeBulletNumById(getBid(), getCategory(), getName(), bulletRemainNum_);
  }
  lockSoldier(target_);
}

bool DVTower::reaches(float distance, int range) const {
  // Both ends count as in reach; a minimum distance leaves a blind circle around the tower.
  return distance >= kind_->minDistance && distance <= kReachOfRange * range;
}

// Distances count in whole units, and a best distance of 0 as none yet: every phone must choose alike.
Soldier* DVTower::searchSoldier() const {
  const int range = actualR();
  Soldier* chosen = nullptr;
  int best = 0;
  for (Soldier* unit : Soldiers::inField()) {
    if (unit->isHidden() || unit->getlife() <= 0 || !(unit->getisfly() ? isattackfly_ : isattacknormal_))
      continue;
    const float distance = gridDistance(this, unit);
    // The best distance has lost its fraction: after a unit at 7.8 the best is 7, so one at 7.2
    // does not replace it, but one at 6.9 does. Among near equals the order of inField() decides,
    // so it must be the same everywhere.
    if (!reaches(distance, range) || (best != 0 && static_cast<float>(best) <= distance)) continue;
    chosen = unit;
    best = static_cast<int>(distance);
  }
  return chosen;
}

void DVTower::lockSoldier(Soldier* unit) {
  if (!weapon_) return;
  const float angle = pointAngle(position() + Point{0, kEyeHeight}, unit->getBeAttackPoint());
  const int sector = CalculateIndex2(angle);
  int facing = weapon_->getCurFrameIndex();
  // The weapon may rest on a frame that is no firing direction; it then turns from the first one.
  if (facing < 1 || facing > kShotSectors) facing = 1;
  if (facing == sector || !kind_->turns) return shootTo(unit, sector, angle);
  // Unit or tower may be gone when the turn ends, so the callback holds both weakly. Sector and
  // angle are those of the moment of aiming.
  weapon_->runAnim(facing, sector, kInstantTurn, [self = WeakPtr(this), unit = WeakPtr(unit), sector, angle] {
    if (self && unit) self->shootTo(unit, sector, angle);
  });
}

void DVTower::shootTo(Soldier* unit, int sector, float angle) {
  // The bullet becomes a child of the tower's parent, and the tower may have been taken off the
  // map during the turn.
  if (!parent()) return;
  TowerBullet* bullet = TowerBullet::create();
  parent()->add(bullet, kTopmostZ);
  bullet->shootWithHolder(this, unit, sector, position() + ellipseSidePos(20, 10, angle));
  showShot(sector);
  playSound(kind_->sound, kind_->volume);
}

void DVTower::showShot(int sector) {
  const auto play = [this](Animation* flash, float height) {
    playOnceAndRemove(addEffect(this, flash, {0, height}, kEffectZ), flash);
  };
  if (kind_->muzzleFlashHeight > 0)
    play(frames(formatText("t%d_%%d_0_%d.png", kind_->number, sector), 1, 2, kEffectFrameTime),
         kind_->muzzleFlashHeight);
  if (kind_->flight == TowerKind::Flight::Beam) play(weaponAnimation(WeaponAnimation::T6Animation_1), 79);
  if (kind_->flight == TowerKind::Flight::Bolt)
    addEffect(this, "t5Effect.png", {}, kEffectZ, 0.5f)
        ->run(act::sequence(act::fadeOut(0.5f), act::removeSelf()));
  if (kind_->dropsShellCases) dropShellCase();
}

void DVTower::dropShellCase() {
  ++shellCases_;
  Sprite* shell =
      addEffect(this, formatText("CartridgeCase_%d.png", Random::between(1, 15)), {0, 40}, kEffectZ);
  // The shell falls 40 to 59 down and up to 19 to either side. As fall.y is negative, subtracting
  // half of it raises the arc: a rise of 30 and a fall of -50 make a hop of 55.
  const Point fall{randomUpTo(38) - 19, -40 - randomUpTo(19)}, bounce{10 - randomUpTo(19), -randomUpTo(19)};
  const float rise = 10 + randomUpTo(49), turn = 270 + randomUpTo(179),
              bounceTime = 0.2f + randomUpTo(3) / 10;
  // The tower is the shell's parent, and so outlives its actions.
  const auto comeToRest = [this](Node* shell) {
    // Counted by shells thrown since the battle began: from the 70th on, each one that lands
    // vanishes, which bounds the marks on the ground.
    if (shellCases_ >= kShellCasesKept || !parent()) return shell->removeFromParent();
    // So far the position was relative to the tower; its own is added because the shell now leaves
    // it.
    shell->setPosition(position() + shell->position());
    groundMarks(parent())->add(shell, 0);
  };
  shell->run(act::sequence(act::together(hop(0.4f, fall, rise - fall.y / 2), act::rotateTo(0.2f, turn)),
                           act::together(hop(bounceTime, bounce, 20), act::rotateTo(0.2f, 160)),
                           act::callWithNode(comeToRest)));
}
