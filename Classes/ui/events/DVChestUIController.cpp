/*
 * Builds the chest event's window in two steps: init lays out the frames, the hidden tips and an
 * empty content_, then asks the server; reloadChest fills content_ from the reply. The
 * explanations come from a DVChestNode, which calls back setSelectPoint through shared() when its
 * page changes. The gold is claimed with the button in award_, whose state guards against a second
 * claim.
 */
#include "Classes/ui/events/DVChestUIController.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/ClaimButton.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/ChestEvent.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/events/DVChestNode.h"
#include "Classes/ui/shop/ItemTips.h"

namespace {

constexpr Rect kBoxes[] = {{30, 320, 900, 220}, {30, 20, 900, 300}, {40, 160, 880, 150}};
constexpr float kPrizeSide = 80, kPrizeStep = 92;
// Nine prizes take 8 * 92 + 80 = 816 of the last box's 880; a tenth would need 908.
constexpr int kMostPrizes = 9;  // in the window's width

// Pages count from 1, so the first light stands at x 270 and the fourth at 720.
Point lightPlace(int page) { return {120 + 150 * static_cast<float>(page), 500}; }

// The page about what goes on now; the first one tells of the event as a whole.
int firstPage(bool first) {
  const ChestPhase phase = chestPhaseAt(serverTime());
  // The event's "first" flag wins over the phase. Any phase other than Guarding and Robbing leads
  // to page 4.
  return first ? 1 : phase == ChestPhase::Guarding ? 2 : phase == ChestPhase::Robbing ? 3 : 4;
}

}  // namespace

DVChestUIController* DVChestUIController::shared() { return OpenWindow<DVChestUIController>::shared(); }

bool DVChestUIController::init() {
  if (!initUICtrl()) return false;
  // From here on shared() finds this window, which DVChestNode needs to move the lights.
  OpenWindow<DVChestUIController>::set(this);
  addTitle(tr("ChestTitle"));
  for (const Rect& box : kBoxes)
    addFrame(this, Style::Field, box.size(), box.origin(), {.anchor = {0, 0}, .z = 0});
  content_ = addGroup(this, 1);
  tips_ = DVSimplePropTips::create(this);
  tips_->setAnchor(1, 1);
  add(tips_, 100);
  hideTips();
  // Asked last, when content_ and tips_ are there for the answer to use.
  NetAPI::shareInstance()->getChestInfo();
  return true;
}

void DVChestUIController::reloadChest(const Json::Value& reply) {
  const Json::Value& event = json::get(reply, "d");
  // award_ doubles as the mark of a filled window, since addGoldReward sets it. Without this test
  // a second reply would be drawn over the first, as content_ isn't emptied.
  if (json::isEmpty(event) || award_)
    return;  // a second answer is that for a window which was closed at once
  // One less than the end, so that an event which ends at midnight names the day before as its
  // last.
  const std::string lastDay = monthDay(addClamped(json::intAt(event, "et"), -1));
  addText(content_, tr("thisActiveTime", monthDay(json::intAt(event, "st")), lastDay), {480, 568},
          {.size = 20, .color = kPaleBlue, .anchor = {0.5f, 1}, .fit = 800});
  addExplanations(event);
  addGoldReward(event);
  addPrizes(json::at(event, "reward", "r"));
}

void DVChestUIController::addExplanations(const Json::Value& event) {
  for (int page = 1; page <= DVChestNode::kPages; ++page) {
    // The line lies half a step of 150 to the left, midway between two lights, so the first page
    // has none.
    if (page > 1) addIcon(content_, "UI/box/chest_line.png", lightPlace(page) - Point{75, 0}, {.z = 0});
    addLabel(content_, page, lightPlace(page), {.size = 26, .z = 2});
  }
  const int page = firstPage(json::boolAt(event, "first"));
  DVChestNode* pages = DVChestNode::create();
  content_->add(pages, 1);
  pages->setContainAtId(page);
  // Puts up the lights for the opening page, so they don't depend on a later change of page.
  setSelectPoint(page);
}

// Changes a light by replacing its picture. The page number is the light's tag, so other children
// of content_ must not use these numbers as tags.
void DVChestUIController::setSelectPoint(int page) {
  for (int light = 1; light <= DVChestNode::kPages; ++light) {
    content_->remove(light);
    addIcon(content_, light == page ? "UI/box/light_01.png" : "UI/box/light_02.png", lightPlace(light),
            {.tag = light});
  }
}

