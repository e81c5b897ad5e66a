// The attacks that the player suffered while he was away; shown once, at the log-in.
#pragma once

#include <json/value.h>

#include "Classes/ui/common/DVUIController.h"

namespace engine {
class TableCell;
}

class BattleReportUICtrl : public DVUIController {
 public:
  CREATE(BattleReportUICtrl)
  bool initUICtrl() override;
  void showthemessagewithdic(const Json::Value& log);  // "m"."attackLog" of the log-in
  void closeMenu(Node* sender) override;

 private:
  void fillRow(TableCell* row, int index);

  Json::Value attacks_;
};
