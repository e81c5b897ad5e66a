// Asks the alliance for troops.
#pragma once

#include "Classes/ui/common/SmallDialog.h"

class ApplyAllianceSoldier : public SmallDialog {
 public:
  static ApplyAllianceSoldier* create();
};
