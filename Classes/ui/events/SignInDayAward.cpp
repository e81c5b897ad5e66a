/*
 * Draws one day's award as a card and books it when the player claims it. init reads the day's
 * entry of the calendar, turns its flag into a State and passes on to build, which adds the fixed
 * labels and lets show draw whatever depends on the state. claim changes the card, the stock and
 * the message configuration before it sends the request, so the player sees the result without
 * waiting for an answer.
 */
#include "Classes/ui/events/SignInDayAward.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/Resource.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/scene/Action.h"

namespace {

// Both resources are paid the same amount. `below` is subtracted from the layout's gain height:
// with a gain height of 100 the lines start at 100 and 50.
constexpr struct {
  Resource resource;
  Color color;
  float below;
} kGains[] = {{Resource::ra, kMetalGain, 0}, {Resource::rb, kOtherGain, 50}};

enum Flag { kDue = 1, kClaimed, kTomorrow };

}  // namespace

void DayAwardCard::build(const Layout& layout, int day, bool today, int amount, State state) {
  layout_ = layout;
  day_ = day;
  amount_ = amount;
  addLabel(this, tr(today ? "awardToday" : "awardDay" + std::to_string(day)), {86, layout.heading},
           {.size = 22, .color = today ? kPaleYellow : kPaleBlue, .fit = 150});
  addLabel(this, amountText("x%d", amount), {86, layout.amount}, {.fit = 150});
  show(state);
}

void DayAwardCard::show(State state) {
  state_ = state;
  // Heading and amount are children of the card itself and stay; only this group is replaced.
  if (look_) look_->removeFromParent();
  look_ = addGroup(this, 0);
  const bool grey = state == State::Claimed;
  addIcon(look_, grey ? "UI/daily_bg_grey.png" : "UI/daily_bg_small.png", {}, {.anchor = {0, 0}, .z = 0})
      ->setScaleY(layout_.stretch);
  addIcon(look_, grey ? "daily_resource_grey.png" : "daily_resource.png", {86, layout_.picture});
  const Point place{86, layout_.status};
  const auto say = [&](const char* key, Color color) {
    addLabel(look_, tr(key), place, {.color = color, .fit = 150});
  };
  if (state == State::Due)
    addButton(look_, kAwardButton, tr("getAward"), place, call(this, &DayAwardCard::claim), kOverPages);
  else if (state == State::Tomorrow)
    say("tomorrowGetAward", kSoonGreen);
  else if (state == State::Later)
    say("ItHadToBeYou", kWhite);
  else
    say("alreadyGetAward", kSpentGrey);
}

void DayAwardCard::claim() {
  // show(State::Claimed) changes state_, so a second tap ends here and nothing is booked twice.
  if (state_ != State::Due || refusedAsTooMuch({.ra = amount_, .rb = amount_})) return;
  show(State::Claimed);
  // Must come before the stock is raised, because the floating number is limited by the room still
  // left: an amount of 500 with room for 300 floats as "+300".
  floatGain();
  for (const auto& gain : kGains) addStock(ownAccount(), gain.resource, amount_);
  // The subclass decides where in "sign" the claim is noted; a card created from the configuration
  // afterwards then starts as claimed.
  updateMessageConfig([this](Json::Value& config) { noteClaimed(json::into(config, "sign")); });
  NetAPI::shareInstance()->getDailyAward(json::textAt(DvConfig::shared()->getMessageConfig(), "sign", "td"),
                                         day_);
  if (MainUICtrl* main = MainUICtrl::shareMainUICtrl()) main->setMessageCenter();
}

void DayAwardCard::floatGain() {
  Node* group = addGroup(this, 12);
  for (const auto& [resource, color, below] : kGains) {
    addIcon(group, iconOf(resource), {40, layout_.gain - below});
    addLabel(group, amountText("+%d", std::min(amount_, roomAtHome(resource))), {70, layout_.gain - below},
             {.color = color, .anchor = {0, 0.5f}, .fit = 100});
  }
  // The group removes itself after rising for a second, so gains don't pile up on the card.
  group->run(act::sequence(act::moveBy(1, {0, 140}), act::call([group] { group->removeFromParent(); })));
}

bool SignInDayAward::init(int day, const Json::Value& sign) {
  const Json::Value& award = json::at(sign, "reward", std::to_string(day));
  const int flag = json::intAt(award, "flag");
  const State state = flag == kDue        ? State::Due
                      : flag == kClaimed  ? State::Claimed
                      : flag == kTomorrow ? State::Tomorrow
                      : flag > kTomorrow  ? State::Later
                                          : State::Passed;
  // Cards stand 178 apart: day 1 at x 38, day 5 at x 750.
  setPosition(178 * day - 140, 285);
  build({.stretch = 0.69f, .heading = 255, .picture = 180, .amount = 100, .status = 45, .gain = 100}, day,
        json::boolAt(award, "d"), json::intAt(award, "r"), state);
  return true;
}

void SignInDayAward::noteClaimed(Json::Value& sign) const {
  json::into(sign, "reward", std::to_string(day_), "flag") = kClaimed;
}