// --- The gold

void DVChestUIController::addGoldReward(const Json::Value& event) {
  // Kept for getAward, which has no reply at hand when the button is pressed.
  gold_ = json::intAt(event, "goldreward");
  addFitted(content_, kPlatform, {140, 228}, 200);
  addFitted(content_, "mainui_opt_box.png", {140, 240}, 110, {.z = 2});
  addText(content_, tr("chest_count", json::intAt(event, "num")), {250, 290},
          {.color = kPaleYellow, .anchor = {0, 1}, .fit = 360});
  addText(content_, tr("chest_award", json::intAt(event, "needBox"), gold_), {250, 250},
          {.size = 20, .color = kPaleBlue, .anchor = {0, 1}, .box = {360, 0}, .align = Align::Left});
  addFitted(content_, "item_bg_color.png", {620, 180}, 100, {.anchor = {0, 0}});
  addFitted(content_, "UI/items/gold.g1.png", {620, 190}, 100, {.anchor = {0, 0}, .z = 2});
  addText(content_, amountText("x%d", gold_), {710, 186},
          {.anchor = {1, 0}, .fit = 84, .z = 3, .outlined = true});
  const int flag = json::intAt(event, "flag");
  // Any flag other than 0 and 2 counts as claimable.
  const Claim state = flag == 0 ? Claim::NotYet : flag == 2 ? Claim::Claimed : Claim::Claimable;
  award_ =
      addClaimButton(content_, state, {830, 230}, call(this, &DVChestUIController::getAward), kOverPages);
}

void DVChestUIController::getAward(Node*) {
  NetAccount* account = shownAccount();
  if (award_->state() != Claim::Claimable || !account) return;
  // Set before the request goes out, so that a second tap ends at the test above and neither asks
  // nor pays again.
  award_->setState(Claim::Claimed);
  NetAPI::shareInstance()->sentChestAward();
  // The gold is added at once, without waiting for the server's answer; addClamped keeps the sum
  // from overflowing.
  account->setGold(addClamped(account->getGold(), gold_));
  cheer("chest_getaward", gold_);
}

// --- What chests hold

void DVChestUIController::addPrizes(const Json::Value& prizes) {
  addText(content_, tr("chest_open_award"), {480, 140}, {.size = 26, .fit = 860});
  const int count = std::min(json::size(prizes), kMostPrizes);
  for (int i = 0; i < count; ++i) {
    const std::string name = json::textAt(prizes, i, "name");
    // Centres the row on x 480, whatever the count: three prizes stand at 388, 480 and 572, four
    // at 342, 434, 526 and 618.
    const Point middle{480 + kPrizeStep * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 71};
    DVSimpleTouchNode* entry = DVSimpleTouchNode::create();
    // The node carries the prize's name, the same key by which showTips names a prop.
    entry->setCateName(name);
    content_->add(entry, 2);
    addFitted(entry, "item_bg_color.png", middle, kPrizeSide, {.tag = DVSimpleTouchNode::kPicture});
    addRewardIcon(entry, name, middle, kPrizeSide - 12);
    LabelLook look{.size = 18, .anchor = {1, 0}, .fit = 68, .z = 3, .outlined = true};
    addText(entry, amountText("x%d", json::intAt(prizes, i, "num")), middle + Point{34, -36}, look);
    look.size = 16;
    // Looks for the key anywhere in the name, so longer names that contain it get the mark too.
    if (name.find("user.randDiamond") != std::string::npos)
      addText(entry, "LV3", middle + Point{-3, 15}, look);
  }
}

void DVChestUIController::showTips(const std::string& name, Point point) {
  // Turns the touch's point into one relative to the design origin before the tips are placed.
  point = point - designOrigin();
  tips_->setPropWithName(name);
  // The tips hang to the left of and below this point, as init anchors them at their upper right
  // corner. The minimum keeps room on the left: a touch at x 100 places them at 360.
  tips_->setPosition(std::max(360.0f, std::trunc(point.x)), point.y + 200);
  tips_->setVisible(true);
}

void DVChestUIController::hideTips() { tips_->setVisible(false); }
