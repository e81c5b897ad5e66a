// The message centre: awards, notices, guide and friends behind tabs, to which scripts add their own.
#pragma once

#include "Classes/ui/common/TabUIController.h"

class MessageUICtrol : public TabUIController {
 public:
  // A tab's page has its tag + 100.
  enum Tab {
    kNewAward = 101,
    kDailyAward = 102,  // a script's
    kGuide = 104,
    kFriends = 105,
    kActiveNotice = 1101,
    kEliteStages = 11219,
    kFullSpeed = 11230,
  };

  CREATE(MessageUICtrol)
  bool init() override;
  void doButtonAction(Node* sender) override;
  bool doButtonActionDefault();  // false without a tab
  void showFriendNode();

  // The award has been claimed.
  void getNewDailyAward() { setIsShowAttention(kNewAward, false); }
  void getDailyAward() { setIsShowAttention(kDailyAward, false); }

 private:
  void addPage(Tab tab, const char* title, Node* page, bool attention = false);
};
