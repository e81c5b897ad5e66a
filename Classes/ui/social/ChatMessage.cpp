/*
 * Turns the text of a chat line into a message and the message into a row. read refuses what it
 * can't use, copies the fields and works out the row's height once; ChatViewCell::init then places
 * everything down from that height. The functions at the end draw the parts that the rows for
 * alliance events share.
 */
#include "Classes/ui/social/ChatMessage.h"

#include <algorithm>

#include "Classes/STL/TextField.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/ServerTime.h"
#include "Classes/net/chat/ChatOperations.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/social/ChatView.h"

namespace {

constexpr int kMostLines = 18;  // of the longest text that the game lets a player type
constexpr float kFoot = 20;     // of a row, for the age

// One mistyped field rejects the whole line, and so does a missing one, except for sendername. A
// sender may be a number or a text that begins with a digit; an empty text fails, as its first
// character is the terminating zero.
bool isWhole(const Json::Value& line) {
  const Json::Value &content = json::get(line, "content"), &sender = json::get(line, "sender");
  const auto number = [&](const char* key) { return json::get(content, key).isInt(); };
  return json::get(line, "type").isString() && json::get(line, "channel").isInt() &&
         (sender.isInt() ||
          (sender.isString() && std::isdigit(static_cast<unsigned char>(sender.asString()[0])))) &&
         (!json::has(line, "sendername") || line["sendername"].isString()) &&
         json::get(line, "recivername").isString() && json::get(content, "message").isString() &&
         json::get(content, "allianceName").isString() &&
         std::ranges::all_of(std::array{"ts", "level", "allianceIcon", "allianceMember", "VipLv"}, number);
}

// A single world line gives 110; otherwise each line adds 18 to 102, so 2 lines give 138 and 18 or
// more give 426.
int rowHeight(const std::string& text, bool world) {
  const int lines = std::min(ChatView::getLineCount(text), kMostLines);
  return world && lines == 1 ? 110 : 18 * lines + 102;
}

}  // namespace

ChatMessage* ChatMessage::read(const std::string& text) {
  bool parsed = false;
  const Json::Value line = json::parse(text, parsed);
  const std::string type = json::textAt(line, "type");
  if (!parsed || type == "login" || type == "quit" || !isWhole(line)) return nullptr;
  const Json::Value& content = line["content"];
  // The release pool holds the new message, so whoever keeps it takes a reference, as ChatViewCell
  // does.
  auto* message = ReleasePool::add(new ChatMessage);
  message->Channel_ = json::intAt(line, "channel");
  message->IsWorld_ = message->Channel_ == ChatOperations::kWorldChannel;
  message->Name_ = json::textAt(line, "sendername");
  message->Uid_ = json::intAt(line, "sender");
  message->Msg_ = json::textAt(content, "message");
  message->Ts_ = json::intAt(content, "ts");
  message->Level_ = json::intAt(content, "level");
  message->VipLevel_ = json::intAt(content, "VipLv");
  message->AllianceName_ = json::textAt(content, "allianceName");
  message->AllianceIcon_ = json::intAt(content, "allianceIcon");
  message->AllianceMember_ = json::intAt(content, "allianceMember");
  message->CellHeight_ = rowHeight(message->Msg_, message->IsWorld_);
  return message;
}

bool ChatViewCell::init(ChatMessage* message) {
  message_ = message;
  const auto top = static_cast<float>(message->getCellHeight());
  setContentSize({kChatWidth, top});
  addChatSender(this, top - 24, message->getUid(), message->getName(), message->getLevel(),
                message->getVipLevel());
  addChatAge(this, 13, message->getTs());

  float textTop = top - 45;
  if (!message->getIsWorld()) {
    addChatPost(this, top - 24, message->getAllianceMember());
  } else if (message->getAllianceIcon() != 0 || !message->getAllianceName().empty()) {
    if (message->getAllianceIcon() != 0)
      addIcon(this, allianceIconFrame(message->getAllianceIcon()), {72, top - 50}, {.scale = 0.26f});
    addForeignText(this, message->getAllianceName(), {90, top - 50},
                   {.size = 16, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 300});
    // The alliance's line pushes the text down by 18. In the lowest row, 110, the text then starts
    // at 47 and has 27 units above the foot.
    textTop = top - 63;
  }
  addForeignText(this, message->getMsg(), {60, textTop},
                 {.size = 18, .anchor = {0, 1}, .box = {340, textTop - kFoot}, .align = Align::Left});
  return true;
}

void addChatSender(Node* row, float y, int id, const std::string& name, int level, int vipLevel) {
  addPlayerLevel(row, "", level, {30, y})->setScale(0.7f);
  addVipBadge(addForeignText(row, isOwnId(id) ? tr("ChatYou") : name, {60, y},
                             {.size = 20, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 190}),
              vipLevel);
  addIcon(row, "UI/ChatViewRes/chatLine.png", {20, 0}, {.anchor = {0, 0}});
}

void addChatPost(Node* row, float y, int post) {
  // Posts other than 1 and 2 are shown as 0, whatever number came in.
  addLabel(row, getAllicancePosBy(post == 1 || post == 2 ? post : 0), {410, y},
           {.size = 15, .anchor = {1, 0.5f}, .fit = 62});
}

void addChatAge(Node* row, float y, int time) {
  // The time may lie ahead of the server's clock; such a line, like one just sent, counts as 60
  // old. Negating in 64 bits keeps even the lowest int from overflowing.
  const int age = std::max(addClamped(serverTime(), -int64_t{time}), 60);
  addLabel(row, tr("battle.pastTime", agoText(age)), {410, y},
           {.size = 14, .color = kPaleBlue, .anchor = {1, 0.5f}, .fit = 200});
}
