// The headquarters: its level decides what else may be built, what an attack costs and how far heroes rise.
#pragma once

#include "Classes/buildings/DVBuilding.h"

class DVBuildingStatusTip;
class DVBuildingSystem;

// What the player's headquarters and the alliance's have in common.
class DVHeadquarters : public DVBuilding {
 public:
  int getErrorCodeWithFullBuilding(const std::string& kind) const;  // see fullBuildingCode
};

class DVBasement : public DVHeadquarters {
 public:
  DVBasement();
  ~DVBasement() override;
  void setLevel(int level) override;
  void showBuildingTip() override;
  void hiddenBuildingTip() override;
  void showAllianceBuffIcon();
  void limitBuildings(DVBuildingSystem* buildings) const;  // by its level and the VIP level
  PROPERTY(int, BattleCost, 0)

 private:
  void limitHeroes() const;
  void tellHud(bool justReached) const;
  void prompt() const;

  RefPtr<DVBuildingStatusTip> noticeTip_;
};
