// The mails that bring a reward: notices with a button to claim it.
#pragma once

#include "Classes/ui/social/DVNoticeNode.h"

class DVSystemRewardNode : public DVNoticeNode {
 public:
  CREATE(DVSystemRewardNode)
  bool init() override;
  void doButtonAction(Node* sender);  // tag: the row
  static void doSystemRewardRequest(const Json::Value& reward);

 private:
  void fillRow(TableCell* row, int index) override;
};
