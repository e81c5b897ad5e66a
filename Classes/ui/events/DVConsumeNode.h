// Four rewards for what was spent in a day: a page for the message centre. No screen opens it, and the reply
// to its request goes to the scripts.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVConsumeNode : public Layer {
 public:
  CREATE(DVConsumeNode)
  bool init() override;
  void doConsumeRequest(const Json::Value& reply);
  void doButtonAction(Node* sender);  // tag: 200 + the tier

 private:
  void showTier(int tier, int flag);

  WeakPtr<Node> content_;
};
