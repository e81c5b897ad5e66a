#include "Classes/ui/social/DVSystemRewardNode.h"

#include <algorithm>

#include "Classes/STL/ClaimButton.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/SystemMsgUIController.h"

namespace {

constexpr int kWaiting = 1, kClaimed = 2;
constexpr float kButtonRoom = 100 * 281 / 500.0f;
constexpr Point kClaimPlace{460, 46};

void markMail(const std::string& id, int flag) {
  updateMessageConfig([&](Json::Value& config) {
    Json::Value& mails = json::into(config, "sysRd");
    json::into(mails, "d", id, "flag") = flag;
    mails["flag"] = std::ranges::none_of(
        mails["d"], [](const Json::Value& mail) { return json::intAt(mail, "flag") == kWaiting; });
  });
  if (auto* panel = onHud<SystemMsgUIController>(hud::kNotices)) panel->getsystemReward();
}

}  // namespace

bool DVSystemRewardNode::init() {
  return initList(json::get(DvConfig::shared()->getMessageConfig(), "sysRd"), kButtonRoom);
}

void DVSystemRewardNode::fillRow(TableCell* row, int index) {
  DVNoticeNode::fillRow(row, index);
  if (json::intAt(entries_[index], "flag") == kClaimed) {
    addLabel(row, tr("alreadyGetAward"), kClaimPlace, {.color = {150, 160, 172}, .z = 2});
    return;
  }
  addClaimButton(row, Claim::Claimable, kClaimPlace, call(this, &DVSystemRewardNode::doButtonAction),
                 {.tag = index});
}

void DVSystemRewardNode::doButtonAction(Node* sender) {
  const int index = sender->tag();
  const std::string id = std::to_string(json::intAt(entries_[index], "tid"));
  const auto mark = [=, page = WeakPtr(this)](int flag) {
    markMail(id, flag);
    if (page) page->showFlag(index, flag);
  };
  NetAPI::shareInstance()->getSystemReward("a2", id);
  NetAPI::shareInstance()->noteUndo([=] { mark(kWaiting); });
  mark(kClaimed);
}

void DVSystemRewardNode::showFlag(int index, int flag) {
  json::into(entries_[index], "flag") = flag;
  list_->updateRow(index);
}

void DVSystemRewardNode::doSystemRewardRequest(const Json::Value& reward) { addRewardsWithToast(reward); }
