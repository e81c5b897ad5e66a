// The training centre's grids of kinds: cards in columns of two, dragged sideways.
#pragma once

#include "Classes/STL/IconGrid.h"
#include "Classes/ui/army/ArmyKind.h"
#include "engine/nodes/Sprite.h"

class KindCard : public Sprite {
 public:
  ArmyKind kind() const { return kind_; }
  bool getIsUnlocked() const { return unlocked_; }
  void refreshInfo();  // draws it anew: it may have been unlocked

 protected:
  void initCard(ArmyKind kind);
  virtual std::string info() const { return unlocked_ ? "" : kind_.lockedText(); }
  virtual void addDetails() = 0;

 private:
  ArmyKind kind_;
  bool unlocked_ = false;
};

class KindGrid : public IconGrid {
 public:
  void refresh();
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

 private:
  std::string info() const override { return kind().statusText(); }
  void addDetails() override;
};

// Troops, missiles and dark troops, to be upgraded.
class DVIconScrollLayer : public KindGrid {
 public:
  CREATE(DVIconScrollLayer)
  using KindGrid::init;
  bool init(Callback<Node*> tapped);
};
