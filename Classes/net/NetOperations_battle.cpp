#include "Classes/core/DvGM.h"
#include "Classes/net/NetOperations.h"

// Replies that belong to the own base are dropped from now on.
static void leaveHome() { DvGM::shared()->setisMyHome(false); }

void NetOperations::initFriendWithFid(int fid, bool visit, bool cs, bool deleteFriend) {
  DvGM* game = DvGM::shared();
  Json::Value record;
  record["params"]["fid"] = fid;
  record["params"]["ifViewFriend"] = visit;
  record["params"]["cs"] = cs;
  record["params"]["ifDelF"] = deleteFriend;
  record["params"]["isfc"] = game->getIsRevenge();
  record["params"]["fcId"] = game->getRevengeId();
  if (game->getRankingBattle()) record["params"]["vs"] = true;
  leaveHome();
  requestWith("user.initFriend", record);
}

void NetOperations::getAllianceBattlePerson(int fid, bool visit) {
  leaveHome();
  request("fun.initArmFriend", {{"fid", fid}, {"ifViewFriend", visit}});
}

void NetOperations::initAttackBarrierByWid(int stage) {
  leaveHome();
  request("user.initAttackBarrier", {{"wid", stage}});
}

void NetOperations::initFuBenInfo(int fid, int chapter, int stage) {
  request("fun.initFubenInfo", {{"fid", fid}, {"cid", chapter}, {"sid", stage}});
}

void NetOperations::initReplayBattleWithFid(int fid, int battleId) {
  DvGM::shared()->setAttackLevel(0);
  leaveHome();
  request("user.replayBattle", {{"fid", fid}, {"battleId", battleId}});
}

void NetOperations::exitBattleWithParams(Json::Value& record) {
  requestWith(DvGM::shared()->getIsAllianceBattleField() ? "user.isEndArmOnline" : "user.exitBattle", record);
}

void NetOperations::exitBattleWithoutThrowSoldier() {
  Json::Value record;
  record["params"]["fid"] = DvGM::shared()->getlastPlayerID();
  exitBattleWithParams(record);
}
