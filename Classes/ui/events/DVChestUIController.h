// The treasure chests.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class DVChestUIController : public DVUIController {
 public:
  static DVChestUIController* create();
  static DVChestUIController* shared();
  void showTips(const std::string& name, Point point);
  void hideTips();
  void reloadChest(const Json::Value& reply);
};
