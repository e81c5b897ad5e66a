// The hero-hall panel.
#pragma once

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class DVBuilding;
class DVMyHero;

class HeroUICtrl : public DVUIController {
 public:
  static HeroUICtrl* shared();
  static HeroUICtrl* create(DVBuilding* building);
  void doRecruitItem();
  DVMyHero* getMyHero() const;
};
