// A card of the gifts of a player's first five days. A gift unlocks at its time, and is lost a day later.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/ProgressBar.h"

class DVNewAward : public Node {
 public:
  static constexpr int kDays = 5;
  enum class State { Locked, CountingDown, Claimable, Claimed, Overdue };

  CREATE(DVNewAward)
  using Node::init;
  virtual bool init(int day, const Json::Value& dailySign);
  bool isUnlocked() const { return state_ != State::Locked && state_ != State::CountingDown; }
  bool hasLapsed() const;  // it still shows its button, but its day is over

  void showTime();  // a locked card begins to count down
  void construct();
  void nextAward();
  void setOverdue() { show(State::Overdue); }
  void getDailyAward(Node* sender);

 private:
  void show(State state);
  void addCountdown();
  int64_t elapsed() const;
  bool isEquipment() const { return category_ == "equipment"; }
  std::string rewardName() const;

  int day_ = 0, start_ = 0, offset_ = 0, count_ = 0;
  std::string category_, id_;  // of the gift; no id without one
  State state_ = State::Locked;
  WeakPtr<Node> look_;
  WeakPtr<ProgressBar> bar_;
  WeakPtr<Label> timeLeft_;
};
