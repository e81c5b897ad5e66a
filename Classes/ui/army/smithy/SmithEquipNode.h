// The smithy's equipment tab: a troop with its slots on the left; on the right the bag, or the strengthening
// of the chosen slot's piece.
#pragma once

#include <string>

#include "Classes/STL/TabRow.h"
#include "Classes/ui/army/smithy/EquipPage.h"

class SmithUIController;
class StrengthenView;
class TroopOutfit;

class SmithEquipNode : public EquipPage {
 public:
  enum Tag { kBagTab = 101, kStrengthenTab = 102 };

  CREATE(SmithEquipNode)
  virtual bool init(SmithUIController* owner);

  PROPERTY(int, CurSoldierId, 1)
  PROPERTY(int, CurEquipType, 0)  // the chosen slot, from 1; 0 while the troop wears nothing
  void refreshSoldierInfo();
  void jumpVipPrivilege(Node* sender);

 private:
  using EquipPage::init;
  enum Page { kStrengthening, kBag };

  void addRightHalf();
  SoldierModel* troop() const override;
  void outfitChanged() override;
  void chooseSlot(int slot);
  std::string getCurEquipId() const;
  void refreshRightHalf();
  void refreshOutfit();
  void pieceDone(const std::string&);

  void takeOffEquip(Node* slotButton);
  void doBagItem(Node* sender);
  void doStrenghenItem(Node* sender);
  void calledIntoShop(Node* sender);
  void showHelpInfo(Node* sender);

  WeakPtr<SmithUIController> owner_;
  TabRow tabs_;
  WeakPtr<Node> portrait_;
  WeakPtr<TroopOutfit> outfit_;
  WeakPtr<StrengthenView> strengthening_;
};
