// What a unit does next: which target, which way, when to stop and when to think again.
#include <algorithm>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/defences/DVWall.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {

constexpr int kMove = ActionDataObject::kMove, kAttack = ActionDataObject::kAttack;
// An attack deed may last 1,000 seconds, so in practice it ends through a new search, a new plan
// or death, not by its own time.
constexpr int kStagger = 15, kHealerRethinks = 700, kAttackLasts = 1'000'000;  // ms
// The range within which chooseTarget lets a unit notice enemies. Attackers have short ones, while
// the defenders' values are far larger.
constexpr int kTroopNotice = 563, kHeroNotice = 590, kGroundDefenderNotice = 999999,
              kAirDefenderNotice = 99999;
constexpr float kFarTarget = 400;

// Gives null in a replay or when no such hero walks the village, and the callers then do nothing.
DVFarmer* villageHero(const UnitKind& hero) {
  const auto& walkers = DVFarmer::heroWalkers(hero.name);
  return walkers.empty() || CommandUI::getIsReplay() ? nullptr : walkers.front().get();
}

DVBuilding* buildingOf(int bid) {
  const DVBuildingSystem* buildings = shownBuildingSystem();
  return buildings ? buildings->getBuildingByBid(bid) : nullptr;
}

}  // namespace

void hideVillageHero(const UnitKind& hero, Point point, float radius) {
  DVFarmer* walker = villageHero(hero);
  if (!walker || walker->position().distance(point) >= radius) return;
  walker->stopActions();
  walker->unscheduleAll();
  walker->setVisible(false);
}

// Until the hero leaves the village it takes the walker's position, so its distances to enemies
// are measured from where the player sees it.
void Soldier::followVillageHero() {
  if (const DVFarmer* walker = villageHero(*kind_)) setPosition(walker->position());
}

// Works once: the pending flag is cleared on the way in, so later calls return at once. The walker
// is hidden as the fighter is shown, or the hero would be seen twice.
void Soldier::leaveVillage() {
  if (!std::exchange(figurePending_, false)) return;
  if (kind_->isHero() && !isAttacker_) hideVillageHero(*kind_);
  setVisible(true);
}

// Spreads the searches of many units over time: the unit with id 1 waits 0 ms, the one with id 5
// waits 60 ms.
int Soldier::getRandTime() const { return (soldierID_ - 1) * kStagger; }

// Asks for a search after the unit's own wait. If one is already waiting or due, the call does
// nothing; otherwise repeated calls would keep pushing the time back.
void Soldier::setRefindTarget() {
  if (refindFree_) reFindWait_ = currentTime_ + getRandTime();
}

bool Soldier::attacksDefence() const {
  const DVBuilding* building = victim_.building();
  return building && (building->is(Category::Wall) || building->is(Category::Tower));
}

// --- The tick

void Soldier::tick(int now) {
  // The clock moves on even for a stunned unit, so this is the time since the last tick and not
  // since the stun began.
  const int passed = now - std::exchange(currentTime_, now);
  if (isStunned() && deed_) {  // the deed is put off, or the unit would leap on afterwards
    deed_->start += passed;
    deed_->end += passed;
  }
  if (isStunned() || allianceHidden_ || isDead()) return;
  if (figurePending_ && kind_->isHero() && !isAttacker_) followVillageHero();
  if (kind_->summoner.when == UnitKind::Summons::InWaves) iscollDownDown();

  // A wait that has run out becomes a request, which findTarget answers further down.
  if (reFindWait_ != kNever && reFindWait_ <= now) {
    needRefind_ = true;
    reFindWait_ = kNever;
  }
  // Set once per tick, after the wait has been looked at. It stays as it is even if
  // setRefindTarget starts a wait later in the same tick, and checkTarget relies on that.
  refindFree_ = reFindWait_ == kNever && !needRefind_;
  if (!checkTarget(now)) return;
  if (needRefind_ || firstSearch_) findTarget(now);
  // One deed runs at a time. carryOut clears it when its time is over, and the following tick
  // plans the next.
  if (!deed_) planDeed(now);
  if (deed_) carryOut(now);
}

