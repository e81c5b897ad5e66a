// How a unit's figure is shown and heard: facing, frames, hovering, tracks, its bar, its end.
#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/UnitFrames.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/DVAudioGM.h"
#include "engine/base/Random.h"

namespace {

// Frames and turns keep separate clocks, so a figure turns about twice as often as it changes its
// frame.
constexpr int kFramePause = 160, kTurnPause = 81;  // ms
constexpr int kHoverTag = 1, kSpinTag = 2;         // actions of the sprite
constexpr float kLifeBarTime = 3, kHitVolume = 0.7f;
constexpr int kFragments = 15;

// A null style means that the figure is hidden at once. The seconds tell how long the unit stays
// on the map after its death.
struct Ending {
  const char* style;
  float seconds;
  bool bursts;
};
constexpr Ending kSoldierEnd{"soldier", 0.88f, false}, kTankEnd{"tank", 1.24f, true},
    kPlaneEnd{"plane", 1.28f, true}, kVanishing{nullptr, 1.04f, false};

}  // namespace

// --- Facing

void Soldier::face(Point point, bool announce) {
  if (!kind_->figure.turnsAtOnce) return turnToUnitPos(position(), point, announce);
  getCurDirectIndex(point);
  if (announce) turnToUnitPosEnd();
}

void Soldier::faceTarget(const UnitTarget& target) {
  // Between a flyer and another unit the angle runs between their hit points, not their positions.
  if (isfly_ && target.unit() && !kind_->figure.turnsAtOnce)
    return turnToUnitPos(getBeAttackPoint(), target.hitPoint(), true);
  face(target.position(), true);
}

// Direction and goal are set alike, so turnTo has nothing left to do. Index_ comes from a second
// division of the same angle and picks the image of the tracks.
void Soldier::getCurDirectIndex(Point point) {
  const float angle = pointAngle(position(), point);
  direction_ = turnGoal_ = CalculateIndex(angle);
  Index_ = CalculateIndex2(angle);
}

void Soldier::turnToUnitPos(Point from, Point to, bool announce) {
  const float angle = pointAngle(from, to);
  turnGoal_ = CalculateIndex(angle);
  Index_ = CalculateIndex2(angle);
  announcesTurn_ = announce;
  // turnTo returns early when there is nothing to turn, so a figure that already faces the right
  // way must announce it here, or strike would go on waiting.
  if (direction_ == turnGoal_ && announce) turnToUnitPosEnd();
}

void Soldier::turnTo() {
  if (direction_ == turnGoal_) return;
  // Moves a stage towards the goal per call; animate calls this at most once in 81 ms. The end is
  // announced only if the last turn asked for it.
  direction_ = sectorToward(direction_, turnGoal_);
  if (direction_ == turnGoal_ && announcesTurn_) turnToUnitPosEnd();
}

// --- Frames

void Soldier::animate(int now, bool walking) {
  if (lastFrameTime_ == kNever || now - lastFrameTime_ >= kFramePause) {
    lastFrameTime_ = now;
    changeSoldierFrame(walking);
  }
  if (lastTurnTime_ == kNever || now - lastTurnTime_ >= kTurnPause) {
    lastTurnTime_ = now;
    turnTo();
  }
}

void Soldier::changeSoldierFrame(bool walking) {
  // A spinning figure has one endless animation, started once, and ignores direction and walking.
  if (kind_->figure.spins) {
    if (!sprite_->action(kSpinTag))
      sprite_->run(
          act::forever(act::animate(frames(ActionName_ + "_stand1_1_%d.png", 1, 2, paced(kEffectFrameTime))))
              ->tagged(kSpinTag));
    return;
  }
  const int count = walking ? kind_->figure.walkFrames : 0;
  if (Frame* frame = frames_->figure(count ? walkFrame_ : 0, direction_)) sprite_->setFrame(frame);
  // Walk frames count from 1, and 0 is the standing frame. With four of them the order is 1, 2, 3,
  // 4 and then 1 again.
  if (count) walkFrame_ = walkFrame_ % count + 1;
}

void Soldier::updowmAction() {
  // Called on each tick of an attack in the air, so the flag keeps a second hover from being added
  // to the first.
  if (std::exchange(isUpDown_, true)) return;
  sprite_->run(
      act::forever(act::sequence(act::moveBy(0.8f, {0, 4}), act::moveBy(0.8f, {0, -4})))->tagged(kHoverTag));
}

