// The battle HUD of a battle, a visit or a replay.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/scene/Node.h"

class BaseBody;

class CommandUI : public Layer {
 public:
  static CommandUI* createByBeAttack(BaseBody* attacker, BaseBody* defender, int attackLevel, bool visit);
  static CommandUI* shareInstance();

  // --- What the simulation reads; the same for the whole process, and as at first when the HUD has gone.
  static bool getIsReplay() { return state_.isReplay; }
  static void setIsReplay(bool replay) { state_.isReplay = replay; }
  static float getPlaySpeed() { return state_.playSpeed; }
  static void setPlaySpeed(float speed) { state_.playSpeed = speed; }
  static int getBattlePassTime() { return state_.battlePassTime; }  // ms
  static void setBattlePassTime(int milliseconds) { state_.battlePassTime = milliseconds; }
  static bool getBattleStarted() { return state_.battleStarted; }  // the preparation is over
  static void setBattleStarted(bool started) { state_.battleStarted = started; }
  static int getReplayEndTime() { return state_.replayEndTime; }
  static void setReplaySubTime(int recordTime);
  static void resetState() { state_ = {}; }

  PROPERTY(bool, allowAirborne, false)
  PROPERTY(Point, selectpoint, Point())
  PROPERTY(bool, repeatDropKind, false)  // the chosen entry drops wherever a finger is held
  PROPERTY(bool, isVisit, false)
  PROPERTY(int, BattleStartTime, 0)  // server seconds

  void performAttack(int battleId);
  void airborne();
  void showChests(int taken, int left);
  int warpointget() const;
  int warpointGhostLost() const;
  void toGetReward();
  void recordReplayTime();
  void recoverReplayTime();
  void showBattleReport();
  void showArenaRankingBattleReport();
  void showAlliacneFuBenBattleReport();
  void setAdvanceValue(const Json::Value& value);
  void clearBattleOver();
  void startTick(float seconds);

 private:
  struct State {
    bool isReplay = false, battleStarted = false;
    float playSpeed = 1;
    int battlePassTime = 0, replayEndTime = 0;
  };
  static State state_;
};
