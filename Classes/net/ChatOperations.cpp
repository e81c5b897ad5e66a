/*
 * Each of these three chat calls takes its arguments and does nothing with them except run
 * NOT_BUILT().
 */
#include "Classes/net/ChatOperations.h"

#include "engine/base/Log.h"

void ChatOperations::sendChat(int channel, const std::string& message) { NOT_BUILT(); }
void ChatOperations::sendChatLogin(int channel, const std::string& type, int uid,
                                   const std::string& nickname) {
  NOT_BUILT();
}
void ChatOperations::sendMyChatLogin(int channel, const std::string& type) { NOT_BUILT(); }
