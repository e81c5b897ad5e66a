/*
 * Runs one gift card as a small state machine. The card's init reads the start time and claimed
 * flags from the message config and the gift from dailySign, then picks the first state; show() is
 * the one place that changes the state, and it rebuilds the look to match. One card counts down at
 * a time: init arranges this through a flag in DvGM, and nextAward later passes the countdown to
 * the following day's card. A claim updates the local army, sends the request and records the day
 * in the config.
 */
#include "Classes/ui/events/DVNewAward.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/ItemIcons.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/events/DVNewDailyAwardNode.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/social/MessageUICtrol.h"

namespace {

// Counted from the unlock time, not from the start of the schedule. The comparison in hasLapsed is
// strict, so a gift can still be claimed at exactly this age.
constexpr int kClaimSeconds = kDaySeconds;
constexpr Color kRare{200, 130, 255};
constexpr int kPurple = 3;  // the quality of its equipment
constexpr Point kStatus{75, -40};
constexpr float kBarWidth = 132;

// How a gift looks, in the order of State.
constexpr struct {
  // An empty status makes show() draw the claim button or the name of the reward instead.
  // State::Claimed is 3 and so picks the fourth row, "alreadyGetAward".
  const char *background, *status;
} kLooks[] = {{"UI/bgItem_blue.png", ""},
              {"UI/bgItem_green.png", ""},
              {"UI/bgItem_yellow.png", ""},
              {"UI/bgItem_disable.png", "alreadyGetAward"},
              {"UI/bgItem_disable.png", "alreadyOverdue"}};

// Changes the config before the message centre and the main screen are told to refresh.
void noteClaimed(int day) {
  updateMessageConfig([day](Json::Value& config) {
    Json::Value& schedule = json::into(config, "dSign");
    json::into(schedule, "info", std::to_string(day), "f") = true;
    schedule["flag"] = false;
    int claimed = 0;
    for (int each = 1; each <= DVNewAward::kDays; ++each)
      claimed += json::boolAt(schedule, "info", std::to_string(each), "f");
    // Once the five days are claimed, the schedule becomes a plain 0, and the page then shows no
    // cards. With one day missed the count stops at 4 and the schedule stays.
    if (claimed == DVNewAward::kDays) schedule = 0;
  });
  if (auto* centre = onHud<MessageUICtrol>(hud::kMessageCentre)) centre->getNewDailyAward();
  if (MainUICtrl* main = MainUICtrl::shareMainUICtrl()) main->setMessageCenter();
}

}  // namespace

bool DVNewAward::init(int day, const Json::Value& dailySign) {
  const Json::Value schedule = json::get(DvConfig::shared()->getMessageConfig(), "dSign");
  const Json::Value& row = json::get(dailySign, std::to_string(day));
  day_ = day;
  start_ = json::intAt(schedule, "t");
  offset_ = json::intAt(row, "t");
  // Only the last entry of "r" is used. Without entries the id stays empty and the count 0.
  if (const auto entries = json::members(json::get(row, "r")); !entries.empty()) {
    const std::string name = json::textAt(row, "r", entries.back(), "name");
    // Splits at the first point: "equipment.a.b" would give the category "equipment" and the id
    // "a.b". A name without a point leaves both empty.
    const size_t point = name.find('.');
    if (point != std::string::npos) {
      category_ = name.substr(0, point);
      id_ = name.substr(point + 1);
    }
    count_ = json::intAt(row, "r", entries.back(), "num");
  }
  setPosition((day - 1) * 178 + 48, 310);

  if (isEquipment()) {
    addIcon(this, getItemBgByPj(kPurple), {75, 72}, {.scale = 1.15f});
    addFitted(this, "UI/equipment/equipment." + id_ + ".png", {75, 72}, 84);
  } else if (!id_.empty())
    addIcon(this, "UI/soilders/" + id_ + "_l.png", {-10, 5}, {.scale = 0.5f, .anchor = {0, 0}});
  addLabel(this, amountText("x%d", count_), {120, 20}, {.size = 26, .fit = 52, .z = 2});

  if (elapsed() >= offset_) {
    show(json::boolAt(schedule, "info", std::to_string(day), "f") ? State::Claimed : State::Claimable);
    // Must follow show(), because hasLapsed is true only in the Claimable state.
    if (hasLapsed()) setOverdue();
  } else {
    show(State::Locked);
    // Only the first locked card to be created finds the flag unset and starts counting. The page
    // must therefore clear the flag first and create the cards in order of day.
    if (!DvGM::shared()->getIsCreate()) showTime();
    DvGM::shared()->setIsCreate(true);
  }
  return true;
}

