// The level badge on the icon of a troop, a missile, a piece of equipment, a hero or a commander.
#pragma once

#include <functional>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"

class DVSoldierLevelStar : public Sprite {
 public:
  static DVSoldierLevelStar* create(int level);  // below 1 it shows 1
  bool initWithCommander(int level);

  void setLevel(int level);
  int getLevel() const { return level_; }
  // Of a troop or missile: shows what `level` says, also after the training centre has raised it.
  void follow(std::function<int()> level);
  void setIsCommander(bool commander);  // the picture changes with it

 private:
  void refresh() { setLevel(followed_()); }

  int level_ = 1;
  std::function<int()> followed_;
  WeakPtr<Label> number_;
};

DVSoldierLevelStar* addLevelStar(Node* parent, int level, Point place, int z = 3);
