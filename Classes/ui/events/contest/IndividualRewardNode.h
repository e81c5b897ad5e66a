// The contest's rewards: the server's rules, and what the player has won.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class IndividualRewardNode : public Node {
 public:
  CREATE(IndividualRewardNode)
  static IndividualRewardNode* shared();
  bool init() override;
  void reloadData(const Json::Value& reply);
  static void addReward(const Json::Value& reply);  // also when the page has gone

 private:
  void addSection(const char* key, float y);
  void getReward(Node* button);
};
