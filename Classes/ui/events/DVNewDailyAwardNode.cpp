/*
 * Lays out five gift cards above a strip of tips that turns by itself. The page's init clears the
 * countdown flag, adds the cards with the day as tag, and lets loadScrollLayer choose the tips by
 * how many gifts are unlocked. A card calls loadScrollLayer again when its wait ends, so the tips
 * follow the gifts. One timer marks lapsed gifts and another turns the strip, while a tip's button
 * hands its target string to jump() and closes the message centre.
 */
#include "Classes/ui/events/DVNewDailyAwardNode.h"

#include <algorithm>
#include <sstream>

#include "Classes/STL/DVEquipPointControl.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/events/DVNewAward.h"
#include "Classes/ui/main/ScreenJumps.h"
#include "Classes/ui/shop/ShopGoods.h"

namespace {

constexpr float kPageWidth = 960, kPictureHeight = 135, kTurnSeconds = 5;

void addPicture(Node* parent, const std::string& name, Point place, int z) {
  Sprite* picture = addIcon(parent, name, place, {.z = z});
  // Scales to a height of 135, so a picture 270 high is halved. The lower bound of 1 keeps a
  // height of zero from dividing.
  picture->setScale(kPictureHeight / std::max(picture->height(), 1.0f));
}

// Opens what a tip is about. `target` is "kind_a_b", such as "buildingtips_barracks_b1".
void jump(const std::string& target) {
  std::string kind, a, b;
  std::istringstream parts(target);
  // Parts that are absent stay empty, and text after a third underscore is ignored. "shopui_2"
  // gives the kind "shopui", a = "2" and an empty b.
  for (std::string* part : {&kind, &a, &b}) std::getline(parts, *part, '_');
  if (a.empty()) return;
  if (kind == "ui") {
    // With a population of zero the battlefield is replaced by a pointer to the barracks and a
    // toast.
    if (a != "BattlefieldUICtrl" || ask(shownAccount(), &NetAccount::getPopulation) != 0) return JumpUI(a);
    JumpBuildingTip("barracks", "b1");
    toast("lacksoldiers");
  } else if (kind == "shopui") {
    JumpShopUI(json::toInt(a), b);
  } else if (kind == "buildingtips") {
    if (a == "bastion" && !ownsBuilding(a, "b1")) JumpShopUI(kArmyBlock, a);
    JumpBuildingTip(a, b);
  } else if (kind == "smithui") {
    // While the smithy is closed, the player is told the level it needs and led to the basement
    // building instead.
    if (smithyIsOpen()) return JumpSmithUI(json::toInt(a));
    toast("stageOpen", kSmithyLevel);
    JumpBuildingTip("basement", "basement");
  }
}

}  // namespace

bool DVNewDailyAwardNode::init() {
  if (!Layer::init()) return false;
  // Must come before the cards are created, since the first locked one takes the countdown by
  // setting this flag.
  DvGM::shared()->setIsCreate(false);
  addLabel(this, tr("newDailyAwardTitle"), {480, 494}, {.size = 18, .color = kPaleBlue, .fit = 880});
  addSeparator(this, {310, 230}, 340);
  // An empty schedule leaves only the title and separator. No timer is started, so the callbacks
  // that use the strip and the cards don't run without them.
  if (json::size(json::get(DvConfig::shared()->getMessageConfig(), "dSign")) == 0) return true;
  for (int day = 1; day <= DVNewAward::kDays; ++day)
    add(DVNewAward::create(day, DvConfig::shared()->getDailySign()), 1, day);
  // Needs the cards in place, because it reads their state, and must precede the timers, because
  // construct uses the strip.
  loadScrollLayer();
  schedule(call(this, &DVNewDailyAwardNode::constructDaily), 0);
  schedule(call(this, &DVNewDailyAwardNode::construct), kTurnSeconds);
  return true;
}

void DVNewDailyAwardNode::constructDaily() {
  // Only a Claimable card can lapse, so a card that has been marked isn't rebuilt on later ticks.
  for (int day = 1; day <= DVNewAward::kDays; ++day)
    if (auto* card = child<DVNewAward>(day); card->hasLapsed()) card->setOverdue();
}

