// The third tab: what has happened in the alliance.
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/social/AllianceInfoMessageCell.h"
#include "Classes/ui/social/ChatView.h"
#include "engine/scene/Action.h"

namespace {

constexpr float kSecondsBetweenRefreshes = 15;

void addReceivedTroops(const Json::Value& received) {
  BaseBody* home = currentBody(true);
  if (!home || json::members(received).empty()) return;
  Json::Value troops = home->getAllienceSoldier();
  for (const std::string& group : json::members(received))
    for (const std::string& kind : json::members(received[group])) {
      Json::Value& count = json::into(troops, group, kind);
      count = addClamped(json::toInt(count), json::intAt(received, group, kind));
    }
  home->setAllienceSoldier(troops);
}

}  // namespace

// The channel of the one falls silent, and its lines and events go. The channel of the other is entered.
void ChatView::changeAlliance(int left) {
  loadDataFromChatPool();  // also tells the connection whose channel it is to enter the next time
  const int joined = ownAllianceId();
  if (left != 0) {
    leftAlliance_ = left;
    NetAPI::shareInstance()->sendMyChatLogin(left, "quit");
  }
  if (joined != 0) NetAPI::shareInstance()->sendMyChatLogin(joined, "login");
  setAllianceChannel("alliance." + std::to_string(joined));
  allianceLines_.clear();
  events_.clear();
  setPromptVisible(false);
  showTab(tabs_.selected());
}

void ChatView::refreshAllianceInfoMessage() {
  const Json::Value& data = json::get(DvGM::shared()->getallianceInfoMessage(), "d");
  addReceivedTroops(json::get(data, "s"));
  const Json::Value& entries = json::get(data, "info");
  const int count = entries.isArray() ? json::size(entries) : 0;
  if (count == 0) return;

  const auto newest = [this] {
    return events_.empty() ? std::pair(0, 0) : std::pair(events_[0]->getId(), events_[0]->gettype());
  };
  const auto before = newest();
  events_.clear();
  // When there are too many events, the first ones and the very last are shown.
  for (int index = 0; index < count; ++index)
    if (events_.size() + 1 < kMostRows || index == count - 1)
      events_.emplace_back(AllianceInfoMessageCell::create(entries[index], index));
  if (newest().first != before.first && newest().second != before.second) setPromptVisible(true);

  if (tabs_.selected() != kEvents) return;
  if (mayRefresh_ && !noAlliance_->visible())
    reloadInPlace();
  else
    showTab(kEvents);
}

void ChatView::refreshWithJson(const Json::Value& reply) {
  for (const auto& event : events_)
    if (event->gettype() == AllianceInfoMessageCell::kTroopRequest &&
        event->getId() == json::intAt(reply, "d", "tid"))
      return event->refreshCellWithJson(reply);
}

void ChatView::refreshBut() {
  if (std::exchange(mayRefresh_, false))
    NetAPI::shareInstance()->getAllianceInfoMessage();
  else
    toast("AllianceMessage_hasBeSend");
  run(act::sequence(act::delay(kSecondsBetweenRefreshes), act::call(call(this, &ChatView::setEnable))));
}
