// The animations of shots, hits and explosions, built once for the kinds of towers and mines that take part.
#pragma once

#include <array>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Animation.h"

enum class WeaponAnimation {
  None,
  BuildingBoom,
  T2Hit,
  T3Hit,
  T4Hit,
  T5Beam,
  T5Hit,
  T6Beam,
  T6Hit,
  T6Muzzle,
  T7Hit,
  T8Shot,
  Land1,
  Land2,
  Land3,
  Land4,
  Land5,
  Count,
};

class DVWeaponsSystem : public Object {
 public:
  static DVWeaponsSystem* shareInstance();
  static void freeWeaponsMember();  // the next `shareInstance` starts anew

  void addAnimationCath(int towerKind, int mineKind);  // by their numbers; 0 for none
  Animation* animation(WeaponAnimation which) const { return animations_[static_cast<size_t>(which)]; }
  Animation* getBuildingBoomAnimation() const { return animation(WeaponAnimation::BuildingBoom); }

 private:
  void initWeaponsSystem();

  std::array<RefPtr<Animation>, static_cast<size_t>(WeaponAnimation::Count)> animations_;
};

// Never null: one that is not cached, as for a shot that lands after the battle, has no frames.
Animation* weaponAnimation(WeaponAnimation which);
