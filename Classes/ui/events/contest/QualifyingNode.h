// The player's duels with one opponent, three of them: both sides' stars and times, and the attack while a
// round runs.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class QualifyingNode : public Node {
 public:
  CREATE(QualifyingNode)
  void reloadData(const Json::Value& reply);

 private:
  enum Round { kWaiting, kRunning, kDecided };
  void show();
  void addPhase();
  void addState();
  void addSide(const Json::Value& player, float x, bool own);
  void startAtt();
  void intoAttack();
  void doSchedule();

  Json::Value duels_;
  int round_ = kWaiting;
};
