// The only client of the game server: every change of the player's state is one signed request, every reply
// is examined and handed to whoever asked. Keeps the server's clock. One source a topic: NetAPI_alliance.cpp
// and its siblings.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

class NetAPI : public Object {
 public:
  static NetAPI* shareInstance();
  static NetAPI* create(const std::string& pid, const std::string& mid);  // at every (re)build of the game

  PROPERTY(int, LoginStamp, 0)            // server second of this log-in
  PROPERTY(int, TimeStamp, 0)             // the server's clock, in seconds
  PROPERTY(int, LastScreenActionTime, 0)  // of the player's last touch
  PROPERTY(int, lastMoveMapTime, 0)
  PROPERTY(int, ScriptRequestHandler, 0)  // kept script function for replies without a handler here; 0 = none
  PROPERTY(std::string, UserPid, "")
  PROPERTY(std::string, UserMid, "")

  // --- Log-in, clock, heartbeat
  void sendGetUserInfo();
  void updatestatusBySp(bool unused, int isIn);
  void timerStamp(float seconds);  // the one-second tick
  void checkTimeOut();             // back in the foreground

  // --- Operations on items
  void addProtectByInfo(const std::string& name, bool bought);
  void addOrderByInfo(const std::string& name, bool bought);
  void addMagicByInfo(const std::string& name, bool bought);
};
