// The panel at the bottom of the war map: the base that is selected, and what the player can do with it. Each
// tap on a base makes a new one.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/STL/Widgets.h"

// Writes the troops that the server has taken into a base's record.
void noteContribution(Json::Value& record, const Json::Value& reply);

class AllianceBattleDownInfoUI : public Layer {
 public:
  static constexpr int kTroopCount = 2014;  // a tag

  CREATE(AllianceBattleDownInfoUI)
  void initWithJson(const Json::Value& record);        // before the fighting
  void initWithBattleJson(const Json::Value& record);  // from then on

  void doAttack();
  void dovisit();
  void docontributeSoldier();
  void callbacktorefresh(const Json::Value& reply);

  bool touchBegan(Touch* touch) override;

 private:
  struct Troops {
    std::string kind;
    int level, count;
  };

  void addBoard(const Json::Value& record);
  void addAction(const char* picture, const char* key, Point place,
                 void (AllianceBattleDownInfoUI::*action)());
  void addAttackOfOwner(const char* caption, const Json::Value& attack, int column);
  void addBestAttack(const Json::Value& attack);
  void addReward();
  void showTroops();
  void fillTroopCell(TableCell* cell, int index);
  void leaveFor(bool visit);
  Point at(float x, float y) const;  // x from the window's middle, y from the height of an unstretched board

  Json::Value record_;
  bool busy_ = false;  // the way to a base has begun
  std::vector<Troops> troops_;
  WeakPtr<Node> board_;
  WeakPtr<ListView> troopList_;
};
