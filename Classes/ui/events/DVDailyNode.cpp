/*
 * Builds a row of five cards from the "sign" part of the message config. Each card derives its
 * state from today's number and its own flag, and hands it to DayAwardCard's build; noteClaimed
 * writes a claim back into the "sign" it is given.
 */
#include "Classes/ui/events/DVDailyNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"

namespace {

constexpr int kDays = 5;
enum Flag { kDue = 1, kClaimed };

int flagOf(const Json::Value& sign, int day) { return json::intAt(sign, "reward", std::to_string(day), "f"); }

}  // namespace

bool DVDailyAward::init(int day, const Json::Value& sign) {
  const int today = json::intAt(sign, "t"), flag = flagOf(sign, day);
  // The order matters: with today at 3, day 4 is Tomorrow and day 5 Later whatever their flags,
  // and only days 1 to 3 go by the flag.
  const State state = day - 1 == today   ? State::Tomorrow
                      : day > today      ? State::Later
                      : flag == kDue     ? State::Due
                      : flag == kClaimed ? State::Claimed
                                         : State::Passed;
  // Day 1 stands at x 38, day 5 at 750.
  setPosition(178 * day - 140, 54);
  build({.stretch = 1, .heading = 369, .picture = 256, .amount = 181, .status = 66, .gain = 300}, day,
        day == today, json::intAt(sign, "reward", std::to_string(day), "r"), state);
  return true;
}

void DVDailyAward::noteClaimed(Json::Value& sign) const {
  json::into(sign, "reward", std::to_string(day_), "f") = kClaimed;
  // Runs after the claim is written, so the day itself no longer counts as due. The overall flag
  // is set only when no day is left to claim.
  for (int day = 1; day <= kDays; ++day)
    if (flagOf(sign, day) == kDue) return;
  sign["flag"] = true;
}

bool DVDailyNode::init() {
  addLabel(this, tr("dailyAwardTitle"), {480, 489}, {.size = 18, .color = kPaleBlue, .fit = 880});
  const Json::Value sign = json::get(DvConfig::shared()->getMessageConfig(), "sign");
  for (int day = 1; day <= kDays; ++day) add(DVDailyAward::create(day, sign), 1);
  return true;
}
