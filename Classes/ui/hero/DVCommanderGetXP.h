// Gives the commanders the experience of a battle, and shows it over the report.
#pragma once

#include <vector>

#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/hero/DVHeroIcon.h"

class PXProgressTimer;

class DVCommanderGetXP : public DVUIController {
 public:
  static DVCommanderGetXP* cteate(int xp);
  using DVUIController::init;
  bool init(int xp);

 private:
  struct Commander {
    WeakPtr<DVHeroIcon> icon;
    WeakPtr<PXProgressTimer> bar;
    WeakPtr<DVLabel> text;
    void showExperience() const;
  };

  void selectCallBack();  // shows the gain

  std::vector<Commander> commanders_;
};