void Soldier::recoverUpdownAction() {
  if (!std::exchange(isUpDown_, false)) return;
  sprite_->stopAction(kHoverTag);
  // The hover may be stopped halfway up, so the sprite is put back by hand and does not drift.
  sprite_->setPosition(spriteBasePosition_);
}

void Soldier::setshadownByTime() {
  // A stunned unit stands still though `isMoving_` stays set, and so does every unit once the battle is over.
  if (!isMoving_ || !parent() || std::exchange(lastTrack_, position()) == position()) return;
  // The marks belong to the ground and not to the unit, so they stay behind it. They last 12 s,
  // fade for 5 s and then remove themselves.
  addEffect(groundMarks(parent()), frames_->tracks(Index_), position() - Point{0, kind_->figure.tracksDrop},
            0, 0.5f)
      ->run(act::sequence(act::delay(12), act::fadeOut(5), act::removeSelf()));
}

void Soldier::runflyanimation() {
  if (ShadownSp_) return;
  Animation* smoke = frames("h1_smoke_effect_%d.png", 1, 9, paced(kEffectFrameTime));
  ShadownSp_ = addEffect(this, smoke, {0, 20}, -1);
  playForever(ShadownSp_, smoke);
}

// --- Life and death

void Soldier::showLifeBar() {
  if (!mapTips()->isHaveProgressTipsByNode(this)) {
    mapTips()->progressTimerByNode(this, "soldierlife", {0, kind_->figure.headHeight});
    // The time starts when the bar appears, and further hits only change its length. A hit after
    // the bar has gone brings up a new one.
    scheduleOnce(call(this, &Soldier::removeBlood), kLifeBarTime);
  }
  mapTips()->setPercentWithNode(this, 100 * static_cast<float>(life_) / static_cast<float>(lifeBase_));
}

void Soldier::removeBlood() { mapTips()->freeProgressWithNode(this); }

void Soldier::showDeath() {
  using Death = UnitKind::Death;
  // soldierDie has unscheduled everything, the timer of the bar included, so the bar has to be
  // removed here.
  removeBlood();
  sprite_->stopActions();
  if (!kind_->isInfantry()) playSound("sound_hit1.mp3", kHitVolume);
  // A hero returns before the removal below, so its fallen figure stays on the map.
  if (kind_->death == Death::Hero) return showFallenHero();

  // The plane's ending is for flyers of the remaining kinds; those on the ground simply vanish.
  const Ending& ending = kind_->death == Death::Soldier ? kSoldierEnd
                         : kind_->death == Death::Tank  ? kTankEnd
                         : isfly_                       ? kPlaneEnd
                                                        : kVanishing;
  for (int piece = 0; piece < kFragments && ending.bursts && parent(); ++piece)
    throwFragment(
        parent(), position(),
        {static_cast<float>(Random::between(-49, 50)), static_cast<float>(Random::between(-49, 50))});
  ending.style ? runDieAction(ending.style, *kind_) : setVisible(false);
  // The unit stays for the length of its ending, which would otherwise lose the node it belongs
  // to.
  run(act::sequence(act::delay(ending.seconds), act::removeSelf()));
}

void Soldier::showFallenHero() {
  // Only the sprite is hidden, not the unit, because the fallen figure and the stars are its
  // children and would vanish with it.
  sprite_->setVisible(false);
  if (ShadownSp_) ShadownSp_->removeFromParent();
  addEffect(this, name_ + "_die_1.png", {0, 20}, 1, 0.4f);
  Animation* stars = frames("h1_die_effect_%d.png", 0, 7, paced(kEffectFrameTime));
  playForever(addEffect(this, stars, {0, 20}, 2, 0.5f), stars);
}

// --- Sounds

void Soldier::playAttEffect() const {
  const UnitKind::Sound& sound = kind_->sound;
  if (sound.attack) DVAudioGM::sharedEngine()->playEffectMd(sound.attack, sound.volume, true, sound.coolDown);
}

void Soldier::playHitEffect() const {
  const UnitKind::Sound& sound = kind_->sound;
  // A kind without a hit sound stays silent. The volume is the shared one, not the kind's own,
  // which applies to the attack sound.
  if (sound.hit) DVAudioGM::sharedEngine()->playEffectMd(sound.hit, kHitVolume, true, sound.coolDown);
}
