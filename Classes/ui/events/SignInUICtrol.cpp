/*
 * Shows the sign-in calendar: a card for each daily award, a progress bar with three chests, and
 * the contents of the selected chest. The days and flags are read anew from the message
 * configuration at each use; the window itself keeps only the selection and the marks of chests it
 * has asked for. init builds the fixed parts once, and touches, replies and undone claims all end
 * in refresh, which redraws bar, chests, contents and claim button. The day cards are not part of
 * refresh and look after their own state.
 */
#include "Classes/ui/events/SignInUICtrol.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/ClaimButton.h"
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/RewardText.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/events/SignInDayAward.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr int kDailyAwards = 5, kItemsShown = 5, kHelpZ = 166;
constexpr Point kBar{50, 240};
constexpr float kBarWidth = 660;
constexpr Size kChestSize{84, 84};
constexpr Color kLit{255, 255, 0};
enum Flag { kWaiting = 1, kClaimed };

// The bar is cut into a segment for each chest. Places count from the bar's left end.
constexpr struct Segment {
  // `days` is the last day of the segment, so the three cover 7, 8 and 15 days, drawn over 70, 220
  // and 370 of the bar's 660.
  int days;
  float end, pointer, chest;
} kSegments[] = {{.days = 7, .end = 70, .pointer = 72, .chest = 70},
                 {.days = 15, .end = 290, .pointer = 302, .chest = 320},
                 {.days = 30, .end = 660, .pointer = 660, .chest = 600}};

// How a chest looks, in the order of Chest.
constexpr struct {
  int frame;
  const char* key;
  Color color;
  Claim claim = Claim::NotYet;
} kChestLooks[] = {{.frame = 3, .key = "havedreward", .color = kSpentGrey, .claim = Claim::Claimed},
                   {.frame = 2, .key = "ItHadToBeYou", .color = kLit},
                   {.frame = 1, .key = "cangetreward", .color = kLit, .claim = Claim::Claimable},
                   {.frame = 1, .key = "ItHadToBeYou", .color = kSpentGrey}};

// A row is for the items whose name contains `mark`; the rest of the name, from character `from` on, fills
// the
// "%s" of the picture. Without `from` it is for the one item named `mark`.
constexpr struct {
  // `from` also skips the letters that the picture's name already has: "protect.prt5" cut at
  // character 11 leaves "5", which gives "UI/items/protect.prt5_s.png".
  const char *mark, *picture;
  size_t from = 0;
  float scale = 1;
} kItemLooks[] = {
    {.mark = "user.credit", .picture = "UI/items/exploit_s.png"},
    {.mark = "protect.", .picture = "UI/items/protect.prt%s_s.png", .from = 11},
    {.mark = "diamond", .picture = "UI/items/suite.s2.png", .scale = 0.4f},
    {.mark = "user.gold", .picture = "UI/items/gold.g2.png", .scale = 0.5f},
    {.mark = "soildercard", .picture = "UI/soilders/c%s_s.png", .from = 13, .scale = 0.9f},
    {.mark = "soilderBuff.", .picture = "UI/items/soilderBuff.b%s_s.png", .from = 13},
    {.mark = "herocard.", .picture = "UI/items/herocard.a%s_s.png", .from = 10},
    {.mark = "heroXpBook.", .picture = "UI/items/heroXpBook.x%s_s.png", .from = 12},
    {.mark = "baseBuff.", .picture = "UI/items/baseBuff.b%s_s.png", .from = 10},
};

// The first fitting row wins; an item that fits none gets no picture.
void addItemPicture(Node* parent, const std::string& name, Point place) {
  for (const auto& look : kItemLooks) {
    if (look.from == 0 ? name != look.mark : name.find(look.mark) == std::string::npos) continue;
    // substr throws when it starts beyond the end, so a name shorter than `from` is cut at its end
    // and leaves an empty tail.
    const std::string tail = name.substr(std::min(look.from, name.size()));
    addIcon(parent, fillText(look.picture, {tail}), place, {.scale = look.scale, .z = 3});
    return;
  }
}

Json::Value sign() { return json::get(DvConfig::shared()->getMessageConfig(), "sign"); }
// Returned by value, because the value that sign() hands out is a temporary and ends with this
// call.
Json::Value contentsOf(int chest) {
  return json::at(sign(), "reward", "box", std::to_string(kSegments[chest].days), "r");
}
int daysSigned() { return json::intAt(sign(), "q"); }
// Up to 7 days give 0, 8 to 15 give 1, and everything from 16 on gives 2, so the result is a valid
// index even beyond 30 days.
int segmentOf(int days) { return (days > kSegments[0].days) + (days > kSegments[1].days); }
Point pointerPlace(int chest) { return kBar + Point{kSegments[chest].pointer, 10}; }
std::string daysText(int days) { return std::to_string(days) + tr("day"); }

}  // namespace

