// The arena: sign up, challenge those who rank near, and see the chart, the own log and the rewards. The
// counts are the server's; the window only runs the two cool-downs.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"

class DetailsUIBoard;

// What `NetAPI::sendInitArenaRanking` asks for.
enum ArenaRequest { kArenaDetails, kArenaSignUp, kArenaBuyFights, kArenaBuyRest, kArenaClaim };
void askArena(ArenaRequest request, int value = 0);
// True after a toast while the server has not answered a purchase: what is offered may be bought already.
bool refusedWhileBuying();

class ArenaRankingUICtrol : public DVUIController {
 public:
  CREATE(ArenaRankingUICtrol)
  static ArenaRankingUICtrol* shared();
  bool init() override;

  void reloadInitValue(const Json::Value& reply);
  void reloadInitBaoMingValue(const Json::Value& reply);
  void reloadNumValue(const Json::Value& reply);
  void reloadCDValue(const Json::Value& reply);
  void reloadRewardValue(const Json::Value& reply);
  int restPrice() const;        // of what is left of the cool-down; 0 when it is over
  void endRestWithTheFights();  // once the server has sold them

 private:
  enum State { kSignUpOpen, kSignedUp, kEnded };
  enum Tab { kFights, kChart, kLog, kRewards };

  void testLogSwitch(const Json::Value& reply) {}  // sees every reply first: the place for a trace
  void askAnew();
  void followDays();
  void onTouchMenuTabBack(Node* tab);
  void showTab(int tab);
  void updateRewardTipUI();
  void drawTabDefaultUI();
  void updateArenaBaoMingUI();
  void addStanding();
  void addCoolDowns();
  void addOpponents();
  void takeBasic(const Json::Value& basic);
  Json::Value basicNow() const;  // with what is left of the cool-down
  int coolDownLeft() const;

  void signUp();
  void refresh();
  void showBox(Node* box);
  // A question that names the price of the rest.
  DetailsUIBoard* restQuestion(DetailsUIBoard* (*make)(const Json::Value& basic));
  void buyRest();
  void buyFights();
  void onItemListBack(Node* challenge);
  void sendPlayerChallenge(int playerId, int no);

  Json::Value details_, basic_;
  int state_ = kSignUpOpen;
  int coolDownEnd_ = 0, refreshEnd_ = 0, lookedAt_ = 0;  // server seconds
  bool restFollows_ = false;  // its end is wanted with the fights that have been ordered
  TabRow tabs_;
  RefPtr<Node> page_, stateLayer_, attention_, list_;
};
