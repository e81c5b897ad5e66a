// The panel in which hero points buy raises of one of a commander's attributes.
#pragma once

#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/hero/HeroWidgets.h"

class IntegralAddAttCtrl : public DVUIController {
 public:
  CREATE(IntegralAddAttCtrl)
  using DVUIController::init;
  bool init(HeroModel* hero);
  void closeMenu(Node* sender) override;  // the commander's window too

 private:
  void addRow(int line);
  // Follows line_: the raises already bought of the attribute that is chosen now.
  int getAtkUpTimes() const { return (hero_.get()->*kCommanderLines[line_].raises)(); }
  // The price of the whole count, not of its last step.
  int cost() const { return raiseCost(army_->getStateUpCost(), count_, getAtkUpTimes()); }
  bool passesLimit() const;
  void updateLabelString();
  void updateProgress();

  void doAddItem(Node* sender);
  void doLeftItem();
  void doRightItem();
  void doConfirmItem();
  void doGoBack();

  // Both are set once init succeeds, and the methods use them without a test.
  RefPtr<HeroModel> hero_;
  RefPtr<SoldierConfig> army_;
  // line_ runs from 0 to 3 and indexes kCommanderLines and bars_; count_ is chosen but not bought
  // yet, and never below 0.
  int line_ = 0, count_ = 0;
  CommanderBars bars_;
  WeakPtr<Node> selection_, tick_;
  WeakPtr<Label> bonus_, remainder_, countLabel_, points_;
};
