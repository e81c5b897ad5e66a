// The instance's first page: a poster with the sign-up, and after it the map of the stages, from which a
// battle is entered.
#pragma once

#include <json/value.h>

#include <vector>

#include "Classes/STL/Widgets.h"
#include "engine/nodes/ScrollView.h"

class AllianceBattleFieldNode : public Node, public ScrollDelegate {
 public:
  enum Tag { kInfoStrip = 31, kScoreStrip, kStagePopup, kPoster = 111 };  // the stages have 1 to 13

  CREATE(AllianceBattleFieldNode)
  ~AllianceBattleFieldNode() override;
  void reloadData(const Json::Value& reply);
  void addTicket(int count);
  bool mayFight() const;  // today, and with troops; tells the player why not
  void hideMeun();

  void openInstance();
  void doButtonAction(Node* stage);
  void enterBattle();
  void buyCD();
  void doBuyCD();
  void buyTicket();
  void goHelpView();
  void cdTick();
  void openTick();

  void scrolled(ScrollView* view) override;

 private:
  struct Lock {  // of an area that opens within a day
    int area, time;
    RefPtr<Label> label;
    RefPtr<Node> overlay;
  };

  void addPoster();
  void addMap();
  void addStage(int tag);
  void addLock(int area);
  void addScoreStrip();
  void addTicketsAndCoolDown();
  void showStageInfo(int areaState);
  void offerCoolDown(bool priceOnButton);

  const Json::Value& areaOf(int tag) const;
  const Json::Value& stageOf(int tag) const;
  bool onLastDay() const;
  int coolDownLeft() const;

  Json::Value data_;  // the reply's "d"
  int tickets_ = 0, selected_ = 0;
  std::vector<Lock> locks_;
  WeakPtr<ScrollView> map_;
  WeakPtr<DVMenuItem> enterButton_;
  WeakPtr<Node> infoStrip_, scoreStrip_, coolDownStrip_;
  WeakPtr<Label> ticketLabel_, coolDownLabel_;
};
