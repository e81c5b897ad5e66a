// The two channels: reading, writing, muting and reporting.
#include "Classes/STL/TextField.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/net/chat/SocketHandler.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/social/ChatView.h"
#include "Classes/ui/social/IllegalWords.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kTextsAFrame = 40;  // a flood is read over several frames
constexpr float kSecondsBetweenLines = 1.5f;
constexpr int kShortMuteSeconds = 180;

}  // namespace

int ChatView::getLineCount(const std::string& text) { return estimateLines(text, 30); }

void ChatView::loadDataFromChatPool() {
  // While earlier texts still wait, nothing is fetched, so lines are read in the order they came.
  if (!waiting_.empty()) return;  // the line keeps no more than can be read
  std::vector<std::string> texts = SocketHandler::shared()->getData();
  if (texts.empty()) return;
  log("array count %zu", texts.size());
  std::ranges::move(texts, std::back_inserter(waiting_));
  readWaiting();
}

// Takes up to 40 texts a call and schedules itself again while some remain: 100 waiting texts need
// three calls, of 40, 40 and 20. A text that is skipped counts too.
void ChatView::readWaiting() {
  bool shown = false;
  for (int count = 0; count < kTextsAFrame && !waiting_.empty(); ++count) {
    ChatMessage* line = ChatMessage::read(waiting_.front());
    waiting_.pop_front();
    if (!line || json::has(ShieldJson_, std::to_string(line->getUid()))) continue;
    // Lines of the alliance just left can still arrive after changeAlliance. They are dropped,
    // unless the player is back in that same alliance.
    if (!line->getIsWorld() && line->getChannel() == leftAlliance_ && leftAlliance_ != ownAllianceId())
      continue;
    Lines& lines = line->getIsWorld() ? worldLines_ : allianceLines_;
    // Makes room first, so that a channel holds at most 50 lines.
    if (lines.size() == kMostRows) lines.pop_front();
    lines.emplace_back(line);
    shown = shown || tabs_.selected() == (line->getIsWorld() ? kWorld : kAlliance);
  }
  // One reload serves the whole batch, and none is made when the new lines belong to a tab that is
  // not selected.
  if (shown) reloadInPlace();
  if (waiting_.empty())
    unschedule(call(this, &ChatView::readWaiting));
  else
    schedule(call(this, &ChatView::readWaiting));
}

// The own line is shown when it comes back from the server, like any other.
void ChatView::sendMsg() {
  const std::string text = input_->text();
  if (refused({{text.empty(), "ChatNOBlank"},
               {text.find_first_not_of(' ') == std::string::npos, "ChatNOOnlyBlank"},
               {!maySend_, "ChatQuickly"}}) ||
      !IllegalWords::checkWordsWithIllegalWorlds(text))
    return;
  input_->setText("");
  const bool world = tabs_.selected() == kWorld;
  if (refused({{!world && ownAllianceId() == 0, "ChatNOAlliance"},
               {(world ? WorldChatSwitch_ : AllianceChatSwitch_) == "off", "ChatNoUse"}}))
    return;
  NetAPI::shareInstance()->sendChat(world ? ChatOperations::kWorldChannel : ownAllianceId(), text);
  maySend_ = false;
  // Until isSendOn runs 1.5 seconds later, another line is refused with "ChatQuickly".
  run(act::sequence(act::delay(kSecondsBetweenLines), act::call(call(this, &ChatView::isSendOn))));
}

void ChatView::doShield() {
  const std::string id = std::to_string(selectedId_);
  // -1 stands for no selected sender. One who is already muted keeps the time first noted.
  if (selectedId_ == -1 || json::has(ShieldJson_, id)) return;
  NetAPI::shareInstance()->shieldPlayerWithFid(selectedId_);
  json::into(ShieldJson_, id) = serverTime();
  std::erase_if(worldLines_, [this](const auto& line) { return line->getUid() == selectedId_; });
  reloadInPlace();
}

void ChatView::shieldwithJson() {
  // At server time 1000, a mute noted at 819 is lifted and one noted at 820 stays.
  for (const std::string& id : json::members(ShieldJson_))
    if (json::intAt(ShieldJson_, id) < serverTime() - kShortMuteSeconds) ShieldJson_.removeMember(id);
}

void ChatView::reportPeopleWihtMessage() {
  // Taking the selection out means a second call reports nothing until another line is selected.
  // Senders with an id below 1 are not reported.
  if (const RefPtr<ChatMessage> line = std::exchange(selectedLine_, nullptr); line && line->getUid() >= 1)
    NetAPI::shareInstance()->reportPeopleWithMessage(line->getMsg(), line->getUid(), line->getTs());
}