SignInUICtrol* SignInUICtrol::shared() { return OpenWindow<SignInUICtrol>::shared(); }

bool SignInUICtrol::init() {
  if (!initUICtrl()) return false;
  OpenWindow<SignInUICtrol>::set(this);
  addTitle(tr("Title_SignIn"))->fitInto({600, 0});
  addButton(this, kInfoButton, "", {840, 601}, call(this, &SignInUICtrol::showHelpInfo), {.z = 8});
  for (int day = 1; day <= kDailyAwards; ++day) add(SignInDayAward::create(day, sign()), 2);

  addFrame(this, Style::Notice, {900, 250}, {30, 30}, {.anchor = {0, 0}, .z = 0});
  Node* counter =
      addSlice(this, "UI/ChooseServer/serveBg.png", {25, 25, 20, 20}, {160, 230}, {830, 155}, {.z = 1});
  addLabel(counter, tr("SignIn_Count"), {80, 143}, {.color = kPaleBlue, .anchor = {0.5f, 0}, .fit = 144});
  days_ =
      addLabel(counter, "", {80, 133}, {.size = 30, .color = kPaleYellow, .anchor = {0.5f, 1}, .fit = 144});
  claim_ = addClaimButton(this, Claim::NotYet, {830, 93}, call(this, &SignInUICtrol::onTouchBoxMenu),
                          {.tag = kClaim, .priority = priority::kTabMenu});
  // Bar, pointer, chests and contents must exist before refresh, which writes to all of them. The
  // selection starts at the chest the player is working towards.
  addChests();
  selected_ = segmentOf(daysSigned());
  refresh();
  return true;
}

void SignInUICtrol::addChests() {
  bar_ = PXProgressTimer::shared(kBarWidth);
  bar_->setAnchor(0, 0);
  bar_->setPosition(kBar);
  add(bar_, 1);
  Menu* menu = addMenu(this, priority::kTabMenu);
  for (int chest = 0; chest < kChests; ++chest) {
    addIcon(this, "RegistrationPointer1.png", pointerPlace(chest), {.z = 2});
    addLabel(this, daysText(kSegments[chest].days), pointerPlace(chest) - Point{12, 0},
             {.size = 20, .anchor = {1, 0.5f}, .fit = 58, .z = 2});
    // The item has no pictures of its own, so its size is set by hand; updateBoxAction puts the
    // chest's picture and text into it as children.
    auto* button = make<DVMenuItem>(nullptr, nullptr, nullptr, call(this, &SignInUICtrol::onTouchBoxMenu));
    button->setContentSize(kChestSize);
    // Chests take the tags 100 to 102 and the claim button has 103, which is how onTouchBoxMenu
    // tells them apart. A fourth chest would collide with kClaim.
    chests_[chest] =
        addButton(menu, button, {kBar.x + kSegments[chest].chest, 190}, {.tag = kFirstChest + chest});
  }
  pointer_ = addIcon(this, "RegistrationPointer2.png", {}, {.z = 3});
  Node* box = addSlice(this, "RegistrationBorder.png", {30, 30, 40, 40}, {660, 100}, {380, 85}, {.z = 1});
  arrow_ = addIcon(box, "RegistrationArrow.png", {0, box->height() - 9}, {.anchor = {0.5f, 0}});
  contents_ = addGroup(box, 2);
}

void SignInUICtrol::showHelpInfo() {
  openOnHud(HelpInfoUIController::create("SignIn_Introduce", "SignIn", 1), hud::kPanel.at(kHelpZ));
}

// --- What it shows

int SignInUICtrol::getProgressValue(int days) {
  if (days < 1) return 0;
  // All zero, so that the first segment starts at day 0 and at the bar's left end.
  Segment before{};
  float value = 0;
  for (const Segment& segment : kSegments) {
    const float length = segment.end - before.end, span = std::ceil(length / kBarWidth * 100);
    const float step = std::ceil(length / static_cast<float>(segment.days - before.days));
    const auto passed = static_cast<float>(std::min(days, segment.days) - before.days);
    // Compares addresses, so the loop must go over the segments by reference; a copy would never
    // match.
    if (&segment == &kSegments[segmentOf(days)])
      return static_cast<int>(value + std::ceil(passed * step / length * span));
    value += span;
    before = segment;
  }
  return 0;
}

