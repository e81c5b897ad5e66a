// Takes the stand-in server's real reply to an action, and gives it to the game again and again, each time
// with another member spoiled. Roads.cpp has the taps that lead to each action.
//
// Every delivery is printed before it is made: after a crash, the last line names action, member and way.
// The ways of spoiling rotate over the members. By hand: SPOIL_TURNS=10 gives every member every way,
// SPOIL_SINGLY=1 never spoils two members at once, SPOIL_ROAM=n follows each journey with so many random
// taps and the way home, SPOIL_FROM=n begins at that delivery.
#pragma once

#include <ostream>

#include "tests/play/hero/Heroes.h"
#include "tests/support/Spoiling.h"

class Spoiled;

struct Road {
  using Steps = std::function<void(Spoiled&)>;

  std::vector<std::string> actions;
  Steps go;          // from the own base; its last step sends the action
  Steps look = {};   // uses what the reply has brought, as far as it is there
  Steps given = {};  // prepares the account, once, before the first log-in
  // 0 where an open window takes one reply after the other. Other replies are heard only once, or build a
  // place, so that each delivery costs a journey: a log-in and the taps. Then this is how many are made;
  // where the reply has more members, several are spoiled at once.
  size_t journeys = 0;
  // "c" and "s" are read before any handler, and halt the game; only some roads spoil them.
  bool envelope = false;
  bool once = false;  // when the server has refused the last step, not all of them can be taken again
};

// The roads that one test takes.
struct District {
  std::string name;
  std::vector<Road> roads;
  Road::Steps phone = {};  // chooses the edition or the social network

  friend std::ostream& operator<<(std::ostream& out, const District& district) {
    return out << district.name;
  }
};

class Spoiled : public Heroes, public testing::WithParamInterface<District> {
 public:
  static std::vector<District> districts();

 protected:
  void onEachRoad(const std::function<void()>& test);
  void spoilAction();
  void loseAction();

 private:
  // --- For the roads
  void pressAll(const Texts& targets);  // scrolls to those that are out of view
  void poke(const Texts& targets);      // a hasty tap on each that is seen
  void travel(const Texts& targets);
  void settle();  // until the clouds have gone, or a dialog has halted the game

  void keepWorld();
  void restoreWorld();
  void journey();
  void hear();
  void deliver(const std::string& what);
  bool hasWayOn();
  void leadHome(int roaming = 0);  // after so many random steps

  const Road* road_ = nullptr;
  Json::Value world_;
  int64_t began_ = 0;
  std::string action_;
  Json::Value reply_;  // the server's own until the first is spoiled
  int asked_ = 0;
  std::string window_;
  int deliveries_ = 0, journeys_ = 0;
  bool losing_ = false;  // the line fails on the action, and the road ends there
};
