// Blows that a unit deals and takes, and its death.
#include <algorithm>
#include <cmath>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/BattleBaseSoldier.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {

using Blow = UnitKind::Blow;
using Buildings = std::vector<DVBuilding*>;

// The two factors multiply the strength of a blow, while the two radii are distances on the map.
constexpr float kBombOnWalls = 40, kRaidFactor = 2, kSweepRadius = 40, kDeathBlastRadius = 85;
constexpr int kChainHits = 3, kHelpCallPause = 5000;

// The buildings that stand on the cells around a point.
Buildings buildingsInArea(Point point, float radius) {
  // The list stays empty when no base is shown. A cell may name a building that can no longer be
  // found or is already dead, and both are left out.
  Buildings found;
  if (const DVBuildingSystem* base = shownBuildingSystem())
    for (int bid : Pathing::getBidsByDis(radius, point))
      if (DVBuilding* building = base->getBuildingByBid(bid); building && !building->isDead())
        found.push_back(building);
  return found;
}

// The buildings that have their middle near a point.
Buildings buildingsNear(Point point, float radius) {
  Buildings found;
  if (const DVBuildingSystem* base = shownBuildingSystem())
    for (DVBuilding* building : base->getAllBuildings())
      if (!building->isDead() && !building->category().isPassable() &&
          building->position().distance(point) <= radius)
        found.push_back(building);
  return found;
}

bool isRaided(const DVBuilding* building) {
  return building->is(Category::Basement) || building->is(Category::Producer) ||
         building->is(Category::Storage);
}

}  // namespace

// Buildings and units at full life give false, which keeps a healer from spending its turn on
// them.
bool Soldier::needsHealing(const UnitTarget& target) {
  return target.lives() && target.unit() && target.unit()->life_ < target.unit()->lifeBase_;
}

// --- Attacks

void Soldier::attack() {
  if (life_ == 0 || !victim_.lives() || !parent() || (kind_->heals() && !needsHealing(victim_))) return;
  playAttEffect();
  runanimwithindexforbullet();
  // A unit that blows up gets no delay: its blow lands within this call, before strike goes on to
  // blowUp.
  if (kind_->blowsUp()) return callBackToDamage(victim_);

  // The map runs the delay, so that the blow lands even when the unit has gone.
  const float fireTime = static_cast<float>(kind_->fire.frames) * kEffectFrameTime;
  // A hitDelay of zero or more replaces the computed time. A negative one means the fire frames
  // plus the flight of the bullet.
  const float delay =
      kind_->fight.hitDelay >= 0 ? kind_->fight.hitDelay : paced(fireTime + getBulletMoveTime());
  // The action holds a reference to the unit and its own copy of the target, because findTarget
  // may clear victim_ before the blow lands.
  parent()->run(act::sequence(act::delay(delay), act::call([self = RefPtr(this), target = victim_] {
                                self->callBackToDamage(target);
                              })));
}

// Unless the flight is fixed, flightTime is the time over the full attack distance: 0.4 s becomes
// 0.2 s at half of it. The lower bound of 1 avoids a division by zero.
float Soldier::getBulletMoveTime() const {
  if (kind_->fight.fixedFlight) return kind_->fight.flightTime;
  return kind_->fight.flightTime * position().distance(victim_.position()) /
         static_cast<float>(std::max(attackDistance_, 1));
}

void Soldier::callBackToDamage(const UnitTarget& target) {
  playHitEffect();
  switch (kind_->fight.blow) {
    case Blow::Heal:
      return healAround(target.position());
    case Blow::Sweep:
      return hitGround(target, kSweepRadius, 1);
    case Blow::Splash:
      return hitSplash(target);
    case Blow::Chain:
      return hitChain(target);
    case Blow::Bomb:
      // The blast must come before blowUp, which marks the unit dead and takes it off the map.
      // When a wall was the target, the attackers that share it are told to search again.
      hitGround(target, bombRange_, kBombOnWalls);
      blowUp();
      if (isAttacker_ && target.building() && target.building()->is(Category::Wall))
        Soldiers::noticeSameTargetSoldiersReFindTarget(this);
      return;
    case Blow::Raid:
    case Blow::Single:
      // Only a raider doubles its blow, and only on the three categories in isRaided; other
      // buildings take the plain factor of 1.
      if (DVBuilding* building = target.building())
        hit(building, kind_->fight.blow == Blow::Raid && isRaided(building) ? kRaidFactor : 1);
      if (Soldier* unit = target.unit()) hit(unit);
  }
}

void Soldier::hit(DVBuilding* building, float factor) { building->beAttacked(battleBase_, factor); }
void Soldier::hit(Soldier* unit) { unit->beAttacked(battleBase_, 1); }

// Heals the healer's own side around the target, but neither the healer itself nor units that fly.
void Soldier::healAround(Point point) {
  for (Soldier* unit : Soldiers::getAllUnDieSoldiersByOwner(isAttacker_))
    if (unit != this && !unit->isfly_ &&
        unit->position().distance(point) <= static_cast<float>(helthDistance_))
      unit->beHealed(battleBase_);
}

// Healing is a blow with a negative factor, at half strength for heroes. The sign also keeps
// beAttacked from calling for help.
void Soldier::beHealed(BattleBaseElement* healer) { beAttacked(healer, kind_->isHero() ? -0.5f : -1); }

