// The report of the alliance war.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class AllianceBattleReportUICtrl : public DVUIController {
 public:
  static AllianceBattleReportUICtrl* shared();
  void reloadData(const Json::Value& reply);
  static AllianceBattleReportUICtrl* create();
};
