/*
 * Keeps the units of a battle in one shared state and answers who is near, who can be attacked and
 * who should think again. A tick first lets due replay units enter, then updates the allies' ship,
 * then ticks the living. Most questions go through `living`, which copies plain pointers into a
 * new list; the registry holds on to the dead, so these pointers stay valid until `disposeAll`.
 * `findTarget` picks a victim, while the calls for help merely ask other attackers to search
 * again.
 */
#include "Classes/Custom/Soldier/Soldiers.h"

#include <algorithm>
#include <limits>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/core/Json.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {

constexpr float kHelpRadius = 10000, kBreachRadius = 100;

// Keeps the nearest of the candidates that it is offered, and of equally near ones the first.
template <class T>
struct Nearest {
  T* found = nullptr;
  float distance = std::numeric_limits<float>::max();

  void offer(T* candidate, float itsDistance) {
    if (itsDistance < distance) {
      found = candidate;
      distance = itsDistance;
    }
  }
};

// A target type of kGround shuts out flyers and kAir shuts out units on the ground; with another
// value both are allowed.
bool mayBeTarget(const Soldier* other, int targetType) {
  if (other->isDead() || other->isHidden() || other->isParked()) return false;
  return other->getisfly() ? targetType != UnitValues::kGround : targetType != UnitValues::kAir;
}

// A hunter of air defence ignores its list of favourites. The category is tested before the cast,
// which is valid for towers alone.
bool isFavourite(const Soldier* unit, const DVBuilding* building) {
  if (!unit->kind().fight.huntsAirDefence) return unit->prefers(building->category().id);
  return building->is(Category::Tower) && static_cast<const DVTower*>(building)->kind().isAirDefence;
}

// A unit follows a call while it walks, or attacks a building that does it no harm.
bool canBeCalledAway(const Soldier* unit) {
  const int action = unit->getsoldieCurAction();
  return action == ActionDataObject::kMove ||
         (action == ActionDataObject::kAttack && unit->getbuildingTarget() && !unit->attacksDefence());
}

}  // namespace

Soldiers::State& Soldiers::state() {
  static auto* state = new State;  // never destroyed: that would be after the engine
  return *state;
}

// The state is already fresh when the old units are released at the end of the statement. Ids
// start at 1 again, and the stored bastion radius and ship times are forgotten.
void Soldiers::disposeAll() { std::exchange(state(), {}); }

void Soldiers::addSoldier(Soldier* unit) {
  unit->recordAction(ActionDataObject::kEnter, CommandUI::getBattlePassTime());
  unit->setsoldierID(state().nextSoldierID++);
  state().registry.emplace_back(unit);
}

void Soldiers::tick(int battleTime) {
  // Entering comes first, so a replay unit that is due now is also ticked in this pass.
  enterWaiting(battleTime);
  showDropShip(battleTime);
  const auto& units = state().registry;
  // An index survives when the vector moves its contents, an iterator would not. The size is read
  // again each round, so a unit summoned in this pass is ticked in it too.
  for (size_t index = 0; index < units.size(); ++index)  // summons make the list grow
    if (!units[index]->isDead()) units[index]->tick(battleTime);
}

void Soldiers::checkIsDieWhenReplay(int battleTime) {
  // The loop runs over a copy, so the registry may change while units are checked.
  for (Soldier* unit : living([](const Soldier* unit) { return true; }))
    unit->checkIsDieWhenReplay(battleTime);
}

// --- Living units

template <class Test>
Soldiers::Found Soldiers::living(Test test) {
  Found found;
  for (Soldier* unit : state().registry)
    if (!unit->isDead() && test(unit)) found.push_back(unit);
  return found;
}

Soldiers::Found Soldiers::inField() {
  BaseBody* body = shownBody();
  return body ? Found(body->getinWorldSoldier().begin(), body->getinWorldSoldier().end()) : Found();
}

Soldiers::Found Soldiers::getAllUnDieSoldiersByOwner(bool attackers) {
  return living([&](const Soldier* unit) { return unit->isAttacker() == attackers; });
}

Soldiers::Found Soldiers::getAllEnemySoldiers() {
  return living([](const Soldier* unit) { return !unit->isAttacker() && !unit->isHidden(); });
}

Soldiers::Found Soldiers::searchAllEnemyInScale(const Soldier* target, float radius) {
  if (!target) return {};
  // A living target is part of its own result, being at distance 0 from itself.
  return living([&](const Soldier* other) {
    return other->isAttacker() == target->isAttacker() &&
           other->getBeAttackPoint().distance(target->getBeAttackPoint()) <= radius;
  });
}

Soldiers::Found Soldiers::searchEnemyInScale(const Soldier* unit, float radius) {
  // Unlike the search above, this one needs a unit that is not null, and measures from its
  // position instead of its attack point.
  return living([&](const Soldier* other) {
    return other->isAttacker() != unit->isAttacker() && !other->getisfly() &&
           other->getBeAttackPoint().distance(unit->position()) <= radius;
  });
}

// --- Targets

float Soldiers::noticeRadius(const Soldier* unit, bool attacker, int range) {
  // Attackers notice within their full range, visible defenders within half of it, rounded down:
  // 25 becomes 12.
  if (attacker || !unit->isHidden()) return static_cast<float>(attacker ? range : range / 2);
  int& radius = state().bastionRadius;
  if (unit->kind().isHero()) radius = range / 2;
  // At -1 the radius is not known yet. The value of the first bastion is then kept in the state
  // for later calls. Without a bastion -1 is returned, and no distance lies within that.
  if (radius == -1 && shownBuildingSystem())
    if (const auto bastions = shownBuildingSystem()->allOf<DVAllianceBuilding>(); !bastions.empty())
      radius = bastions[0]->getrCfg();
  return static_cast<float>(radius);
}

