/*
 * Gives a unit its attack values and keeps the battle record in step when it is a hero. On
 * creation the numbers pass through setDamage, which writes the first entry; after that, a hit
 * that beAttacked doesn't see refused writes another with the life that is left. The side of the
 * body decides which of two record calls takes the entry, and outside a running battle nothing is
 * recorded.
 */
#include "Classes/battle/BattleBaseSoldier.h"

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/core/Ratio.h"

BattleBaseSoldier* BattleBaseSoldier::create(const std::string& category, const std::string& name, float life,
                                             float maxLifeCfg, float defense, float damage, float crit,
                                             float defRdc, float range, Soldier* body) {
  auto* unit = ReleasePool::add(new BattleBaseSoldier);
  unit->setCatefory(category, name, life, maxLifeCfg, defense, body);
  // Must come before setDamage, whose recordHero reads hero_ as well as the body and name set
  // above.
  unit->hero_ = unitKind(name).isHero();
  unit->setDamage(damage, crit, defRdc, range);
  return unit;
}

Soldier* BattleBaseSoldier::soldier() const { return static_cast<Soldier*>(getbody()); }

void BattleBaseSoldier::setDamage(float damage, float crit, float defRdc, float range) {
  damage_ = damage;
  crit_ = crit;
  DefRdc_ = defRdc;
  range_ = range;
  recordHero();
}

void BattleBaseSoldier::recordHero() const {
  BattleRecordMgr* record = BattleRecordMgr::running();
  if (!hero_ || !record || !soldier()) return;
  const auto include = soldier()->isAttacker() ? &BattleRecordMgr::includeHeroLifeById
                                               : &BattleRecordMgr::includeFheroLifeById;
  (record->*include)(soldier()->getbid(), getname(), life_, truncated(maxLifeCfg_), truncated(damage_),
                     truncated(range_));
}

HitResult BattleBaseSoldier::beAttacked(BattleBaseElement* attacker, float factor) {
  // Called for its crit roll, not its answer: the hit below uses that roll.
  beAttackedToReturnAttackDamage(attacker, factor);
  const HitResult result = beAttackedAndAttackDamagePersent(attacker, factor);
  if (result != kHitRefused) recordHero();
  return result;
}

// Drops the fraction that dealDamage keeps: 25 * 1.5 gives 37 here and 37.5 there.
float BattleBaseSoldier::predictDamage(float factor) const {
  return static_cast<float>(truncated(damage_ * factor));
}

void BattleBaseSoldier::showCrit() const {
  constexpr float kAboveFeet = 40;
  showCritAt(kAboveFeet);
}

void BattleBaseSoldier::destroyed() {
  BattleLogic* battle = BattleLogic::running();
  if (battle && getbody()) battle->dieSoldierAddPosition(getbody()->position().x, getbody()->position().y);
}
