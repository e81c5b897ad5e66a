// An equipment page for the training centre: a page for each troop kind on the left, the bag on the right. No
// window opens it.
#pragma once

#include <string>
#include <vector>

#include "Classes/ui/army/smithy/EquipPage.h"
#include "engine/base/Property.h"

class TroopOutfit;

// One troop: its picture, name, level, values and slots.
class DVEquipLeftNode : public Node {
 public:
  CREATE(DVEquipLeftNode)
  virtual bool init(Callback<Node*> slotTapped, int index);
  SoldierModel* getSoldierModel() const;
  TroopOutfit* getOutfit() const { return outfit_; }
  void setMenuItemEnable(bool enabled);  // the slots
  void refreshLvInfo();                  // with the values and the slots

  PROPERTY(std::string, SType, "")  // "c3"
  PROPERTY(int, ALv, 0)
  PROPERTY(float, AtkAdd, 0)
  PROPERTY(float, DefAdd, 0)
  PROPERTY(float, LifeAdd, 0)
  PROPERTY(float, SpeedAdd, 0)

 private:
  using Node::init;

  int index_ = 1;
  WeakPtr<TroopOutfit> outfit_;
  WeakPtr<Label> title_;
  WeakPtr<Node> badge_;
};

class DVEquipNode : public EquipPage {
 public:
  static constexpr int kTroopsTag = 2222;

  CREATE(DVEquipNode)
  bool init() override;
  virtual DVScrollLayer* getLeftLayer() const { return troops_; }
  void setContainAtId(int page);  // from 1
  void showEquipLeftNodeWithId(int page);
  void showLeftRightArrowWithId(int page);
  void changeSoldierWithType(const std::string& kind) {}
  void pageChanged(Node* sender) override;

 private:
  DVEquipLeftNode* shownPage() const;  // null without troops
  SoldierModel* troop() const override;
  void outfitChanged() override;
  void foundNothingBetter() override;

  void takeOffEquip(Node* slotButton);
  void leftMoveLeft(Node* sender) { troops_->moveToLeft(); }
  void leftMoveRight(Node* sender) { troops_->moveToRight(); }

  int page_ = 0;
  WeakPtr<DVScrollLayer> troops_;
  std::vector<WeakPtr<DVEquipLeftNode>> pages_;
  WeakPtr<Node> leftArrow_, rightArrow_;
};
