/*
 * Shows what the contest gives and lets the player claim his award. init registers the page as the
 * shared one and asks for the data; reloadData then builds everything by the award's flag. A claim
 * marks the button at once and sends the request, and addReward hands out what the reply holds.
 */
#include "Classes/ui/events/contest/IndividualRewardNode.h"

#include "Classes/STL/ClaimButton.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/events/contest/ContestRules.h"

namespace {

// The values are compared with the reply's "flag", so the order is fixed: 0 waits, 1 is claimed, 2
// is none, 3 is unfinished. awardText also tests for 1.
enum Award { kWaiting, kClaimed, kNone, kUnfinished };

}  // namespace

IndividualRewardNode* IndividualRewardNode::shared() { return OpenWindow<IndividualRewardNode>::shared(); }

bool IndividualRewardNode::init() {
  OpenWindow<IndividualRewardNode>::set(this);
  NetAPI::shareInstance()->getIndividualRewardData();
  return Node::init();
}

void IndividualRewardNode::addSection(const char* key, float y) {
  addIcon(this, "UI/individual/HeadBg.png", {480, y});
  addLabel(this, tr(key), {480, y}, {.size = 30, .color = kPaleBlue, .fit = 370});
}

void IndividualRewardNode::reloadData(const Json::Value& reply) {
  const Json::Value& award = json::get(reply, "d");
  // An empty answer leaves the page as it stands, because this comes before removeAll.
  if (json::isEmpty(award)) return;
  removeAll();
  addFrame(this, Style::Field, {900, 336}, {480, 230}, {.anchor = {0.5f, 0}});
  addSection("individual_reward", 534);
  addText(this, json::textAt(award, "reward"), {480, 500},
          {.size = 20, .color = kPaleBlue, .anchor = {0.5f, 1}, .box = {860, 0}})
      ->fitInto({860, 260});
  addFrame(this, Style::FieldSelected, {900, 170}, {480, 108});
  addSection("individual_AwardGet", 196);
  const int state = json::intAt(award, "flag");
  if (state == kNone || state == kUnfinished)
    addLabel(this, tr(state == kNone ? "individual_noAwards" : "individual_unfinished"), {480, 104},
             {.size = 25, .color = kSoftRed, .fit = 860});
  // Only a waiting or claimed award has a text and a button; for the other states the page ends
  // here.
  if (state != kWaiting && state != kClaimed) return;
  addText(this, awardText(award), {480, 126}, {.size = 20, .color = kPaleBlue, .box = {860, 0}})
      ->fitInto({860, 78});
  addClaimButton(this, state == kWaiting ? Claim::Claimable : Claim::Claimed, {480, 56},
                 call(this, &IndividualRewardNode::getReward));
}

void IndividualRewardNode::getReward(Node* button) {
  // The cast relies on addClaimButton being the only place that attaches this handler. The button
  // changes before any reply comes.
  static_cast<ClaimButton*>(button)->setState(Claim::Claimed);
  NetAPI::shareInstance()->getIndividualReward();
  // Undoing means asking for the award again instead of turning the button back. The function
  // captures nothing of this page, so it does not need the page to be open still.
  NetAPI::shareInstance()->noteUndo([] { NetAPI::shareInstance()->getIndividualRewardData(); });
}

void IndividualRewardNode::addReward(const Json::Value& reply) {
  addRewardsWithToast(json::at(reply, "d", "r"));
}
