// A new name for the player.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class RenamedPanel : public DVUIController {
 public:
  static RenamedPanel* create(const std::string& name);
};
