// The war map of the alliance: no buildings, but one item a member base, the own team's on the left and the
// enemy's on the right. The items take their own taps.
#pragma once

#include <json/value.h>

#include <vector>

#include "Classes/core/Prelude.h"
#include "Classes/map/BaseBody.h"

class AllianceBattleBuildItem;

class AllianceBattleBody : public BaseBody {
 public:
  static AllianceBattleBody* createWithGameIDAndAttackLevel(const Json::Value& reply);
  void refreshwithJson(const Json::Value& reply);

  PROPERTY(Json::Value, InfoJson, Json::Value())           // the whole reply
  PROPERTY(int, StepForBattle, 0)                          // the war's phase
  PROPERTY(int, AttackNum, 0)                              // of the player
  int mapRows() const;                                     // of ground: one for each ten members
  std::vector<AllianceBattleBuildItem*> getItems() const;  // of the own team

  void doInfoMenu(Node* sender);
  void doBattleReportMenu(Node* sender);
  void showApplyPage(const Json::Value& reply);

  bool touchBegan(Touch* touch) override;

 private:
  struct Team;
  static const Team kOwn, kEnemy;

  void initwithGameID(const Json::Value& reply);
  void readState(const Json::Value& reply);
  void awaitNextRound(const Json::Value& reply);
  void addHud();
  void addItems(const Team& team);
  void fill(AllianceBattleBuildItem* item, const Team& team);
  void lookAtFirst();
  AllianceBattleBuildItem* findMember(const Team& team, int id) const;
  const Json::Value& war() const;
  const Json::Value& members(const Team& team) const;
  std::vector<AllianceBattleBuildItem*> itemsOf(const Team& team) const;

  std::vector<WeakPtr<AllianceBattleBuildItem>> items_[2];  // the enemy's, the own
};
