// The operations of the game server, one method an action, in the words of the screens that call them. A body
// is one line over `request`; the sources are split by topic (NetOperations_battle.cpp).
#pragma once

#include <string>

#include "Classes/net/NetLink.h"

class NetOperations : public NetLink {
 public:
  // --- Items
  void addProtectByInfo(const std::string& name, bool bought);
  void addOrderByInfo(const std::string& name, bool bought);
  void addMagicByInfo(const std::string& name, bool bought);

  // --- Battles: the base of the opponent, then the record of the fight
  void initFriendWithFid(int fid, bool visit, bool cs, bool deleteFriend);
  void getAllianceBattlePerson(int fid, bool visit);
  void initAttackBarrierByWid(int stage);
  void initFuBenInfo(int fid, int chapter, int stage);
  void initReplayBattleWithFid(int fid, int battleId);
  void exitBattleWithParams(Json::Value& record);
  void exitBattleWithoutThrowSoldier();  // the last opponent was left before anything was dropped

  // --- Alliance
  void getAllianceInfoMessage();
  void getAllianceInstance();
  void getAllianceBattle();
  void getalliancebaseInfo();
  void requestSignUpFuben(const Json::Value& reply);  // of "fun.signUpFuben"

  // --- Account
  void sendErrorLog(const std::string& type, const std::string& logs);
  void getShareFeedAward();
  void getFriendsInfo(const Json::Value& ids, bool withType);
};
