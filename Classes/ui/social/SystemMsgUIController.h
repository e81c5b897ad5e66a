// The server's notices and reward mails. Opening it marks the notices as read.
#pragma once

#include "Classes/ui/common/TabUIController.h"

class SystemMsgUIController : public TabUIController {
 public:
  enum Tab { kNoticeTab = 106, kPrizeTab = 107 };

  CREATE(SystemMsgUIController)
  bool init() override;
  void getsystemReward();  // mails wait no longer, or again
};
