#include "Classes/net/NetOperations.h"

void NetOperations::sendErrorLog(const std::string& type, const std::string& logs) {
  request("fun.clientLogs", {{"type", type}, {"logs", logs}});
}
void NetOperations::getShareFeedAward() { request("fun.getkrShareReward"); }

void NetOperations::getFriendsInfo(const Json::Value& ids, bool withType) {
  if (withType)
    request("fun.getFriends", {{"fids", ids}, {"type", 1}});
  else
    request("fun.getFriends", {{"fids", ids}});
}
