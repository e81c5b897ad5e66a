/*
 * Counts a number up to its target in steps of a twentieth while its bar fills for one second.
 */
#include "Classes/ui/main/HudCounter.h"

#include "Classes/core/I18N.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kSteps = 20;

}  // namespace

bool HudCounter::init(Label* label, ProgressBar* bar) {
  label_ = label;
  bar_ = bar;
  return Node::init();
}

void HudCounter::set(int value, float percent) {
  // A first value set off stage shows "0", from which onEnter starts the count.
  label_->setText(target_ || onStage() ? amountText(value) : "0");
  target_ = value;
  percent_ = percent;
  bar_->stopActions();
  bar_->setPercentage(percent);
}

void HudCounter::onEnter() {
  Node::onEnter();
  if (!target_) return;
  bar_->setPercentage(0);
  bar_->run(act::progress(1, 0, percent_));
  schedule(call(this, &HudCounter::step));
}

void HudCounter::step() {
  // A target of 45 counts 0, 2, … 44; then 46 is past it, so 45 is written and the schedule ends.
  // Targets below 20 would have a step of 0 and are shown at once.
  const bool counting = shown_ <= *target_ && *target_ >= kSteps;
  label_->setText(amountText(counting ? shown_ : *target_));
  if (counting)
    shown_ += *target_ / kSteps;
  else
    unschedule(call(this, &HudCounter::step));
}
