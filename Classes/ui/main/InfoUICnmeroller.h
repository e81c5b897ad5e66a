// The information panel of a building. It only reads.
#pragma once

#include "Classes/STL/ListView.h"
#include "Classes/ui/main/BuildingPanel.h"

class InfoUICnmeroller : public BuildingPanel {
 public:
  static void pushLayerWithBuilding(DVBuilding* building, int kind);
  using BuildingPanel::initUICtrl;
  // An overload declared here hides the inherited ones of the same name, so the using-declaration
  // above keeps both forms of initUICtrl callable.
  bool initUICtrl(DVBuilding* building);
  void showMenuWithBuilding(DVBuilding* building, int kind);
  void closeMenu(Node* sender) override;

 private:
  void followBuilding();
  void addDescription(const DVBuilding* building);
  void addCombatFacts(const std::vector<std::string>& facts, bool lower);
  void addVipHousing(const std::string& besideText);
  void addStrip(std::vector<UnitStack> stacks, const char* caption);
  void fillCell(TableCell* cell, int index);

  // Held weakly, so an open panel does not keep the building alive; check that it still exists
  // before each use.
  WeakPtr<DVBuilding> building_;
  WeakPtr<Node> vipHousing_;
  int level_ = 0;
  std::vector<UnitStack> stacks_;
  WeakPtr<ListView> strip_;
};
