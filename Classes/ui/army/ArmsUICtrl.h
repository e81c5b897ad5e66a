// The troop window: a page for each barracks and for the missile base, and two arrows that slide between
// them.
#pragma once

#include <vector>

#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/common/DVUIController.h"

class DVBuilding;
class QueuePage;

class ArmsUICtrl : public DVUIController {
 public:
  static ArmsUICtrl* create(DVBuilding* building);  // null for one that produces nothing
  static ArmsUICtrl* shared();
  using DVUIController::init;
  bool init(DVBuilding* building);

  void closeMenu(Node* sender) override;
  virtual bool getIsBarrack() const;
  virtual bool getIsScroll() const { return leavingPage_.get(); }
  void setArrowVisile(bool visible);

 private:
  void leftMoveRight(Node* sender) { slide(1); }
  void leftMoveLeft(Node* sender) { slide(-1); }
  void slide(int way);
  void moveEnd();
  bool addPage(DVBuilding* building);

  std::vector<WeakPtr<DVBuilding>> buildings_;
  int index_ = 0;
  WeakPtr<Node> container_, arrowMenu_;
  PageArrows arrows_;
  WeakPtr<QueuePage> currentPage_, leavingPage_;
};
