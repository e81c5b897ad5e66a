// The running buffs.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class DVBuffUICrol : public DVUIController {
 public:
  static DVBuffUICrol* create();
};
