// The training centre's grids of kinds: cards in columns of two, dragged sideways.
#pragma once

#include "Classes/STL/IconGrid.h"
#include "Classes/ui/army/ArmyKind.h"
#include "engine/nodes/Sprite.h"

class KindCard : public Sprite {
 public:
  ArmyKind kind() const { return kind_; }
  bool getIsUnlocked() const { return unlocked_; }
  virtual void refreshInfo() = 0;

 protected:
  void initCard(ArmyKind kind);
  Label* getInfoLabel() const { return info_; }

 private:
  ArmyKind kind_;
  bool unlocked_ = false;
  WeakPtr<Label> info_;
};

class KindGrid : public IconGrid {
 public:
  void refreshWithId(ArmyKind kind);

 protected:
  bool initGrid(Callback<Node*> tapped, float firstX);
  void addCard(KindCard* card);  // in the next place

 private:
  float firstX_ = 0;
};

// The card of a kind to upgrade, with its level and with what keeps it from the next one.
class DVTrainButtonIcon : public KindCard {
 public:
  CREATE(DVTrainButtonIcon)
  using KindCard::init;
  bool init(ArmyKind kind);
  void refreshInfo() override;
};

// Troops, missiles and dark troops, to be upgraded.
class DVIconScrollLayer : public KindGrid {
 public:
  CREATE(DVIconScrollLayer)
  using KindGrid::init;
  bool init(Callback<Node*> tapped);
};
