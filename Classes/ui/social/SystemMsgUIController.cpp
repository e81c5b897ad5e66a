/*
 * Shows the server's notices and the reward mails as two tabs, adding each only if there is
 * something to put in it. Opening it reports the notices as read, flags them in the local copy and
 * refreshes the signs that announced them. getsystemReward later brings the mails' mark into line
 * with their flag.
 */
#include "Classes/ui/social/SystemMsgUIController.h"

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/social/DVSystemRewardNode.h"

namespace {

// Works on a copy of its own: the flag is set in that, and setNotice then puts it back as a whole.
// This has to come before setMessageCenter, so that the HUD is refreshed with the flag in place.
void markAsRead(Json::Value notices) {
  NetAPI::shareInstance()->readNoticeAlready();
  json::into(notices, "flag") = true;
  DvGM::shared()->setNotice(notices);
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setMessageCenter();
  const DVBuildingSystem* buildings = currentBuildingSystem(true);
  // There may be no building system, or no headquarters in it. The notices count as read all the
  // same.
  if (DVBuilding* headquarters = buildings ? buildings->getBuildingByInfo("basement", "basement") : nullptr)
    headquarters->hiddenBuildingTip();
}

}  // namespace

bool SystemMsgUIController::init() {
  if (!initUI()) return false;
  setTitle("notice");
  // The mails came with the log-in: they do not wait for the notices, whose answer may be lost.
  const Json::Value& mails = json::get(DvConfig::shared()->getMessageConfig(), "sysRd");
  // A true flag means that the mails need no more attention, so they get no tab.
  if (!json::isEmpty(mails) && !json::boolAt(mails, "flag")) {
    addTab(tr("prize"), kPrizeTab)->setIsShowAttention(true);
    add(DVSystemRewardNode::create(), 1, kPrizeTab + kPageTag);
  }
  const Json::Value notices = DvGM::shared()->getNotice();
  // Notices that are not empty are marked even if their "d" is, in which case no tab is added for
  // them.
  if (json::size(notices) > 0) markAsRead(notices);
  const bool hasNotices = json::size(json::get(notices, "d")) > 0;
  if (hasNotices) {
    addTab(tr("notice"), kNoticeTab);
    add(DVNoticeNode::create(), 1, kNoticeTab + kPageTag);
  }
  // With both tabs there, the notices are shown first and the prize tab keeps its mark.
  setSelectedTab(hasNotices ? kNoticeTab : kPrizeTab);
  return true;
}

void SystemMsgUIController::getsystemReward() {
  const Json::Value& mails = json::get(DvConfig::shared()->getMessageConfig(), "sysRd");
  // The flag is negated: false means mails still wait, and the mark is shown.
  setIsShowAttention(kPrizeTab, !json::boolAt(mails, "flag"));
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setMessageCenter();
}
