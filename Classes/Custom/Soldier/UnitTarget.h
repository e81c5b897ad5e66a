// What a unit walks to or attacks: another unit, a building, or nothing. It does not keep its object alive.
#pragma once

#include "Classes/buildings/DVBaseUnit.h"
#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class UnitTarget {
 public:
  UnitTarget() = default;
  UnitTarget(DVBaseUnit* target);

  explicit operator bool() const { return node_.get(); }
  bool lives() const { return node_.get() && !target_->isDead(); }
  bool isDestroyed() const { return node_.get() && target_->isDead(); }
  Soldier* unit() const { return node_.get() ? unit_ : nullptr; }
  DVBuilding* building() const { return node_.get() ? building_ : nullptr; }
  Point position() const { return node_.get() ? node_->position() : Point(); }
  Point hitPoint() const;  // a building's is its position

 private:
  WeakPtr<Node> node_;
  DVBaseUnit* target_ = nullptr;  // these three are the same object, and valid while `node_` is
  Soldier* unit_ = nullptr;
  DVBuilding* building_ = nullptr;
};
