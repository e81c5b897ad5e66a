// The card that orders one kind on a production page, again and again while it is held.
#pragma once

#include "Classes/STL/DVMenuItemLongTouch.h"
#include "Classes/ui/army/ArmyKind.h"

class DVSoldierLevelStar;

class DVSoldierButton : public DVMenuItemLongTouch {
 public:
  CREATE(DVSoldierButton)
  using DVMenuItemLongTouch::init;
  bool init(ArmyKind kind, bool unlocked, Callback<Node*> order, Callback<ArmyKind> showInfo);
  static Point placeOf(int rank);

  ArmyKind kind() const { return kind_; }
  bool getIsUnlocked() const { return unlocked_; }
  void switchOff();  // the server has not released the kind
  void refresh();    // its level has risen

 private:
  void addPrice();

  ArmyKind kind_;
  bool unlocked_ = false;
  WeakPtr<Label> text_, price_;
  WeakPtr<DVSoldierLevelStar> badge_;
  WeakPtr<Node> info_;
};
