// The record of the battle that was played last.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"

class BattleReplayMgr {
 public:
  static Json::Value getLastReplayJsonData();
};
