// Makes missiles in a queue.
#pragma once

#include <json/value.h>

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Prelude.h"

// The queue crosses this interface as JSON, returned by value and taken by reference.
class DVMissileBase : public DVBuilding {
 public:
  Json::Value packageWithQueue() const;
  void includeDataByInfo(const Json::Value& queue);
};
