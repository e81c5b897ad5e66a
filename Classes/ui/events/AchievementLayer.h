// Achievements and daily tasks.
#pragma once

#include "Classes/ui/common/DVUIController.h"

class AchievementLayer : public DVUIController {
 public:
  static AchievementLayer* create();
};