// Only attackers damage buildings here. With a building as target, they are taken from the cells
// around it; otherwise from around the unit itself. Flying units are spared in both searches
// below.
void Soldier::hitGround(const UnitTarget& target, float radius, float wallFactor) {
  if (isAttacker_)
    for (DVBuilding* building :
         target.building() ? buildingsInArea(target.position(), radius) : buildingsNear(position(), radius))
      hit(building, building->is(Category::Wall) ? wallFactor : 1);
  if (target.unit()) {
    for (Soldier* unit : Soldiers::searchAllEnemyInScale(target.unit(), radius))
      if (!unit->isfly_) hit(unit);
  } else if (isAttacker_) {
    // The distance is cut to a whole number, so a unit at 40.9 still counts as within a radius of
    // 40.
    for (Soldier* unit : Soldiers::getAllUnDieSoldiersByOwner(false))
      if (!unit->isfly_ && std::trunc(position().distance(unit->position())) <= radius) hit(unit);
  }
}

// Unlike hitGround, this does not spare flying units, and walls take the same factor as other
// buildings.
void Soldier::hitSplash(const UnitTarget& target) {
  if (target.building())
    for (DVBuilding* building : buildingsInArea(target.position(), bombRange_)) hit(building);
  for (Soldier* unit : Soldiers::searchAllEnemyInScale(target.unit(), bombRange_)) hit(unit);
}

void Soldier::hitChain(const UnitTarget& target) {
  // The count is shared by both searches below. A first victim uses up one of the three hits and
  // is skipped among the others, so it is not struck twice.
  int hits = 0;
  const auto hitAndCount = [&](auto* victim) {
    hit(victim);
    ++hits;
  };
  const auto hitOthers = [&](auto* first, const auto& others) {
    if (first) hitAndCount(first);
    for (auto* other : others)
      if (other != first && hits < kChainHits) hitAndCount(other);
  };
  if (target.building()) hitOthers(target.building(), buildingsNear(target.position(), bombRange_));
  if (target.unit())
    hitOthers(isAttacker_ ? target.unit() : nullptr,
              Soldiers::searchAllEnemyInScale(target.unit(), bombRange_));
}

// --- Being hit

int Soldier::beAttacked(BattleBaseElement* attacker, float factor) {
  if (isDead() || !battleBase_) return kHitRefused;
  if (!attacker) return 1;
  // A hero still shown as its village figure has to appear as a fighter before the blow is worked
  // out.
  if (kind_->isHero()) leaveVillage();
  if (attacker->isUnit() && factor >= 0) callForHelp();

  const HitResult result = battleBase_->beAttacked(attacker, factor);
  if (result == kHitRefused) return result;
  // battleBase_ does the reckoning and life_ is a copy of its result, refreshed after each
  // accepted blow.
  life_ = battleBase_->getlife();
  if (CommandUI::getIsReplay()) {
    // The floor of 1 leaves death to checkIsDieWhenReplay, so small differences in damage cannot
    // kill a unit early.
    life_ = std::max(life_, 1);  // it dies when the record says so
    return 1;
  }
  if (result != kHitDestroyed) {
    showLifeBar();
    return 1;
  }

  fall();
  if (kind_->summoner.when == UnitKind::Summons::AtDeath) callSoldierToBattle();
  // Frees a place, so that the summoner's next wave can fill it.
  if (summoner_) --summoner_->summons_.alive;
  return 1;
}

void Soldier::callForHelp() {
  const int64_t now = Pathing::millisecondNow();
  // The time is unset until the first call, which is therefore never held back. After a call at
  // 1000 ms, the next can pass from 6001 ms on.
  if ((lastHelpCallTime_ && now - *lastHelpCallTime_ <= kHelpCallPause) || !Soldiers::isFreeSoldier(this))
    return;
  lastHelpCallTime_ = now;
  // The next tick that reaches the search will look for a new target for this unit as well.
  needRefind_ = true;
  Soldiers::callHelp(this);
}

// --- Death

void Soldier::blowUp() {
  if (isDead()) return;
  life_ = 0;
  battleBase_->beAttackToKillSelf();
  fall();
  removeFromParent();  // nothing is left of it
}

void Soldier::fall() {
  // Only fallen defenders that are not heroes are listed as losses.
  if (!isAttacker_ && !kind_->isHero()) Soldiers::addAllianceDieSoldier(this);
  soldierDie();
}

void Soldier::soldierDie() {
  if (isDead()) return;
  // The mark comes before the blast: if the blast kills an enemy that blasts in turn, beAttacked
  // refuses its blow on this unit and there is no second death.
  setDead(true);
  recordAction(ActionDataObject::kDie, CommandUI::getBattlePassTime());
  unscheduleAll();
  // Leaves the field's list at once, while the figure may stay on the map until its ending has
  // played.
  if (BaseBody* field = shownBody()) std::erase(field->getinWorldSoldier(), this);
  showDeath();
  if (kind_->fight.blastsAtDeath && battleBase_) blastAtDeath();
}

void Soldier::blastAtDeath() {
  for (Soldier* unit : Soldiers::searchEnemyInScale(this, kDeathBlastRadius)) hit(unit);
  if (isAttacker_)
    for (DVBuilding* building : buildingsInArea(position(), kDeathBlastRadius)) hit(building);
}

// Death is expected as the last record and waits for its time. The records are then cleared, and
// soldierDie is called directly, so a replay adds nothing to the list of losses that fall keeps.
void Soldier::checkIsDieWhenReplay(int now) {
  if (replayActions_.empty() || replayActions_.back()->kind != ActionDataObject::kDie ||
      replayActions_.back()->start > now)
    return;
  replayActions_.clear();
  life_ = 0;
  soldierDie();
}
