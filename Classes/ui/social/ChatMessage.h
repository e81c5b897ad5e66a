// A line that came over the chat, and the row that shows it.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/TableView.h"

class ChatMessage : public Object {
 public:
  // Null for all but a whole chat line: any player can send anything.
  static ChatMessage* read(const std::string& text);

  PROPERTY(bool, IsWorld, false)  // else of the alliance
  PROPERTY(int, Channel, 0)
  PROPERTY(std::string, Name, "")
  PROPERTY(std::string, Msg, "")
  PROPERTY(int, Ts, 0)
  PROPERTY(int, Uid, 0)
  PROPERTY(int, Level, 0)
  PROPERTY(int, VipLevel, 0)
  PROPERTY(std::string, AllianceName, "")
  PROPERTY(int, AllianceIcon, 0)    // 0 = none
  PROPERTY(int, AllianceMember, 0)  // the post
  PROPERTY(int, CellHeight, 0)
};

class ChatViewCell : public TableCell {
 public:
  CREATE(ChatViewCell)
  using TableCell::init;
  bool init(ChatMessage* message);
  ChatMessage* message() const { return message_; }

 private:
  RefPtr<ChatMessage> message_;
};

// --- What all rows of the chat panel have
inline constexpr float kChatWidth = 430;
// Level, name ("you" for the own id) and VIP badge on one line, and the separator below the row.
void addChatSender(Node* row, float y, int id, const std::string& name, int level, int vipLevel);
void addChatPost(Node* row, float y, int post);
void addChatAge(Node* row, float y, int time);
