// The VIP window.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class VipUICtrl : public DVUIController {
 public:
  static VipUICtrl* create();
};
