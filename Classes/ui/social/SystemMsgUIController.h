// The system message panel.
#pragma once

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class SystemMsgUIController : public DVUIController {
 public:
  static SystemMsgUIController* create();
};
