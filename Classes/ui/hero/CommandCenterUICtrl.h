// The panel of the command centre.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class CommandCenterUICtrl : public DVUIController {
 public:
  static CommandCenterUICtrl* create();
};
