// What the game says in the chat.
#pragma once

#include <string>

class ChatOperations {
 public:
  static constexpr int kWorldChannel = 1;  // an alliance's channel is its id

  void sendChat(int channel, const std::string& message);
  void sendChatLogin(int channel, const std::string& type, int uid, const std::string& nickname);
  void sendMyChatLogin(int channel, const std::string& type);  // "login" or "quit"
};
