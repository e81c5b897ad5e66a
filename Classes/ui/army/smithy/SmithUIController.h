// The smithy: a tab for equipment and one for gems. It opens on the first, and goes on the HUD.
#pragma once

#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"

class DVTower;
class SmithDiamondNode;

class SmithUIController : public DVUIController {
 public:
  static constexpr int kEquipNodeTag = 1101;

  static SmithUIController* create();
  bool init() override;

  void doItemEquip();
  void doItemDiamond();
  // The tower from whose gems the player has come; closing the smithy leads back there.
  virtual DVTower* getTowerBuilding() const;
  virtual void setTowerBuilding(DVTower* tower);

  void closeMenu(Node* sender) override;  // not while gems are seen being combined
  void closeMenu2(Node* sender) { DVUIController::closeMenu(sender); }

 private:
  TabRow tabs_;
  WeakPtr<SmithDiamondNode> gems_;
  WeakPtr<DVTower> tower_;
};
