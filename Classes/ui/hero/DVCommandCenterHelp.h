// The help of the command centre, which returns to that window when it is closed.
#pragma once

#include "Classes/ui/common/DVUIController.h"
#include "engine/nodes/TableView.h"

class DVCommandCenterHelp : public DVUIController {
 public:
  CREATE(DVCommandCenterHelp)
  bool init() override;
  void closeMenu(Node* sender) override;

  static Node* getContentNodeById(int section);  // from 1; null where there is none

 private:
  void fillSection(TableCell* cell, int index);
};
