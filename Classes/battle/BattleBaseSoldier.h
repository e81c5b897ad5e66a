// A unit's numbers in battle; a hero's go into the battle record. `body` is the Soldier, with its side and
// bid already set.
#pragma once

#include "Classes/battle/BattleBaseElement.h"

class Soldier;

class BattleBaseSoldier : public BattleBaseElement {
 public:
  static BattleBaseSoldier* create(const std::string& category, const std::string& name, float life,
                                   float maxLifeCfg, float defense, float damage, float crit, float defRdc,
                                   float range, Soldier* body);
  void setDamage(float damage, float crit, float defRdc, float range);

  PROPERTY(float, damage, 0)
  PROPERTY(float, crit, 0)  // per cent
  PROPERTY(float, range, 0)
  PROPERTY(int, resPerAttack, 0)

  bool isCrit() const override { return rollCrit(crit_); }
  HitResult beAttacked(BattleBaseElement* attacker, float factor);

 protected:
  float dealDamage(float factor) override { return damage_ * factor; }
  float predictDamage(float factor) const override;
  void showCrit() const override;
  void destroyed() override;

 private:
  Soldier* soldier() const;
  void recordHero() const;

  bool hero_ = false;
};
