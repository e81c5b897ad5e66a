// The individual contest.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

// Declares the contest window, reached through shared(), with entry points for going back and
// reloading.
class IndividualUIController : public DVUIController {
 public:
  static IndividualUIController* shared();
  void doGoBack();
  void reloadTabelView(const Json::Value& reply);
};
