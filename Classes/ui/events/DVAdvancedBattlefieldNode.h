// The elite stages, which may be attacked a few times while their event runs: a page of the message centre.
// It is empty until the server has answered.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/core/Prelude.h"

class DVAdvancedBattlefieldNode : public Layer {
 public:
  CREATE(DVAdvancedBattlefieldNode)
  bool init() override;
  void onEnter() override;
  void reloadData(const Json::Value& reply);
  static Node* getRewardViewContainerLayer(const Json::Value& rewards);
  void doButtonAction(Node* sender);  // tag: the stage
  void showHelpInfo();
  void closeHelp();
  void doSystemRewardRequest(const Json::Value& rewards);

 private:
  void fillStage(TableCell* cell, int index);

  Json::Value event_;
  WeakPtr<Node> header_;
  WeakPtr<ListView> stages_;
};
