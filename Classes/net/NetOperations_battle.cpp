/*
 * Looks for opponents, loads their bases and sends the records of fights. Several methods read the
 * revenge, ranking, alliance-war or last-opponent state from DvGM at the moment of the call, so
 * that state must be set before and not be cleared too early. The three opponent searches share
 * search_, which ties an answer to the window that asked last. Fight records pass through
 * requestWith, except the one that addAttackRecordWithAtkLevel sends itself.
 */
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
  // "vs" is sent only for a ranking battle; otherwise the key is absent, not false.
  if (game->getRankingBattle()) record["params"]["vs"] = true;
  // Comes before the sending, so replies for the own base that arrive while this request is under
  // way are already dropped.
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
  // The flag is read now, so it must still describe the fight being left: clearing it first would
  // send an alliance-war exit as "user.exitBattle".
  requestWith(DvGM::shared()->getIsAllianceBattleField() ? "user.isEndArmOnline" : "user.exitBattle", record);
}

void NetOperations::exitBattleWithoutThrowSoldier() {
  Json::Value record;
  record["params"]["fid"] = DvGM::shared()->getlastPlayerID();
  exitBattleWithParams(record);
}

void NetOperations::addAttackRecordWithAtkLevel(int level, Json::Value& record, bool won, int time, int sl,
                                                int po) {
  // This path goes round `request`, so the common parameters are put in by hand. The five fields
  // come after them and replace any of the same name. All of this changes the caller's record;
  // only the sending works on a copy.
  putPublicDataToParams(record);
  Json::Value& params = record["params"];
  params["level"] = level;
  params["result"] = won;
  params["time"] = time;
  params["sl"] = sl;
  params["po"] = po;
  messageToServerWithParams(record, "user.addAttackRecord", false);
}

void NetOperations::search(const char* action, Node* window, Parameters parameters) {
  // Noted even when nothing is sent. If window A has a search under way and B starts the same one,
  // B takes A's place and no second request goes out. A search with another action is sent, and
  // replaces both action and window.
  search_ = {action, window};
  if (!isUnderWay(action)) request(action, parameters);
}

bool NetOperations::isSearching() const {
  // The weak pointer is tested before onStage(), as the window may be gone. A search started
  // without a window gives false even while it is under way.
  return search_.window && search_.window->onStage() && isUnderWay(search_.action);
}

void NetOperations::addaDefense(Node* window) { search("user.refreshBattle", window); }
void NetOperations::refreshRankingBattle(Node* window) { search("fun.freshRankingBattle", window); }
void NetOperations::addAllianceDefence(int gid, Node* window) {
  constexpr char kAction[] = "alliance.refreshBattle";
  if (isUnderWay(kAction) && gid != rival_) return;  // the answer would lead to a member of the other one
  // Reached only when no such search is under way or it has the same gid, so rival_ keeps matching
  // the pending request. With 7 pending, asking for 9 has already returned, leaving search_ and
  // rival_ alone.
  rival_ = gid;
  search(kAction, window, {{"gid", gid}});
}
Json::Value NetOperations::getBattleIDByBuildingLife(int fid, int totalLife, bool unused, bool revenge) {
  return request("user.isOnline", {{"fid", fid}, {"totalLife", totalLife}, {"isrevenge", revenge}}, true);
}
Json::Value NetOperations::armisbeingAttack(int fid) {
  return request("user.isArmOnline", {{"totalLife", 0}, {"isrevenge", 0}, {"fid", fid}}, true);
}
void NetOperations::startAttackBarrierByLevel(int level) {
  request("user.startAttackBarrier", {{"level", level}});
}
void NetOperations::addBattleWithParams(Json::Value& record) { requestWith("user.addBattle", record); }
void NetOperations::endBattleWithParams(Json::Value& record) { requestWith("user.endBattle", record); }
void NetOperations::attackWildWithParams(Json::Value& record) { requestWith("user.attackWild", record); }
// Taken by value, so the parameters added on the way stay out of the caller's record, unlike in
// addBattleWithParams.
void NetOperations::ArenaAddBattle(Json::Value record) { requestWith("fun.addJingjiBattle", record); }
void NetOperations::ArenaEndBattle(Json::Value record) { requestWith("fun.endJingjiBattle", record); }
void NetOperations::addRankingBattleWithParams(Json::Value& record) {
  requestWith("fun.addRankingBattle", record);
}
void NetOperations::endRankingBattleWithParams(Json::Value& record) {
  requestWith("fun.endRankingBattle", record);
}
void NetOperations::addFuBenBattle(Json::Value record) { requestWith("fun.addFubenBattle", record); }
void NetOperations::endFuBenBattle(Json::Value record) { requestWith("fun.endFubenBattle", record); }
void NetOperations::addjuntuanBattle(Json::Value record) { requestWith("fun.addjuntuanBattle", record); }
void NetOperations::endjuntuanBattle(Json::Value record) { requestWith("fun.endjuntuanBattle", record); }
void NetOperations::getAttackLogs() { request("user.getAttacklogs"); }
