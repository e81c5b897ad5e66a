// The strip of troop kinds in the smithy, in two rows: a tap chooses the troop that is equipped.
#pragma once

#include <cmath>

#include "Classes/STL/IconGrid.h"
#include "engine/nodes/Sprite.h"

class SmithEquipNode;

class SmithSoldierIcon : public Sprite {
 public:
  CREATE(SmithSoldierIcon)
  bool init(int id, bool locked);
  int getMyId() const { return id_; }  // 1 for "c1"
  bool getIsLock() const { return locked_; }

 private:
  using Sprite::init;

  int id_ = 0;
  bool locked_ = false;
};

class SmithSoldierLayer : public IconGrid {
 public:
  CREATE(SmithSoldierLayer)
  bool init(SmithEquipNode* target);
  bool touchBegan(Touch* touch) override;

 protected:
  float dragLength(Point way) const override { return std::abs(way.x); }  // its rows lie close together

 private:
  using IconGrid::init;
  void doSoldierButton(Node* icon);

  WeakPtr<SmithEquipNode> target_;
  WeakPtr<Node> highlight_;
};
