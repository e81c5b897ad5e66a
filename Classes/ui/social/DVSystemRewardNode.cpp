/*
 * Shows the reward mails of the message config as notices, with a claim button or a "claimed"
 * label in the foot of each row. A tap sends the request and marks the mail as claimed at once;
 * the noted undo marks it as waiting again. Both go through markMail, which changes the config and
 * posts the notice that makes the list reload.
 */
#include "Classes/ui/social/DVSystemRewardNode.h"

#include <algorithm>

#include "Classes/STL/ClaimButton.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/Notices.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/SystemMsgUIController.h"
#include "engine/system/Notifications.h"

namespace {

constexpr int kWaiting = 1, kClaimed = 2;
constexpr float kButtonRoom = 100 * 281 / 500.0f;
constexpr Point kClaimPlace{460, 46};

std::string idOf(const Json::Value& mail) { return std::to_string(json::intAt(mail, "tid")); }

void markMail(const std::string& id, int flag) {
  updateMessageConfig([&](Json::Value& config) {
    Json::Value& mails = json::into(config, "sysRd");
    json::into(mails, "d", id, "flag") = flag;
    // The flag over all mails is true once none is waiting: mails flagged 1 and 2 give false, 2
    // and 2 give true.
    mails["flag"] = std::ranges::none_of(
        mails["d"], [](const Json::Value& mail) { return json::intAt(mail, "flag") == kWaiting; });
  });
  if (auto* panel = onHud<SystemMsgUIController>(hud::kNotices)) panel->getsystemReward();
  Notifications::shared().post(notice::kGiftsChanged);
}

}  // namespace

bool DVSystemRewardNode::init() {
  if (!initList(json::get(DvConfig::shared()->getMessageConfig(), "sysRd"), kButtonRoom)) return false;
  // Comes after initList, which creates list_.
  Notifications::shared().listen(notice::kGiftsChanged, call(list_.get(), &ListView::reload));
  return true;
}

void DVSystemRewardNode::fillRow(TableCell* row, int index) {
  DVNoticeNode::fillRow(row, index);
  // The flag is read from the config, since entries_ is a copy made in init that markMail does not
  // touch.
  const Json::Value& mails = json::at(DvConfig::shared()->getMessageConfig(), "sysRd", "d");
  if (json::intAt(mails, idOf(entries_[index]), "flag") == kClaimed) {
    addLabel(row, tr("alreadyGetAward"), kClaimPlace, {.color = {150, 160, 172}, .z = 2});
    return;
  }
  addClaimButton(row, Claim::Claimable, kClaimPlace, call(this, &DVSystemRewardNode::doButtonAction),
                 {.tag = index});
}

void DVSystemRewardNode::doButtonAction(Node* sender) {
  const Json::Value& mail = entries_[sender->tag()];
  if (refusedAsTooMuch(json::get(mail, "r"))) return;
  const std::string id = idOf(mail);
  NetAPI::shareInstance()->getSystemReward("a2", id);
  // The undo holds just the id and calls a free function, so it does not depend on this page still
  // being open.
  NetAPI::shareInstance()->noteUndo([id] { markMail(id, kWaiting); });
  markMail(id, kClaimed);
}

void DVSystemRewardNode::doSystemRewardRequest(const Json::Value& reward) { addRewardsWithToast(reward); }