// Widened to 64 bits before the subtraction, so it can't overflow an int.
int64_t DVNewAward::elapsed() const { return int64_t{serverTime()} - start_; }
bool DVNewAward::hasLapsed() const {
  return state_ == State::Claimable && elapsed() - offset_ > kClaimSeconds;
}

std::string DVNewAward::rewardName() const {
  return id_.empty() ? "" : tr(isEquipment() ? "purple_equipment" : "soldiers.name." + id_);
}

void DVNewAward::show(State state) {
  state_ = state;
  // The countdown's bar and label are children of this group, so they go with it on a change of
  // state.
  if (look_) look_->removeFromParent();
  look_ = addGroup(this, 0);
  const auto& [background, status] = kLooks[static_cast<int>(state)];
  addIcon(look_, background, {}, {.anchor = {0, 0}, .z = 0});
  if (state == State::CountingDown)
    addCountdown();
  else
    addLabel(look_, tr("newAwardDay" + std::to_string(day_)), {74, 144}, {.size = 22, .fit = kBarWidth});
  if (state == State::Claimable)
    addButton(look_, kAwardButton, tr("getAward"), kStatus, call(this, &DVNewAward::getDailyAward),
              kOverPages);
  else if (*status)
    addLabel(look_, tr(status), kStatus, {.color = kSpentGrey, .fit = 166});
  else
    addLabel(look_, rewardName(), kStatus, {.size = 22, .color = isEquipment() ? kRare : kWhite, .fit = 166});
}

// --- The wait

void DVNewAward::addCountdown() {
  bar_ = ProgressBar::create(makePicture("UI/green_progress_bar.png"));
  if (bar_) {
    bar_->setPosition(75, 144);
    bar_->setScaleX(kBarWidth / bar_->width());
    bar_->setScaleY(1.7f);
    look_->add(bar_, 1);
  }
  timeLeft_ = addLabel(look_, "", {74, 144}, {.size = 22, .fit = kBarWidth, .z = 2});
}

void DVNewAward::showTime() {
  // Makes the call harmless for a card that is already counting or unlocked.
  if (state_ != State::Locked) return;
  show(State::CountingDown);
  // The timer is set before the direct call, because construct may end the wait at once and
  // unschedule it. The direct call fills in the text without waiting for the first tick.
  schedule(call(this, &DVNewAward::construct), 0.1f);
  construct();
}

void DVNewAward::construct() {
  // Has to return here: nextAward replaces the look, and the label used below goes with it.
  if (elapsed() >= offset_) return nextAward();
  if (bar_) bar_->setPercentage(percent(elapsed(), offset_, 100));
  timeLeft_->setText(shortDurationText(addClamped(offset_, -elapsed())));
}

void DVNewAward::nextAward() {
  unschedule(call(this, &DVNewAward::construct));
  // The state must change before loadScrollLayer, which counts the unlocked cards to choose the
  // tips.
  show(State::Claimable);
  auto* page = dynamic_cast<DVNewDailyAwardNode*>(parent());
  if (!page) return;
  if (auto* next = page->child<DVNewAward>(day_ + 1)) next->showTime();
  page->loadScrollLayer();
}

// --- The claim

void DVNewAward::getDailyAward(Node*) {
  // Expiry is checked at the tap itself, so a late tap ends at the next line with nothing paid.
  // Setting Claimed right after that stops a second tap too.
  if (hasLapsed()) setOverdue();
  if (state_ != State::Claimable) return;
  show(State::Claimed);
  SoldierConfig* army = currentSoldierConfig(true);
  NetAccount* account = shownAccount();
  if (!isEquipment() && !id_.empty() && army && account) {  // a piece of equipment comes with the reply
    army->addSoilderWithName(id_, count_);
    // The product is formed in 64 bits and then clamped: 200 soldiers of population 3 add 600.
    account->setPopulation(
        addClamped(account->getPopulation(), int64_t{army->soldierPopWithName(id_)} * count_));
    showCheer(tr("gain") + rewardName() + amountText(" x%d", count_));
  }
  NetAPI::shareInstance()->getNewAward(std::to_string(day_));
  noteClaimed(day_);
}
