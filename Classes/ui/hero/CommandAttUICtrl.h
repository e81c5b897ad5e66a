// The window of one hero in the command centre: a tab for the commander in him, one for the fighter.
#pragma once

#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/hero/HeroRules.h"

class CommandAttUICtrl : public DVUIController {
 public:
  CREATE(CommandAttUICtrl)
  static CommandAttUICtrl* shared();
  using DVUIController::init;
  bool init(HeroModel* hero, int position);

  void doCommanderAttItem() { tabs_.select(0); }
  void doHeroAttItem();
  void doGoBack(Node* sender);  // to the chooser of that position
  void breakHeroesFromChoose(const HeroList& chosen);

 private:
  RefPtr<HeroModel> hero_;
  int position_ = 0;
  TabRow tabs_;
};
