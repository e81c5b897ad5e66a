// The window of a hero hall, with the tabs "my heroes" and "recruit".
#pragma once

#include <string>

#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"

class DVBuilding;
class DVHeroHall;
class DVMyHero;

class HeroUICtrl : public DVUIController {
 public:
  static HeroUICtrl* shared();
  static HeroUICtrl* create(DVBuilding* building);  // null for anything but a hero hall
  using DVUIController::init;
  bool init(DVHeroHall* hall);

  DVHeroHall* getBuilding() const;
  DVMyHero* getMyHero() const;
  void doMyHeroItem();
  void doRecruitItem();
  void setNodeVisibleFalse();  // while a hero's page covers the window
  void closeMenu(Node* sender) override;

 private:
  void showTab(int index);
  void bringNewHero(DVHeroHall* hall);

  WeakPtr<Node> hall_, myHero_, tabMenu_;
  std::string heroAtOpening_;
  TabRow tabs_;
};

void reopenHallBar();  // of the selected building, if it is a hero hall
void refreshOpenHeroList();
