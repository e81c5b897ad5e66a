// The guide that has the player buy, wear and strengthen a piece of equipment. It lies on top of the HUD and
// begins anew each time.
#pragma once

#include "Classes/ui/tutorial/GuideOverlay.h"

class EquipmentGuideView : public GuideOverlay {
 public:
  CREATE(EquipmentGuideView)
  bool init() override;
  void onExit() override;
  void taskPlanByIndex(int step) override;

 private:
  void check() override;
};
