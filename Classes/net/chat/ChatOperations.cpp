/*
 * Builds the JSON texts of chat messages, log-ins and log-outs from the current accounts and
 * passes them to the socket handler. Nothing is kept between calls, and the result of sending is
 * not reported to the caller.
 */
#include "Classes/net/chat/ChatOperations.h"

#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"
#include "Classes/net/chat/ChatProtocol.h"
#include "Classes/net/chat/SocketHandler.h"
#include "engine/base/Log.h"

// Without an account only the time is filled in, and the other fields keep their starting values.
ChatPlayer ownChatPlayer() {
  ChatPlayer player;
  player.time = serverTime();
  if (const NetAccount* account = ownAccount()) {
    player.id = account->getGameId();
    player.name = account->getName();
    player.allianceId = json::intAt(account->getAllianceInfo(), "id");
  }
  return player;
}

void ChatOperations::sendChat(int channel, const std::string& message) {
  const NetAccount* own = ownAccount();
  const NetAccount* sender = shownAccount();  // another base's while it is on screen
  if (!CHECK_THAT(own && sender)) return;
  const Json::Value alliance = sender->getAllianceInfo();

  Json::Value line;
  line["type"] = "chat";
  line["channel"] = channel;
  line["sender"] = sender->getGameId();
  line["sendername"] = sender->getName();
  line["reciver"] = 0;
  line["recivername"] = "";
  Json::Value& content = line["content"];
  content["message"] = message;
  content["ts"] = serverTime();
  content["level"] = sender->getLevel();
  // The VIP level stays the player's own even while another base is shown; name, level and
  // alliance come from the shown one.
  content["VipLv"] = own->getVipLevel();
  content["allianceName"] = json::textAt(alliance, "name");
  content["allianceIcon"] = json::intAt(alliance, "pic");
  content["allianceMember"] = json::intAt(alliance, "po");
  log("send chat: channel %d, %zu bytes", channel, message.size());
  SocketHandler::shared()->sendChatRequest(json::styled(line));
}

void ChatOperations::sendChatLogin(int channel, const std::string& type, int uid,
                                   const std::string& nickname) {
  log("hello chat: %s, channel %d", type.c_str(), channel);
  // The time is taken anew here, so the one that ownChatPlayer filled in goes unused on this path.
  SocketHandler::shared()->sendChatRequest(chatLoginText(channel, type, uid, nickname, serverTime()));
}

void ChatOperations::sendMyChatLogin(int channel, const std::string& type) {
  const ChatPlayer player = ownChatPlayer();
  sendChatLogin(channel, type, player.id, player.name);
}
