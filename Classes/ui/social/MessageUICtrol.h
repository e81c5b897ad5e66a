// The message centre: awards, notices, guide and friends behind tabs, to which scripts add their own.
#pragma once

#include "Classes/ui/common/TabUIController.h"

class MessageUICtrol : public TabUIController {
 public:
  bool doButtonActionDefault();
  static MessageUICtrol* create();
};
