// The settings.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class SettingViewController : public DVUIController {
 public:
  static SettingViewController* create();
  static void bindAcount(Node* sender);  // what the prompt to bind a guest's account leads to
};
