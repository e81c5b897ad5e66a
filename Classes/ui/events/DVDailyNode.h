// The older page of five daily awards, for a "sign" that names today in "t" and a day's state in "f". No
// screen opens it.
#pragma once

#include "Classes/ui/events/SignInDayAward.h"

class DVDailyAward : public DayAwardCard {
 public:
  CREATE(DVDailyAward)
  using Node::init;
  virtual bool init(int day, const Json::Value& sign);

 private:
  void noteClaimed(Json::Value& sign) const override;
};

class DVDailyNode : public Node {
 public:
  CREATE(DVDailyNode)
  bool init() override;
};
