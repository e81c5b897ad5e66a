// The bar across the top of the war map: the two alliances face to face. It also asks for the war's news
// every minute, and moves the map's phase on when its countdown ends.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"

class AllianceBattleUpInfoUI : public Layer {
 public:
  CREATE(AllianceBattleUpInfoUI)
  void initWithJson(const Json::Value& data);  // the reply's "d"
  void refreshtime();
  void updates();
  void showReport();

 private:
  void addTeam(const Json::Value& team, float side, bool withScore);
  void addBattleReward(const Json::Value& reward);
  Point fromTop(float x, float down) const { return {width() / 2 + x, height() - down}; }

  WeakPtr<Label> countdown_;
  bool phaseIsOver_ = false;
};
