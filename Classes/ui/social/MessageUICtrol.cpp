/*
 * Builds the tabs of the message centre from what the configuration, the notices and the account
 * offer at the moment it opens. init adds a tab only where there is something to show, and addPage
 * ties each page to its tab by a fixed distance between their tags. The friends tab starts without
 * a page, and doButtonAction makes one on the first tap. The first tab added is the one selected
 * at the start, so the order in init matters.
 */
#include "Classes/ui/social/MessageUICtrol.h"

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/events/DVAdvancedBattlefieldNode.h"
#include "Classes/ui/events/DVFullSpeedUpgradeNode.h"
#include "Classes/ui/events/DVGuideNode.h"
#include "Classes/ui/events/DVNewDailyAwardNode.h"
#include "Classes/ui/social/DVFriendsNode.h"
#include "Classes/ui/social/DVNoticeNode.h"

namespace {

constexpr int kCloseBeforeFriends = -203;  // a priority

}  // namespace

bool MessageUICtrol::init() {
  if (!initUI()) return false;
  setTitle("messageCenter");
  const Json::Value messages = DvConfig::shared()->getMessageConfig();
  const Json::Value notices = DvGM::shared()->getActiveNotice();

  if (json::size(json::get(messages, "dSign")) > 0)
    addPage(kNewAward, "newAward", DVNewDailyAwardNode::create(), json::boolAt(messages, "dSign", "flag"));
  if (json::size(json::get(notices, "d")) > 0)
    addPage(kActiveNotice, "action_notice", DVNoticeNode::createWithJson(notices));
  if (json::has(DvConfig::shared()->getActiveConfig(), "a219"))
    addPage(kEliteStages, "advancedBattlefield", DVAdvancedBattlefieldNode::create());
  if (DVGuideNode::hasCards()) addPage(kGuide, "guide", DVGuideNode::create(), true);
  if (getIsFullSpeedUpgradeOpen()) addPage(kFullSpeed, "FullSpeedUpgrade", DVFullSpeedUpgradeNode::create());
  if (ask(ownAccount(), &NetAccount::getPId).starts_with("FB")) {
    addPage(kFriends, "friends", nullptr);  // it asks the platform, so it is made when it is wanted
    closeButtonMenu()->setPriority(kCloseBeforeFriends);
  }
  if (!tabs().empty()) setSelectedTab(tabs().front()->tag());
  return true;
}

void MessageUICtrol::addPage(Tab tab, const char* title, Node* page, bool attention) {
  addTab(tr(title), tab)->setIsShowAttention(attention);
  // The tag is how the page is found again: tab 101 has its page at 201. A null page leaves that
  // tag free, which doButtonAction takes as the sign to make the friends page.
  if (page) add(page, 1, tab + kPageTag);
}

void MessageUICtrol::doButtonAction(Node* sender) {
  if (!sender) return;
  // The base class handles the tap first for every tab; what follows concerns only the friends
  // tab, and only while it has no page.
  TabUIController::doButtonAction(sender);
  if (sender->tag() != kFriends || child(kFriends + kPageTag)) return;
  DVFriendsNode* friends = DVFriendsNode::create();
  friends->setTarget(this);
  add(friends, 3, kFriends + kPageTag);
}

bool MessageUICtrol::doButtonActionDefault() {
  // Either award page is enough for true, and the base class is then not asked at all.
  return child(kNewAward + kPageTag) || child(kDailyAward + kPageTag) ||
         TabUIController::doButtonActionDefault(false, false);
}

void MessageUICtrol::showFriendNode() {
  // Goes the way of a tap, so the page is made if needed. Without a friends tab nothing happens.
  for (const auto& tab : tabs())
    if (tab->tag() == kFriends) return doButtonAction(tab);
}
