// The replay record as a whole: collects it from buildings, units and strikes, and hands it back to them.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"

class BattleReplayMgr {
 public:
  static Json::Value getReplayJson();  // what has happened since the last call
  static void initReplayJson(const Json::Value& reply);
  static Json::Value getLastReplayJsonData();
  // The highest destruction, in per cent: what a replay shows at most, and at its end.
  static int getMaxDp();
  static void setMaxDp(int percent);
};
