/*
 * Sends account, notice, chat-report and ranking requests, with the arguments copied in under
 * fixed keys. Nothing here waits: the sync flag stays false, so `request` returns 0, which is
 * dropped, and the reply arrives later through NetLink's completion hooks. No state is kept
 * between calls.
 */
#include "Classes/net/NetOperations.h"

void NetOperations::getNotice() { request("fun.getNotice"); }
void NetOperations::readNoticeAlready() { request("fun.readNotice"); }
void NetOperations::mevvoInviteFriend(const std::string& fid) { request("fun.inviteFriend", {{"fid", fid}}); }
void NetOperations::shieldInvite(const std::string& type) {
  request("fun.shieldingMessage", {{"type", type}});
}
void NetOperations::reportPeopleWithMessage(const std::string& text, int sender, int time) {
  request("fun.reportChat", {{"c", text}, {"fid", sender}, {"time", time}});
}
void NetOperations::shieldPlayerWithFid(int sender) { request("user.shieldUserChat", {{"fid", sender}}); }
void NetOperations::deleteAccount() { request("fun.deleteUserData"); }
void NetOperations::renamedRequeset(const std::string& name, bool isNewTask) {
  request("fun.changeUserName", {{"name", name}, {"isNewTask", isNewTask}});
}
// A different action and key from renamedRequeset: the name travels as "nickname" to
// "c.updateStatus", so the two calls are not interchangeable.
void NetOperations::changeNameRequest(const std::string& name) {
  request("c.updateStatus", {{"nickname", name}});
}
void NetOperations::setCountry(int country) { request("fun.setUserCountry", {{"country", country}}); }
void NetOperations::cdkeyRequeset(const std::string& code) {
  request("fun.getCdkeyReward", {{"cdkey", code}});
}
void NetOperations::getShareFeedAward() { request("fun.getkrShareReward"); }
void NetOperations::sendErrorLog(const std::string& type, const std::string& logs) {
  request("fun.clientLogs", {{"type", type}, {"logs", logs}});
}
void NetOperations::getPersonRankingInfo() { request("fun.getPRankInfo"); }
void NetOperations::getAllianceRankingInfo() { request("fun.getARankInfo"); }
void NetOperations::getAllRankingInfo() { request("fun.getJRankInfo"); }

void NetOperations::getFriendsInfo(const Json::Value& ids, bool withType) {
  // Without `withType` the "type" key is absent, not 0: ids [5, 9] go out as {"fids": [5, 9]}.
  if (withType)
    request("fun.getFriends", {{"fids", ids}, {"type", 1}});
  else
    request("fun.getFriends", {{"fids", ids}});
}
