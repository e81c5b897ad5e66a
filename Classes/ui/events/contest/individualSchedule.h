// The knock-out rounds of the contest: which day it is, a tab a round, and the way to each round's pairs.
#pragma once

#include <json/value.h>

#include "Classes/STL/DVLabel.h"
#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"

class individualSchedule : public DVUIController {
 public:
  CREATE(individualSchedule)
  static individualSchedule* shared();
  bool init() override;
  void reloadTabelView(const Json::Value& reply);

 private:
  void addDays();
  int latestRound() const;
  void showRound(int round);
  void itemAction(Node* tab);
  void visitAction();
  void closeAction();

  Json::Value rounds_;
  TabRow tabs_;
  RefPtr<DVLabel> roundTitle_;
  RefPtr<Node> versus_, progress_;
};

// The pairs of one round; a name leads to that player's base.
class scheduleNode : public DVUIController {
 public:
  static scheduleNode* createwithjson(const Json::Value& entries, int round);

 private:
  void dovisit(Node* button);
  Json::Value entries_;
};
