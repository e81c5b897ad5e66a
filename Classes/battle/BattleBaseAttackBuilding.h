// The numbers of a tower or a mine in battle.
#pragma once

#include "Classes/battle/BattleBaseBuilding.h"

class BattleBaseAttackBuilding : public BattleBaseBuilding {
 public:
  static BattleBaseAttackBuilding* create(Node* body, const std::string& category, const std::string& name,
                                          float life, float maxLifeCfg, float defense, int bid, float crit,
                                          int damage, float bombRange, int attackRange, int damageLevelOne);

  PROPERTY(int, damage, 0)
  PROPERTY(float, crit, 0)  // per cent
  PROPERTY(float, bombRange, 0)
  PROPERTY(int, attackRange, 0)
  PROPERTY(int, DamageLevelOne, 0)
  // For a tower whose hits grow while it keeps its target: the factor from hit to hit (0: they don't grow),
  // and the hits so far. Each hit raises that count, and the tower sets it to 0 for a new target.
  PROPERTY(float, DamageAddpersent, 0)
  PROPERTY(int, damageAddNum, 0)

  bool isCrit() const override { return rollCrit(crit_); }

 protected:
  float dealDamage(float factor) override;
  void showCrit() const override;
};
