// The hall of fame.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

// Declares a window that other code reaches through shared() and that accepts a JSON reply.
class HallOfFameUIController : public DVUIController {
 public:
  static HallOfFameUIController* create();
  static HallOfFameUIController* shared();
  void reloadHallOfFame(const Json::Value& reply);
};
