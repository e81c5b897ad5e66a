// The help pop-up behind the help buttons of single screens: a title and one list, "KEY_content_1" …
#pragma once

#include <string>

#include "Classes/ui/common/DVUIController.h"

class HelpInfoUIController : public DVUIController {
 public:
  CREATE(HelpInfoUIController)
  using DVUIController::init;
  virtual bool init(const std::string& titleKey, const std::string& contentKey, int count);
};
