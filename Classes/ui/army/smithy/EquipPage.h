// Base of the pages on which a troop is equipped: the bag with its dots, the card of a piece, and what their
// buttons do. A page says which troop is meant, and redraws it.
#pragma once

#include <string>

#include "Classes/STL/DVScrollLayer.h"
#include "Classes/ui/army/smithy/DVEquipTips.h"

class DVEquipPointControl;
class DVEquipScroll;
class SoldierModel;

class EquipPage : public Layer, public DVEquipTipsListener, public DVScrollLayerDelegate {
 public:
  static constexpr int kBagTag = 423;

  virtual DVEquipTips* getTip() const { return tip_; }
  void equipmentSort();

  void wearEquipWithId(const std::string& id) override;
  void takeOffEquipWithId(const std::string& id) override;
  void showTipsWithSoldier() override;
  void sellEquipToGetCredit(Node* sender) override;
  void pageChanged(Node* sender) override;

 protected:
  void addBag(Node* parent, int pages, Point bestButton, Point firstDot);
  void showWornPiece(const std::string& id, const Node* slotButton, float top);

  virtual SoldierModel* troop() const = 0;  // may be null
  virtual void outfitChanged() = 0;
  virtual void foundNothingBetter() {}

 private:
  void doBestEquip(Node* sender);

  WeakPtr<DVEquipTips> tip_;
  WeakPtr<DVEquipScroll> bag_;
  WeakPtr<DVEquipPointControl> dots_;
};
