// One shot of a tower: it flies as its tower's kind says, hits when it arrives, and removes itself. The hit
// needs no contact, and is made even when the tower has fallen in between.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"

class DVTower;
class Soldier;
struct TowerKind;

class TowerBullet : public Sprite {
 public:
  CREATE(TowerBullet)
  TowerBullet();
  ~TowerBullet() override;

  // To be called once the bullet is on the map.
  void shootWithHolder(DVTower* tower, Soldier* target, int sector, Point muzzle);

 private:
  void setbulletType(int sector, Point from);
  Action* flyStraight();
  Action* flyArc(float seconds, Point end, float rise, float tiltTime, float endTiltShare);
  void flyShell();
  void flyMissile();
  void flyBurst(int sector);
  void shine();
  void addSmokeTrail();
  void tick(MoveAction* flight);
  Point burstEnd() const;
  void arriveAfter(Action* flight, float impactScale);

  void buckleBlood();
  bool hit(Soldier* unit);
  void hitArea();
  void hitSeveral();

  const TowerKind* kind_ = nullptr;
  RefPtr<DVTower> tower_;
  RefPtr<Soldier> target_;
  Point origin_, impact_;  // the tower, and the target's hit point when the shot was fired
  bool arcs_ = false;
};
