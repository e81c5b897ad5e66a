// The animations of shots, hits and explosions, built once for the kinds of towers and mines that take part.
#pragma once

#include <array>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Animation.h"

enum class WeaponAnimation {
  None,
  BuildingBoomAnimation,
  // A tower's animation is its hit, except for the beams of t5 and t6 and the shot of t8.
  T2Animation,
  T3Animation,
  T4Animation,
  T5Animation,
  T5Animation_1,  // the hit
  T6Animation,
  T6Animation_2,  // the hit
  T6Animation_1,  // the muzzle
  T7Animation,
  T8Animation,
  _land1Animation,
  _land2Animation,
  _land3Animation,
  _land4Animation,
  _land5Animation,
  Count,
};

class DVWeaponsSystem : public Object {
 public:
  static DVWeaponsSystem* shareInstance();
  static void freeWeaponsMember();  // the next `shareInstance` starts anew

  void addAnimationCath(int towerKind, int mineKind);  // by their numbers; 0 for none
  Animation* animation(WeaponAnimation which) const { return animations_[static_cast<size_t>(which)]; }
  Animation* getBuildingBoomAnimation() const { return animation(WeaponAnimation::BuildingBoomAnimation); }

 private:
  void initWeaponsSystem();

  std::array<RefPtr<Animation>, static_cast<size_t>(WeaponAnimation::Count)> animations_;
};

// Never null: one that is not cached, as for a shot that lands after the battle, has no frames.
Animation* weaponAnimation(WeaponAnimation which);