// One pass over the units finds the nearest candidate, then attackers look at buildings too. The
// order of choice is a favourite building, a unit in range, another building. Healers stop
// earlier, with a companion. Null means that nothing fits.
DVBaseUnit* Soldiers::findTarget(const Soldier* unit, int targetType, bool attacker, bool healer, int range) {
  const auto place = [&](const Node* node) {
    // For a hidden unit both ends of a distance are converted, so they are compared in the same
    // coordinates.
    return unit->isHidden() && !healer ? Pathing::fromISOPixel(node->position()) : node->position();
  };
  const Point here = place(unit);
  const float radius = healer ? 0 : noticeRadius(unit, attacker, range);
  Nearest<Soldier> nearest, wounded;
  for (Soldier* other : state().registry) {
    // The comparison keeps enemies for a fighter and its own side for a healer: a healing attacker
    // meets another attacker, true != true is false, and the candidate stays.
    if (other == unit || (other->isAttacker() == attacker) != healer || !mayBeTarget(other, targetType))
      continue;
    const float distance = here.distance(place(other));
    // A healer has no limit of distance, which is why its radius can be 0.
    if (healer || distance <= radius) nearest.offer(other, distance);
    if (healer && other->getlife() < other->getlifeBase()) wounded.offer(other, distance);
  }
  // With nobody hurt a healer gets its nearest companion, so it has someone to go to; alone it
  // gets null.
  if (healer) return wounded.found ? wounded.found : nearest.found;
  if (!attacker || !shownBuildingSystem()) return nearest.found;

  Nearest<DVBuilding> favourite, any;
  for (DVBuilding* building : shownBuildingSystem()->getFlyTargetBuilding())
    if (!building->isDead())
      (isFavourite(unit, building) ? favourite : any)
          .offer(building, unit->position().distance(building->position()));
  // A favourite wins at any distance: one at 900 goes before an enemy unit at 50.
  if (favourite.found) return favourite.found;
  // The cast gives both branches the common base type, which the conditional needs.
  return nearest.found ? static_cast<DVBaseUnit*>(nearest.found) : any.found;
}

bool Soldiers::hasFavBuild(const Soldier* unit) {
  const DVBuildingSystem* base = shownBuildingSystem();
  if (!base || unit->getfaveAttack().empty()) return false;
  // A unit that blows up looks through getAllBuildings, others through the same list as
  // `findTarget`.
  return std::ranges::any_of(unit->kind().blowsUp() ? base->getAllBuildings() : base->getFlyTargetBuilding(),
                             [&](const DVBuilding* building) {
                               return !building->isDead() && unit->prefers(building->category().id);
                             });
}

bool Soldiers::isFreeSoldier(const Soldier* unit) { return canBeCalledAway(unit) && !hasFavBuild(unit); }

void Soldiers::callHelp(const Soldier* unit) {
  // Attackers alone are called. The unit itself is left out by its id, and whoever still has a
  // favourite building standing keeps its plan.
  for (Soldier* other : getAllUnDieSoldiersByOwner(true))
    if (other->getsoldierID() != unit->getsoldierID() &&
        other->position().distance(unit->position()) <= kHelpRadius && isFreeSoldier(other))
      other->setRefindTarget();
}

void Soldiers::noticeSameTargetSoldiersReFindTarget(const Soldier* unit) {
  for (Soldier* other : getAllUnDieSoldiersByOwner(true)) {
    const DVBuilding* wall = other->getbuildingTarget();
    // The null test must come before the category is asked. Flyers and units that blow up keep
    // their target.
    if (other->getisfly() || other->kind().blowsUp() || !wall || !wall->is(Category::Wall)) continue;
    // Attackers busy at another wall within 100 of the unit search again; those at the unit's own
    // wall are not asked.
    if (wall != unit->getbuildingTarget() && other->position().distance(unit->position()) <= kBreachRadius)
      other->setRefindTarget();
  }
}

// --- The defender's reinforcements

void Soldiers::setAllianceHide() {
  // Parked units stay in the registry, but `mayBeTarget` turns them down from now on.
  for (Soldier* unit : state().registry)
    if (unit->isHidden()) unit->park();
}

void Soldiers::addAllianceDieSoldier(Soldier* unit) {
  auto& fallen = state().fallenReinforcements;
  // A unit reported twice is counted once.
  if (std::ranges::find(fallen, unit, &RefPtr<Soldier>::get) == fallen.end()) fallen.emplace_back(unit);
}

void Soldiers::getAllianceDieSoldierJson(Json::Value& record) {
  // The list is emptied in the same step, so no fallen unit is counted in two calls. The old list
  // lives until the loop ends and keeps its units alive.
  for (const Soldier* unit : std::exchange(state().fallenReinforcements, {})) {
    Json::Value& count = json::into(record, "fbastion", unit->getname(), std::to_string(unit->getlevel()));
    // Units of equal name and level share one number: three fallen c1 of level 5 add 3 under "c1",
    // "5".
    count = json::toInt(count) + 1;
  }
}
