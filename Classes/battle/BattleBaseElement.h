// The numbers with which a building or a unit takes part in a battle, and the rules of a hit. Its owner makes
// it on entering the battlefield and keeps it; a shot on its way keeps its shooter.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/scene/Node.h"

// What every `beAttacked` answers.
enum HitResult { kHitRefused = -1, kHitAlive = 0, kHitBelowHalf = 1, kHitDestroyed = 2 };

class BattleBaseElement : public Object {
 public:
  static BattleBaseElement* create(const std::string& category, const std::string& name, float life,
                                   float maxLifeCfg, float defense, Node* body);
  bool setCatefory(const std::string& category, const std::string& name, float life, float maxLifeCfg,
                   float defense, Node* body);

  Node* getbody() const { return body_; }
  void setbody(Node* body) { body_ = body; }
  const std::string& getname() const { return name_; }
  void setname(const std::string& name) { name_ = name; }
  const std::string& getcategory() const { return category_; }  // "soldiers" for units and strikes
  void setcategory(const std::string& category);
  PROPERTY(int, life, 0)
  PROPERTY(Point, unitPosition, Point())
  PROPERTY(float, maxLifeCfg, 0)
  PROPERTY(float, defense, 0)
  PROPERTY(float, DefRdc, 0)  // what its commanders take off a hit, as a fraction
  PROPERTY(bool, IsBeenEffect, false)
  PROPERTY(float, BeebEffectDamage, 0)               // every hit is so much stronger, as a fraction
  Color getWallColor() const { return wallColor_; }  // the body's, as it entered the battle
  bool isUnit() const { return unit_; }

  virtual bool isCrit() const { return false; }  // rolls
  // Applies one hit; a negative factor heals.
  HitResult beAttackedAndAttackDamagePersent(BattleBaseElement* attacker, float factor);
  // The fraction of the maximum life that the hit would take. Rolls the crit that a unit's next hit uses.
  float beAttackedToReturnAttackDamage(BattleBaseElement* attacker, float factor);
  virtual HitResult beAttackToKillSelf();
  float lifePersent() const;

 protected:
  // As the attacker: the damage before the target's defence, and where the word "crit" rises.
  virtual float dealDamage(float factor) { return 0; }
  virtual float predictDamage(float factor) const { return 0; }
  virtual void showCrit() const {}
  virtual void destroyed() {}  // as the target: what its end brings about

  void showCritAt(float height) const;
  bool rollCrit(float percent) const;

 private:
  float throughDefense(float raw) const;

  WeakPtr<Node> body_;
  std::string name_, category_;
  Color wallColor_;
  bool unit_ = false, critPending_ = false;
};
