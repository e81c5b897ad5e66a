// The logs of defences and attacks: a card a battle, from which it is replayed, revenged or shared.
#pragma once

#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/STL/TabRow.h"
#include "Classes/ui/battle/BattleLog.h"
#include "Classes/ui/common/DVUIController.h"

class BattleReportListUICtrl : public DVUIController {
 public:
  CREATE(BattleReportListUICtrl)
  static void freeData() {}  // nothing of the panel outlives its scene
  bool init() override;
  void touchMoved(Touch* touch) override { hideDetails(); }
  PROPERTY(bool, IsTouchMenu, false)  // the player is on his way to another base

 private:
  static constexpr Size kCard{300, 534};

  void calledDefendLogItem() { showLog(LogKind::Defences); }
  void calledattackLogItem() { showLog(LogKind::Attacks); }
  void showLog(LogKind kind);
  void fillCard(TableCell* card, int index);
  void addCardButtons(TableCell* card, int index);
  void showDetails(TableCell* card, int index);
  void hideDetails();

  // A button's tag is the index of its battle.
  const LoggedBattle& battleOf(const Node* button) const { return battles_.at(button->tag()); }
  void doReplay(Node* sender);
  void Revenge(Node* sender);
  void visitMenu(Node* sender);
  void doCalledVipItem(Node* sender);
  void doVisitAlliance(Node* sender);
  void doshareReport(Node* sender);
  void leave();

  LogKind kind_ = LogKind::Defences;
  std::vector<LoggedBattle> battles_;  // a copy: a reply may replace the logs while the panel is open
  TabRow tabs_;
  WeakPtr<ListView> reportTable_;
  WeakPtr<Node> emptyNote_, detailPopup_;
};
