// The alliance instance window.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class AllianceInstanceUICtrl : public DVUIController {
 public:
  static AllianceInstanceUICtrl* create();
  static AllianceInstanceUICtrl* shared();
  void reloadData(const Json::Value& reply);
};