// False when the unit does nothing more in this tick.
bool Soldier::checkTarget(int now) {
  if (DVBuilding* building = victim_.building(); building && building->isDead() && refindFree_) {
    setRefindTarget();
    // Other units with the same target are told of the breach, as their way may now be open too.
    if (building->is(Category::Wall) && static_cast<DVWall*>(building)->announceBreach())
      Soldiers::noticeSameTargetSoldiersReFindTarget(this);
    return false;
  }
  if (!currentTarget_.lives()) {
    setRefindTarget();
    // The tick goes on while the new search waits, so the unit can finish the step it is taking.
    return true;
  }
  // Only a unit that pursues another one thinks again, and not while it breaks a wall or a tower.
  if (!currentTarget_.unit() || attacksDefence()) return true;

  const int held = now - targetChosenTime_;
  if (kind_->heals()) {
    // A healer asks for a search at once, without the wait by id, after 700 ms with the same
    // target.
    if (held >= kHealerRethinks) needRefind_ = true;
    return true;
  }
  if (held < retargetInterval_) return true;
  // The next interval depends on the distance now: from 400 on the far one applies, below that the
  // near one.
  retargetInterval_ =
      position().distance(currentTarget_.position()) >= kFarTarget ? kRetargetFar : kRetargetNear;
  setRefindTarget();
  // If the search was free to be asked for, it has just been put on the clock and the unit pauses
  // for this tick. If one was already pending, the tick goes on to it.
  return !refindFree_;
}

// Remaining steps come first, then a wall in the way, then the target itself. A pursued unit that
// is already within reach replaces the step just taken up.
void Soldier::planDeed(int now) {
  if (!pathSteps_.empty()) {
    takeStep(now);
    if (currentTarget_.unit() && isWithin(currentTarget_, 0)) planAttack(currentTarget_);
  } else if (wallTarget_) {
    wallTarget_.lives() ? planAttack(wallTarget_) : setRefindTarget();
  } else if (currentTarget_.lives() && refindFree_ && (!kind_->heals() || needsHealing(currentTarget_))) {
    planAttack(currentTarget_);
  }
}

void Soldier::takeStep(int now) {
  // findTarget has reversed the path, so the next step is at the back and is cheap to remove.
  const PathingData step = pathSteps_.back();
  pathSteps_.pop_back();
  deed_ = Deed{kMove, now, now + static_cast<int>(getMoveTime(step.point)), position(), step.point};
  // The wall is only remembered here. planDeed turns to it when no steps are left.
  if (step.wall && step.bid != -1) wallTarget_ = buildingOf(step.bid);
}

// Drops the rest of the path, so walking on needs a new search. A deed given as started skips
// startDeed, and with it the turn towards the target.
void Soldier::planAttack(const UnitTarget& target, bool started) {
  pathSteps_.clear();
  deed_ = Deed{.kind = kAttack,
               .start = currentTime_,
               .end = currentTime_ + kAttackLasts,
               .target = target,
               .started = started};
}

// Speed is distance per second and the result is in ms: 120 at a speed of 60 takes 2000. A speed
// of 0 counts as 1.
float Soldier::getMoveTime(Point point) const {
  return position().distance(point) / static_cast<float>(std::max(moveSpeed_, 1)) * 1000;
}

// The slack widens the reach: an attack distance of 100 with a slack of 20 gives 120.
bool Soldier::isWithin(const UnitTarget& target, int slack) const {
  return position().distance(target.position()) <= static_cast<float>(attackDistance_ + slack);
}

bool Soldier::standsOnWall() const { return Pathing::isWall(Pathing::fromISOForBuilding(position())); }

// --- Deeds

