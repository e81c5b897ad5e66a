// The battle HUD of a battle, a visit or a replay.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class CommandUI : public Layer {
 public:
  static CommandUI* shareInstance();
  static bool getIsReplay();
  static void setIsReplay(bool replay);
  void recordReplayTime();
  void recoverReplayTime();
  void showBattleReport();
  void showArenaRankingBattleReport();
  void showAlliacneFuBenBattleReport();
  void setAdvanceValue(const Json::Value& value);
  void clearBattleOver();
  void startTick(float seconds);
};
