// A page of the troop window, as the building that it shows sees it.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class QueuePage : public Layer {
 public:
  void queueIcoWithInfo(const std::string& kind, int index, int count);
  void showCurOderWithName(const std::string& kind);
  void setOderPercent(int percentLeft, int secondsLeft);  // -1, -1: it waits
};
