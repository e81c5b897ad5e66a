// Makes a label count down to a time on the server's clock, for as long as the label lives:
//
//   Countdown::start(label, endTime, durationText, call(this, &Arena::coolDownOver));
//
// The text stands at once and then follows each second. A second start takes the place of the first.
#pragma once

#include <functional>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"

class Countdown : public Node {
 public:
  using TextRule = std::function<std::string(int secondsLeft)>;  // never below 0
  // `ended` runs once, on the first tick that finds no time left.
  static void start(Label* label, int endTime, TextRule text, Callback<> ended = {});
  static void stop(Label* label);

 private:
  int show();
  void tick();

  int endTime_ = 0;
  TextRule text_;
  Callback<> ended_;
};