void DVNewDailyAwardNode::doNewRewardRequest(const Json::Value& rewards) { addRewardsWithToast(rewards); }

// --- Tips

const Json::Value& DVNewDailyAwardNode::tips() const {
  return json::at(DvConfig::shared()->getDailyRewardConfig(), "dailytips", formatText("cate%d", CurrReward_));
}

void DVNewDailyAwardNode::loadScrollLayer() {
  CurrReward_ = 1;
  // One plus the unlocked cards among days 1 to 4, so the result runs from 1 to 5: with days 1 and
  // 2 unlocked it is 3, and tips() reads "cate3". Day 5 isn't counted.
  for (int day = 1; day < DVNewAward::kDays; ++day) CurrReward_ += child<DVNewAward>(day)->isUnlocked();
  // Read before the old strip is removed and given to the new one, so a strip that was touched
  // still counts as touched.
  const int moved = strip_ ? strip_->getIsMoved() : 0, count = json::size(tips());
  remove(kTipsTag);
  if (dots_) dots_->removeFromParent();
  strip_ = DVScrollLayer::create(kPageWidth, count, Size{880, 300}, Point{40, 0});
  strip_->setTarget(this, this);
  strip_->setIsMoved(moved);
  add(strip_, 1, kTipsTag);
  for (int i = 0; i < count; ++i) addTip(json::get(tips(), i), 760 + i * kPageWidth);
  dots_ = DVEquipPointControl::create(count);
  // Shifts the dots left by 20 for each tip: three tips start at 440.
  dots_->setPosition(500 - 20 * count, 45);
  add(dots_, 1);
}

void DVNewDailyAwardNode::addTip(const Json::Value& tip, float x) {
  const std::string title = json::textAt(tip, "title"), content = json::textAt(tip, "content");
  addText(strip_, tr(title), {x - 740, 150},
          {.size = 30, .anchor = {0, 0}, .box = {630, 0}, .align = Align::Left, .z = 3});
  addText(strip_, tr(content), {x - 740, 140},
          {.size = 20, .color = kPaleBlue, .anchor = {0, 1}, .box = {630, 0}, .align = Align::Left, .z = 3});
  addButton(strip_, kAwardButton, tr("tailyTaskTogo"), {x, 60},
            call(this, &DVNewDailyAwardNode::doButtonAction), kOverPages);
  const std::string picture = json::textAt(tip, "pic");  // "name=1" is a file, on a platform
  if (picture.ends_with("=1")) addPicture(strip_, kPlatform, {x, 160}, 0);
  // The name is cut at the equals sign and drawn above the platform. Without that sign there is no
  // picture.
  if (const size_t end = picture.find('='); end != std::string::npos)
    addPicture(strip_, picture.substr(0, end), {x, 160}, 1);
}

void DVNewDailyAwardNode::construct() {
  // A touch ends the automatic turning: the timer removes itself at its next tick.
  if (strip_->getIsMoved() == DVScrollLayer::kTouched)
    return unschedule(call(this, &DVNewDailyAwardNode::construct));
  // Pages count from 1, so three tips turn 1, 2, 3 and then back to 1, where the dots are set by a
  // direct call.
  if (strip_->getCurrentPage() < strip_->getCount()) return leftMoveRight();
  strip_->setCurContain(1);
  pageChanged(strip_);
}

void DVNewDailyAwardNode::pageChanged(Node*) { dots_->setLightNumber(strip_->getCurrentPage()); }

void DVNewDailyAwardNode::leftMoveLeft() {
  if (strip_) strip_->moveToLeft();
}

void DVNewDailyAwardNode::leftMoveRight() {
  if (strip_) strip_->moveToRight();
}

void DVNewDailyAwardNode::doButtonAction(Node*) {
  // The page number starts at 1 and the list at 0, so page 2 reads entry 1. The target is read
  // before the page is hidden and closed.
  jump(json::textAt(tips(), strip_->getCurrentPage() - 1, "jump"));
  setVisible(false);  // no second tap until the centre has closed
  closeMessageCentre();
}
