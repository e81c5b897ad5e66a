// The attack menu: above the campaign's map with its stages, below the search for another player.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/core/Prelude.h"
#include "Classes/ui/common/ModalWindow.h"

namespace engine {
class Label;
}

class BattlefieldUICtrl : public ModalWindow {
 public:
  static constexpr int kRankingButton = 110;  // also its menu's tag; the rankings enable the button again

  CREATE(BattlefieldUICtrl)
  static BattlefieldUICtrl* shared();
  static void close();
  static void freeCtrl() {}  // nothing of the menu outlives its scene
  static void freeData() {}
  ~BattlefieldUICtrl() override;
  bool init() override;
  bool touchBegan(Touch* touch) override;

  void atkBut(Node* sender = nullptr);  // searches an opponent

 private:
  static constexpr int kStages = 50, kNoStage = -1;

  void addSearch();
  void addOrders();
  void tick();
  void doBuffItem();
  void doRankingMenu(Node* sender);

  // --- The campaign (BattlefieldUICtrl_campaign.cpp)
  void addCampaign();
  void fillPage(TableCell* page, int index);
  void addStage(Node* page, int stage, Point place);
  const Json::Value& progressOf(int stage) const;  // [what it still holds, stars]
  void showLoot();
  void select(int stage);
  void calledSelectedBtn(Node* sender);
  void atkwildBut();

  Json::Value stageProgress_;
  int unlockedStageCount_ = 0, selectedStage_ = kNoStage;
  WeakPtr<ListView> stageTable_;
  WeakPtr<Node> lootBar_;
  WeakPtr<Label> orderCountLabel_, orderTitle_, orderCountdown_;
};
