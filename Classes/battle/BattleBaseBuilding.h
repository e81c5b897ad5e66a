// A building's numbers in battle; its hits go into the battle record.
#pragma once

#include "Classes/battle/BattleBaseElement.h"

class BattleBaseBuilding : public BattleBaseElement {
 public:
  static BattleBaseBuilding* create(Node* body, const std::string& category, const std::string& name,
                                    float life, float maxLifeCfg, float defense, int bid);

  PROPERTY(int, bid, 0)
  PROPERTY(int, initLife, 0)

  HitResult beAttacked(BattleBaseElement* attacker, float factor);
  HitResult beAttackToKillSelf() override;
  // Cracks are counted: a wall takes so much more damage until every strike that cracked it has ended.
  void crack(float moreDamage);
  void releaseCrack();

 protected:
  void setUp(Node* body, const std::string& category, const std::string& name, float life, float maxLifeCfg,
             float defense, int bid);
  void destroyed() override;
  bool isHeadquarters() const { return headquarters_; }

 private:
  void recordLife() const;

  int cracks_ = 0;
  bool headquarters_ = false, counted_ = false;
};