// The order of the tests matters: a chest beyond the current segment is Later whatever its flag
// says, and a claim asked for here counts as Claimed although the flag may still be waiting. With
// 10 days signed and the first flag waiting, the chests are Claimable, InProgress and Later.
SignInUICtrol::Chest SignInUICtrol::stateOf(int chest) const {
  const int days = daysSigned(),
            flag = json::intAt(sign(), "reward", std::to_string(kSegments[chest].days), "flag");
  if (chest > segmentOf(days)) return Chest::Later;
  if (flag == kClaimed || asked_[chest]) return Chest::Claimed;
  return flag == kWaiting && days >= kSegments[chest].days ? Chest::Claimable : Chest::InProgress;
}

void SignInUICtrol::refresh() {
  updateShowDay(daysSigned());
  for (int chest = 0; chest < kChests; ++chest) updateBoxAction(chest, stateOf(chest));
  drawRewardInfo(contentsOf(selected_), kSegments[selected_].chest);
  // The claim button belongs to the selected chest, so it has to follow each change of selection
  // as well as of state.
  claim_->setState(kChestLooks[static_cast<int>(stateOf(selected_))].claim);
}

void SignInUICtrol::updateShowDay(int days) {
  days_->setText(daysText(std::clamp(days, 0, kSegments[kChests - 1].days)));
  bar_->setPercentage1(static_cast<float>(std::min(getProgressValue(days), 100)));
  pointer_->setPosition(pointerPlace(segmentOf(days)));
}

void SignInUICtrol::updateBoxAction(int chest, Chest state) {
  const auto& look = kChestLooks[static_cast<int>(state)];
  // "%%d" survives the first formatting: chest 0 gives "TreasureChest1_%d.png", the pattern for
  // the animation's frames.
  const std::string pictures = formatText("TreasureChest%d_%%d.png", chest + 1);
  Node* button = chests_[chest];
  // Empties the button but keeps it, and with it its tag, size and callback.
  button->removeAll();
  Sprite* picture = addIcon(button, formatText("TreasureChest%d_%d.png", chest + 1, look.frame), {42, 46});
  if (state == Chest::Claimable) playForever(picture, frames(pictures, 1, 2, 0.35f));
  addLabel(button, tr(look.key), {42, 12}, {.size = 18, .color = look.color, .fit = 130, .z = 3});
}

// The box is as wide as the bar, so a chest's place along the bar also serves as the arrow's x in
// the box.
void SignInUICtrol::drawRewardInfo(const Json::Value& contents, float arrowX) {
  arrow_->setPosition(arrowX, arrow_->position().y);
  contents_->removeAll();
  // Five items at steps of 132 fill the box's width of 660; further ones are left out.
  for (int i = 0; i < std::min(json::size(contents), kItemsShown); ++i) {
    const Json::Value& item = json::get(contents, i);
    const auto x = static_cast<float>(132 * i);
    addIcon(contents_, "solid_shineBg.png", {x + 65, 50}, {.scale = 0.54f, .z = 2});
    addItemPicture(contents_, json::textAt(item, "name"), {x + 65, 50});
    const LabelLook look{.size = 22, .anchor = {0, 0.5f}, .fit = 62, .z = 4};
    addLabel(contents_, amountText("x%d", json::intAt(item, "num")), {x + 80, 25}, look);
    if (const int level = json::intAt(item, "n", "level"); level > 0)
      addLabel(contents_, formatText("Lv%d", level), {x + 20, 80}, look);
  }
}

// --- Claims

void SignInUICtrol::onTouchBoxMenu(Node* sender) {
  if (sender->tag() != kClaim) {
    // Touching a chest only selects it; its contents are shown whatever its state.
    selected_ = sender->tag() - kFirstChest;
  } else if (stateOf(selected_) == Chest::Claimable && !refusedAsTooMuch(contentsOf(selected_))) {
    // Set before the final refresh, which then shows the chest as claimed, so that another tap no
    // longer finds it Claimable.
    asked_[selected_] = true;
    NetAPI::shareInstance()->getDailyBoxAward(kSegments[selected_].days);
    // Takes the mark back, so the chest follows its flag again. The chest is captured by value
    // because the selection may have moved on, and the window weakly because it may have closed.
    NetAPI::shareInstance()->noteUndo([calendar = WeakPtr(this), chest = selected_] {
      if (calendar) calendar->asked_[chest] = false, calendar->refresh();
    });
  }
  refresh();
}

void SignInUICtrol::getSigninReward(const Json::Value&) { refresh(); }

void SignInUICtrol::getSigninBoxReward(const Json::Value& reply, int count) {
  if (!reply.isNull()) showCheer(tr("gain") + rewardPairs(json::at(reply, "d", "r", "ling")));
  // The marks belong to the old cycle; left standing, they would show the new cycle's chests as
  // claimed as soon as they were reached.
  if (count == 1) {
    std::ranges::fill(asked_, false);
    selected_ = 0;
  }
  refresh();
}
