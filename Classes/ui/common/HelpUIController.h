// The help centre: five tabs of help texts.
#pragma once

#include "Classes/ui/common/TabUIController.h"

class HelpUIController : public TabUIController {
 public:
  CREATE(HelpUIController)
  bool init() override;
};
