// The window of the command centre: its commanders, recruiting and, while that event runs, fusion.
#pragma once

#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"

class CommandCenterUICtrl : public DVUIController {
 public:
  CREATE(CommandCenterUICtrl)
  static CommandCenterUICtrl* shared();
  bool init() override;

  void doCommandCenter() { tabs_.select(0); }
  void doRecruit() { tabs_.select(1); }
  void doFusion() { tabs_.select(2); }

 private:
  void addTab(const char* title, float x, void (CommandCenterUICtrl::*action)(), Node* page, int z);

  TabRow tabs_;
};
