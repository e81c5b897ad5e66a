// All about one kind of troops or missiles. It lies over a page of the troop window.
#pragma once

#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/common/DVUIController.h"

class DVSoldierInfo : public DVUIController {
 public:
  CREATE(DVSoldierInfo)
  using DVUIController::init;
  bool init(ArmyKind kind);

  void doGoBack(Node* sender);
  void closeMenu(Node* sender) override;  // the whole window
};
