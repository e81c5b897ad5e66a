// The tab "my heroes" of a hall: its hero at the left, the others in a grid, and what can be done with the
// selected one.
#pragma once

#include <string>

#include "Classes/STL/DVLabel.h"
#include "Classes/ui/hero/HeroGrid.h"

class DVHeroHall;
class HeroUICtrl;

class DVMyHero : public Node {
 public:
  CREATE(DVMyHero)
  using Node::init;
  bool init(HeroUICtrl* owner);

  std::string getCategory() const { return roster_; }
  DVHeroIcon* getLightHeroIcon() const;
  void refreshBottomInfoWithIcon(DVHeroIcon* icon);  // selects it
  void refreshSoulNumLabel();
  void refreshAfterHeroesInfoChanged();  // and selects the hall's hero
  void setLightIconLevel();              // shows what has become of the selected hero

 private:
  HeroModel* selectedHero() const { return getLightHeroIcon()->getModel(); }
  void doAttackOrAwait();
  void setOnDuty(DVHeroHall* hall, HeroModel* hero, bool onDuty);
  void replaceHallHero(DVHeroHall* hall, HeroModel* hero);
  void doRepair();
  void doShowAttr();
  void clickMainHero();
  void showHelpInfo();

  WeakPtr<HeroUICtrl> owner_;
  RefPtr<SoldierConfig> army_;
  std::string roster_;
  WeakPtr<DVHeroIcon> hallIcon_;
  WeakPtr<DVHeroScrollLayer> grid_;
  WeakPtr<DVLabel> souls_, caption_, dutyText_, repairText_;
  WeakPtr<Button> repair_;
};
