#include "Classes/STL/Countdown.h"

#include <algorithm>

#include "Classes/net/ServerTime.h"

namespace {

constexpr int kTag = 1;  // in its label

}  // namespace

void Countdown::start(Label* label, int endTime, TextRule text, Callback<> ended) {
  stop(label);
  auto* countdown = make<Countdown>();
  countdown->endTime_ = endTime;
  countdown->text_ = std::move(text);
  countdown->ended_ = std::move(ended);
  label->add(countdown, 0, kTag);
  countdown->show();
  countdown->schedule(call(countdown, &Countdown::tick), 1);
}

void Countdown::stop(Label* label) { label->remove(kTag); }

int Countdown::show() {
  const int left = std::max(secondsUntil(endTime_), 0);
  static_cast<Label*>(parent())->setText(text_(left));
  return left;
}

void Countdown::tick() {
  if (show() > 0) return;
  removeFromParent();
  ended_();
}
