#include "Classes/ui/hero/HeroUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

HeroUICtrl* HeroUICtrl::shared() { return OpenWindow<HeroUICtrl>::shared(); }
HeroUICtrl* HeroUICtrl::create(DVBuilding* building) {
  NOT_BUILT();
  return {};
}
void HeroUICtrl::doRecruitItem() { NOT_BUILT(); }
DVMyHero* HeroUICtrl::getMyHero() const {
  NOT_BUILT();
  return {};
}
