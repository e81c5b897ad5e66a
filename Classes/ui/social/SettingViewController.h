// The settings.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class SettingViewController : public DVUIController {
 public:
  static SettingViewController* create();
};
