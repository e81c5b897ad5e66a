// The base for which a model fights: its commanders, buffs and goods count for the model, whatever base is on
// screen. A model is told when it is made.
#pragma once

#include "Classes/core/army/CommanderEffect.h"
#include "engine/base/Object.h"

class BaseBody;
class DVBuffInfo;
class ItemConfig;
class SoldierConfig;

class Home {
 public:
  explicit Home(BaseBody* base);  // null: the player's own base
  BaseBody* base() const { return base_.get(); }
  bool isOwn() const;

  SoldierConfig* army() const;
  ItemConfig* items() const;
  CommanderEffect commanders(int soldierClass) const;     // nothing without an army
  float buff(float (DVBuffInfo::*factor)() const) const;  // 1 without buffs

 private:
  engine::WeakPtr<BaseBody> base_;
};
