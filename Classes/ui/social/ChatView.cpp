#include "Classes/ui/social/ChatView.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

ChatView* ChatView::sharedChat() { return OpenWindow<ChatView>::shared(); }
void ChatView::cancelAllSelectors() { NOT_BUILT(); }
void ChatView::popView() { NOT_BUILT(); }
void ChatView::refreshAllianceInfoMessage() { NOT_BUILT(); }
void ChatView::refreshWithJson(const Json::Value& reply) { NOT_BUILT(); }
void ChatView::setAllianceChannel(const std::string& channel) { NOT_BUILT(); }
ChatView* ChatView::creatChatView() {
  NOT_BUILT();
  return {};
}
void ChatView::setIsSwitchForChat(bool on) { NOT_BUILT(); }
void ChatView::setShieldJson(const Json::Value& list) { NOT_BUILT(); }
