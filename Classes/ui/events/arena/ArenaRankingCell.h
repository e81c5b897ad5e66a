// The rows of the arena's lists, each from its entry of the reply.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class ArenaRankingCell : public Node {
 public:
  static ArenaRankingCell* chartRow(int index, const Json::Value& entry, int myRank);
  static ArenaRankingCell* opponentRow(const Json::Value& entry);
  static ArenaRankingCell* logRow(const Json::Value& entry);
  static constexpr int kRewardsTabRows = 7;  // the two rewards, then the rules
  static ArenaRankingCell* rewardsTabRow(int index, const Json::Value& rewards);

 private:
  static ArenaRankingCell* onPlate(Size size, bool own = false);
  static ArenaRankingCell* rewardRow(int index, const Json::Value& reward);
  static ArenaRankingCell* helpRow(int index);
  void addPlayer(const std::string& rank, int level, float levelX, const Json::Value& entry, float nameRoom);
  void addRise(int rise);
  void calledMenuItem(Node* claim);
};
