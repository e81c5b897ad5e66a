// The forge: a smithy in which one grid lists all pieces of equipment, worn or not, or all gems. A step costs
// credit, and gold on top keeps the level. No screen opens it.
#pragma once

#include <string>

#include "Classes/STL/ListView.h"
#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"

class EquipmentModel;
class SmithDiamondNode;

class SmithCtrl : public DVUIController {
 public:
  enum Tag {
    kGemTab = 1,
    kEquipmentTab = 2,
    kRate = 3,
    kGoldBox = 4,
    kUpgradeButton = 5,
    kChosenPiece = 101
  };

  CREATE(SmithCtrl)
  bool init() override;

 private:
  Node* makeEquipmentPage();
  void fillCell(TableCell* cell, int index);
  void updateRemoveLayerWithEquip(EquipmentModel* piece);  // null for none
  void pieceDone(const std::string& status);

  void selectTabIndex(Node* sender);
  void cellTouched(TableCell* cell, int index);
  void deSelectItem(Node* sender);
  void toggleGou(Node* sender);
  void upgradeEquipment(Node* sender);
  void calledIntoShop(Node* sender);

  TabRow tabs_;
  WeakPtr<SmithDiamondNode> gems_;
  WeakPtr<GridView> grid_;
  WeakPtr<Node> bench_;
  RefPtr<EquipmentModel> piece_;
  bool useGold_ = false;
};
