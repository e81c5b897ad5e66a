/*
 * Adds the attacking side to a building's battle numbers. `create` has `setUp` fill life and
 * defense, then stores the attack values; when this building hits, the target asks `dealDamage`
 * for the raw damage and calls `showCrit` on a crit.
 */
#include "Classes/battle/BattleBaseAttackBuilding.h"

#include <cmath>

#include "Classes/buildings/DVBuilding.h"

BattleBaseAttackBuilding* BattleBaseAttackBuilding::create(Node* body, const std::string& category,
                                                           const std::string& name, float life,
                                                           float maxLifeCfg, float defense, int bid,
                                                           float crit, int damage, float bombRange,
                                                           int attackRange, int damageLevelOne) {
  auto* building = ReleasePool::add(new BattleBaseAttackBuilding);
  building->setUp(body, category, name, life, maxLifeCfg, defense, bid);
  building->crit_ = crit;
  building->damage_ = damage;
  building->bombRange_ = bombRange;
  building->attackRange_ = attackRange;
  building->DamageLevelOne_ = damageLevelOne;
  return building;
}

float BattleBaseAttackBuilding::dealDamage(float factor) {
  constexpr int kMostGrowth = 50;
  const float raw = static_cast<float>(damage_) * factor;
  if (DamageAddpersent_ == 0) return raw;
  // With a factor of 1.2 and a count of 3, a raw 100 becomes 100 * 1.2 * 1.2 = 144. The count
  // rises after it is used and stops at 51, which holds the exponent at 50. A call made just to
  // look at the damage would count as a hit.
  const double growth = std::pow(double{DamageAddpersent_}, damageAddNum_ - 1);
  if (damageAddNum_ <= kMostGrowth) ++damageAddNum_;
  return static_cast<float>(raw * growth);
}

void BattleBaseAttackBuilding::showCrit() const {
  const auto* building = dynamic_cast<DVBuilding*>(getbody());
  if (building && building->is(Category::Tower)) showCritAt(building->getProgressPoint().y);
}
