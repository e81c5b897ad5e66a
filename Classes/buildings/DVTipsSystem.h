// Bars, count-downs and counts drawn over buildings and units.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/scene/Node.h"

class DVTipsSystem : public Object {
 public:
  void progressTimerByNode(Node* node, const std::string& kind, Point point);
  void setPercentWithNode(Node* node, float percent);
  void setCountDownWithNode(Node* node, int seconds);
  void freeProgressWithNode(Node* node);
  void soldierTipsWithBuilding();
};
