// The gifts of a player's first days, over tips on what to do next: a page of the message centre.
#pragma once

#include <json/value.h>

#include "Classes/STL/DVScrollLayer.h"
#include "Classes/core/Prelude.h"

class DVEquipPointControl;

class DVNewDailyAwardNode : public Layer, public DVScrollLayerDelegate {
 public:
  // The tag of a day's card is the number of the day.
  static constexpr int kTipsTag = DVScrollLayer::kDailyAwardsTag;

  CREATE(DVNewDailyAwardNode)
  bool init() override;
  void pageChanged(Node* sender) override;
  PROPERTY(int, CurrReward, 1)  // which tips are shown

  void loadScrollLayer();
  void construct();  // the tips turn by themselves until a finger has been on them
  void constructDaily();
  void leftMoveLeft();
  void leftMoveRight();
  void doButtonAction(Node* sender);
  void doNewRewardRequest(const Json::Value& rewards);

 private:
  const Json::Value& tips() const;
  void addTip(const Json::Value& tip, float x);

  WeakPtr<DVScrollLayer> strip_;
  WeakPtr<DVEquipPointControl> dots_;
};
