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

void sayClaimed(Node* row) {
  addLabel(row, tr("alreadyGetAward"), kClaimPlace, {.color = {150, 160, 172}, .z = 2});
}

}  // namespace

bool DVSystemRewardNode::init() {
  return initList(json::get(DvConfig::shared()->getMessageConfig(), "sysRd"), kButtonRoom);
}

void DVSystemRewardNode::fillRow(TableCell* row, int index) {
  DVNoticeNode::fillRow(row, index);
  if (json::intAt(entries_[index], "flag") == kClaimed) return sayClaimed(row);
  addClaimButton(row, Claim::Claimable, kClaimPlace, call(this, &DVSystemRewardNode::doButtonAction),
                 {.tag = index});
}

void DVSystemRewardNode::doButtonAction(Node* sender) {
  Json::Value& mail = entries_[sender->tag()];
  const std::string id = std::to_string(json::intAt(mail, "tid"));
  json::into(mail, "flag") = kClaimed;
  NetAPI::shareInstance()->getSystemReward("a2", id);

  bool wasLast = false;
  updateMessageConfig([&](Json::Value& config) {
    json::into(config, "sysRd", "d", id, "flag") = kClaimed;
    wasLast = std::ranges::none_of(json::members(config["sysRd"]["d"]), [&](const std::string& key) {
      return json::intAt(config, "sysRd", "d", key, "flag") == kWaiting;
    });
    if (wasLast) config["sysRd"]["flag"] = true;
  });
  if (auto* panel = onHud<SystemMsgUIController>(hud::kNotices); panel && wasLast) panel->getsystemReward();

  Node* menu = sender->parent();
  sayClaimed(menu->parent());
  menu->removeFromParent();
}

void DVSystemRewardNode::doSystemRewardRequest(const Json::Value& reward) { addRewardsWithToast(reward); }
