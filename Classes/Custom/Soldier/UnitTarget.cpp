/*
 * Settles once whether a target is a soldier or a building, so that later calls need only check
 * its node.
 */
#include "Classes/Custom/Soldier/UnitTarget.h"

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/buildings/DVBuilding.h"

UnitTarget::UnitTarget(DVBaseUnit* target) : target_(target) {
  if (!target) return;
  unit_ = target->asSoldier();
  building_ = target->asBuilding();
  node_ = unit_ ? static_cast<Node*>(unit_) : building_;
}

Point UnitTarget::hitPoint() const { return unit() ? unit_->getBeAttackPoint() : position(); }
