// The alliance window.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class AllianceUICtrl : public DVUIController {
 public:
  static AllianceUICtrl* shared();
  static AllianceUICtrl* create();
  void reloadAllianceListView(const Json::Value& reply);
  void reloadInfoAllianceView(const Json::Value& reply);
  void reloadRevengeListValue(const Json::Value& reply);
};
