// The technology page of the alliance window: the research list and the donations, on a tab each.
#pragma once

#include <json/value.h>

#include "Classes/STL/TabRow.h"

class AllianceTechDonateNode;
class AllianceTechListNode;

class AllianceTechNode : public Node {
 public:
  static AllianceTechNode* createWithData(const Json::Value& alliance);
  bool initWithData(const Json::Value& alliance);

  void onTouchMenuList(Node* sender = nullptr);
  void onTouchMenuDonate(Node* sender = nullptr);
  void showHelpInfo(Node* sender = nullptr);

 private:
  TabRow tabs_;
  WeakPtr<AllianceTechListNode> list_;
  WeakPtr<AllianceTechDonateNode> donations_;
};

// The strip at the head of both tabs; hands back the label of the amount.
Label* addContributionStrip(Node* page);
int ownContribution();
