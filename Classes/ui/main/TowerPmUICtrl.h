// The gems of a tower: five sockets beside the bag. The bag changes at once; the tower and the server hear of
// the sockets when the panel or the game is left. A gem's key is its type and level: "d1-3".
//
//   TowerPmUICtrl::pushLayerWithBuilding(tower);
//   openOnHud(TowerPmUICtrl::shared(), hud::kTowerGems);
#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/shop/ItemTips.h"

class DVDiamondTips;
class DVTower;

class TowerPmUICtrl : public DVUIController {
 public:
  static void pushLayerWithBuilding(DVTower* tower);
  static TowerPmUICtrl* shared();

  CREATE(TowerPmUICtrl)
  bool init() override;
  bool touchBegan(Touch* touch) override;
  void closeMenu(Node* sender) override;
  void sendGems();  // what has changed since the last time: the panel or the game is being left

  // Puts a gem into its socket, and takes it out of the bag unless it is only drawn anew.
  bool takeDiamondByCateAndName(const std::string& key, bool redrawOnly);
  void takeOffDiamondWithTag(int tag);

 private:
  static constexpr size_t kSocketCount = 5;

  void showMenuWithBuilding(DVTower* tower);
  void putDownDiamond(size_t socket);  // back into the bag
  void refresh();
  void sortDimondKeys();
  void updateTextInfoNode();
  void fillCell(TableCell* cell, int index);
  void cellTouched(TableCell* cell, int index);
  void cancelDiamond(Node* sender);
  void calledIntoSmith(Node* sender);

  std::array<std::string, kSocketCount> gems_, carried_;  // now, and as the tower has them; "" for none
  std::vector<std::string> gemKeys_;                      // of the bag
  WeakPtr<DVTower> tower_;
  WeakPtr<GridView> gemTable_;
  WeakPtr<Node> statNode_;
  WeakPtr<DVDiamondTips> gemTips_;
};

// The bubble that tells of a gem, with the button that sets it or takes it out.
class DVDiamondTips : public Node {
 public:
  CREATE(DVDiamondTips)
  using Node::init;
  bool init(TowerPmUICtrl* target);
  void setInfoWithName(const std::string& key, kDiamondpTipType type);
  void showAt(Point upperRight);
  PROPERTY(int, TargetTag, 0)  // of the socket

 private:
  void doButtonAciton(Node* sender);

  WeakPtr<TowerPmUICtrl> tipTarget_;
  WeakPtr<DVLabel> gemNameLabel_, gemLevelLabel_, gemBonusLabel_, itemLabel_;
  std::string gemKey_;
  kDiamondpTipType tipType_ = kDiamondToSet;
};