void Soldier::carryOut(int now) {
  if (!deed_->started) startDeed(now);
  // The kind is copied first, because walk may replace the deed with an attack and the frame
  // should still be that of a walk.
  const int kind = deed_->kind;
  if (kind == kMove)
    walk(now);
  else if (!strike(now))
    return;
  animate(now, kind == kMove);
  soldieCurAction_ = kind;
  if (deed_->end <= now) deed_.reset();
}

void Soldier::startDeed(int now) {
  deed_->from = position();
  deed_->start = now;
  deed_->started = true;
  isMoving_ = deed_->kind == kMove;
  if (isMoving_) return face(deed_->to, false);
  // Cleared before the turn begins, because a unit that already faces its target ends the turn
  // inside the next call.
  facingTarget_ = false;
  faceTarget(deed_->target);
}

void Soldier::walk(int now) {
  if (!currentTarget_) return;
  if (stopsToAttack()) {
    planAttack(currentTarget_);
    // Other units strike from the next tick on, after turning. A healer needs no turn, so it sets
    // its victim and acts at once.
    if (!kind_->heals()) return;
    victim_ = currentTarget_;
    return attackWhenReady(now);
  }
  isMoving_ = true;
  recoverUpdownAction();
  // A step of no length would divide by zero below.
  if (deed_->end == deed_->start) return;
  // Position follows from the share of time that has passed: a step from 1000 to 3000 is a quarter
  // done at 1500. The cap keeps a late tick from overshooting the end.
  const double done = std::min(1.0, static_cast<double>(now - deed_->start) / (deed_->end - deed_->start));
  const Point from = deed_->from, way = deed_->to - from;
  setPosition(static_cast<float>(from.x + way.x * done), static_cast<float>(from.y + way.y * done));
}

// On the ground a path to a building ends where the unit has to stand.
bool Soldier::stopsToAttack() const {
  if (!isfly_ && !kind_->fight.crossesWalls && !currentTarget_.unit()) return false;
  if (!isWithin(currentTarget_, kind_->fight.approachSlack)) return false;
  // Attackers and flyers stop as soon as they are in reach. A defender on the ground must be off
  // the walls, and at the end of its path unless it fires from afar.
  return isAttacker_ || isfly_ || (!standsOnWall() && (pathSteps_.empty() || kind_->fight.firesFromAfar));
}

// False when the unit does nothing more in this tick.
bool Soldier::strike(int now) {
  isMoving_ = false;
  // attack and getBulletMoveTime read victim_, so it has to be set before the blow.
  victim_ = deed_->target;
  if (victim_.unit() && !isWithin(victim_, kind_->fight.strikeSlack)) {  // it has walked out of reach
    setRefindTarget();
    return false;
  }
  // True lets carryOut go on to animate, which turns the figure bit by bit. Returning false here
  // would leave the unit waiting for a turn that never advances.
  if (!facingTarget_) return true;
  if (isfly_) updowmAction();
  attackWhenReady(now);
  if (kind_->blowsUp()) blowUp();
  return !isDead();
}

// attackSpeed_ is in seconds, so 1.5 means at least 1500 ms between two attempts. The first is
// made at once. The time is noted even if attack then finds no fit victim.
void Soldier::attackWhenReady(int now) {
  if (lastAttackTime_ != kNever && static_cast<float>(now - lastAttackTime_) < attackSpeed_ * 1000) return;
  lastAttackTime_ = now;
  attack();
}

// --- The search

void Soldier::findTarget(int now) {
  reFindWait_ = kNever;
  needRefind_ = false;
  deed_.reset();
  // All three targets are dropped together, so that no blow or wall from the old path carries over
  // into the new one.
  currentTarget_ = wallTarget_ = victim_ = {};
  targetChosenTime_ = now;

  pathSteps_ = isfly_ || kind_->fight.crossesWalls ? searchTargetFly() : findPath();
  std::ranges::reverse(pathSteps_);
  // Without a path the unit stands idle. firstSearch_ is left set, so a unit that has not yet set
  // out searches again on each tick that gets this far.
  if (pathSteps_.empty() || !currentTarget_) {
    soldieCurAction_ = ActionDataObject::kIdle;
    isMoving_ = false;
    return changeSoldierFrame(false);
  }
  hidden_ = false;
  leaveVillage();
  // setOut reads the deed that this plans and the wall that it may remember, so the order matters.
  takeStep(now);
  if (wallTarget_.isDestroyed()) wallTarget_ = {};
  isMoving_ = true;
  setOut(std::exchange(firstSearch_, false));
}

