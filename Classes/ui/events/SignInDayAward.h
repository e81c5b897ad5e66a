// A day's metal and oil on a card, to be claimed when the day has come.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DayAwardCard : public Node {
 protected:
  // A day that has passed reads as claimed, but keeps its colour.
  enum class State { Due, Claimed, Passed, Tomorrow, Later };
  // The heights at which the parts of the card stand; `stretch` is the scale of its background.
  struct Layout {
    float stretch, heading, picture, amount, status, gain;
  };

  void build(const Layout& layout, int day, bool today, int amount, State state);
  void claim();
  virtual void noteClaimed(Json::Value& sign) const = 0;

  int day_ = 0;

 private:
  void show(State state);
  void floatGain();

  Layout layout_{};
  int amount_ = 0;
  State state_ = State::Later;
  WeakPtr<Node> look_;
};

// A day of the sign-in calendar.
class SignInDayAward : public DayAwardCard {
 public:
  CREATE(SignInDayAward)
  using Node::init;
  bool init(int day, const Json::Value& sign);

 private:
  void noteClaimed(Json::Value& sign) const override;
};
