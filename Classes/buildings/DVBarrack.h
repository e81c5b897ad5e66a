// Trains troops in a queue.
#pragma once

#include <json/value.h>

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Prelude.h"

// Made through the "barracks" row of the categories; adds calls for its queue to DVBuilding.
class DVBarrack : public DVBuilding {
 public:
  Json::Value packageWithQueue() const;
  void postOperateMsgWithFirst(bool first);
  void delayPostWithFirst(bool ifFillRes);
};