// The first step of a new path is planned. A unit that can strike from where it stands does that instead;
// either way it turns to what comes next.
void Soldier::setOut(bool firstSearch) {
  const Point step = deed_->to;
  if (kind_->fight.firesFromAfar && currentTarget_.unit() && !standsOnWall() &&
      isWithin(currentTarget_, kind_->fight.strikeSlack)) {
    // Without this, a wall remembered from the first step would remain as a target although the
    // unit no longer walks.
    wallTarget_ = {};
    planAttack(currentTarget_, true);
    firstSearch ? getCurDirectIndex(currentTarget_.position()) : faceTarget(currentTarget_);
    facingTarget_ = true;
    return;
  }

  const UnitTarget& first = wallTarget_.lives() ? wallTarget_ : currentTarget_;
  if (DVBuilding* building = first.building(); building && firstSearch) building->beenSelectedEffect();
  // Less than 1 away, the unit already stands where the step leads, so it goes straight on to the
  // attack below.
  if (position().distance(step) >= 1) return firstSearch ? getCurDirectIndex(step) : face(step, false);
  if (!first.lives()) return;
  // On the first search the figure is set to its direction at once, so the deed counts as started.
  // Later on, startDeed makes it turn first.
  planAttack(first, firstSearch);
  if (!firstSearch) return;
  getCurDirectIndex(first.position());
  facingTarget_ = true;
}

DVBaseUnit* Soldier::chooseTarget(int defenderRange) const {
  const int range = !isAttacker_ ? defenderRange : kind_->isHero() ? kHeroNotice : kTroopNotice;
  return Soldiers::findTarget(this, targetType_, isAttacker_, kind_->heals(), range);
}

// An enemy unit in range goes before buildings. Without one, a defender gets no path and stays,
// while an attacker lets the path search pick the building.
Path Soldier::findPath() {
  const auto search = [this](Point from, Point to) {
    return Pathing::getPath(static_cast<int>(from.x), static_cast<int>(from.y), attackDistance_, faveAttack_,
                            static_cast<int>(to.x), static_cast<int>(to.y), isAttacker_, !isAttacker_,
                            soldierID_);
  };
  if (const UnitTarget chosen = chooseTarget(kGroundDefenderNotice); chosen.unit()) {
    currentTarget_ = chosen;
    return search(position(), chosen.position());
  }
  if (!isAttacker_) return {};

  // A replayed unit searches from where it really stood, and so goes for the same buildings.
  Point from = position();
  if (CommandUI::getIsReplay()) {
    if (replayActions_.empty() || replayActions_.front()->kind != ActionDataObject::kSearch) return {};
    from = replayActions_.front()->from;
    // Each search uses up one record, so the next finds its own at the front.
    replayActions_.erase(replayActions_.begin());
  }
  recordAction(ActionDataObject::kSearch, 0);
  // No goal is given, so the target is read from the front of the path, before findTarget reverses
  // it.
  Path path = search(from, {-1, -1});
  if (!path.empty()) currentTarget_ = buildingOf(path.front().targetBid);
  return path;
}

// The path is a single step straight to the target. When the target is a unit of the same kind,
// the step may end higher by riseOverItsLike.
Path Soldier::searchTargetFly() {
  currentTarget_ = chooseTarget(kAirDefenderNotice);
  if (!currentTarget_) return {};
  const Soldier* other = currentTarget_.unit();
  const float rise = other && other->kind_ == kind_ ? kind_->fight.riseOverItsLike : 0;
  return {{.point = currentTarget_.position() + Point{0, rise}}};
}
