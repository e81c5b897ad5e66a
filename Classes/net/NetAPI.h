// The only client of the game server. NetLink sends, NetOperations has a method for every action, and this
// class examines each reply, hands it to whoever asked, and keeps the server's clock.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/net/ChatOperations.h"
#include "Classes/net/NetOperations.h"

class NetAPI : public NetOperations, public ChatOperations {
 public:
  static NetAPI* shareInstance();
  static NetAPI* create(const std::string& pid, const std::string& mid);  // at every (re)build of the game

  void onHttpRequestCompleted(const HttpResponse& response) override;

  // --- Log-in, clock, heartbeat
  void sendGetUserInfo();
  void updatestatusBySp(bool unused, int isIn);
  void timerStamp(float seconds);  // the one-second tick
  void checkTimeOut();             // back in the foreground

  // --- Replies
  void intoAttack(const Json::Value& reply);
};
