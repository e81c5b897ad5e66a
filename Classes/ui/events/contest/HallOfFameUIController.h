// The hall of fame: the last winners of both divisions, and the way into the contest, whose window it holds.
#pragma once

#include <json/value.h>

#include "Classes/ui/common/DVUIController.h"

class HallOfFameUIController : public DVUIController {
 public:
  CREATE(HallOfFameUIController)
  static HallOfFameUIController* shared();
  bool init() override;
  void reloadHallOfFame(const Json::Value& reply);

 private:
  void showEntrance();
  void individualMenu();
  void showHelpInfo();

  int start_ = 0;  // of the contest
  RefPtr<Node> winners_, entrance_;
};
