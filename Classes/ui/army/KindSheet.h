// The upper part of a page about one kind: portrait, level, grade and equipment on the left, bars and facts
// on the right.
#pragma once

#include <vector>

#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/army/KindStats.h"

class DVSoldierLevelStar;
class PXProgressTimer;

class KindSheet : public Node {
 public:
  CREATE(KindSheet)
  using Node::init;
  bool init(ArmyKind kind, StatView view);

  void refreshInfo();
  void showUpgradePercentpageAfterDelay();  // the next level's part of the bars grows once more

 private:
  std::vector<StatBar> stats() const;
  void showBars();
  void setPercentpage2();
  void showFacts();
  void showEquipment(const SoldierModel& troop);

  ArmyKind kind_;
  StatView view_ = StatView::Info;
  WeakPtr<Label> title_;
  WeakPtr<DVSoldierLevelStar> badge_;
  std::vector<WeakPtr<PXProgressTimer>> bars_;
};
