// The chat panel.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class ChatView : public Layer {
 public:
  static ChatView* sharedChat();
  static void cancelAllSelectors();
  void popView();
  void refreshAllianceInfoMessage();
  void refreshWithJson(const Json::Value& reply);
  void setAllianceChannel(const std::string& channel);
  static ChatView* creatChatView();
  void setIsSwitchForChat(bool on);
  void setShieldJson(const Json::Value& list);
};
