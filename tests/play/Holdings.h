// What the own base holds, line by line, to compare it over a log-in.
#pragma once

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

class Holdings {
 public:
  // As the game has it now. Its clock and the servers' may be so many seconds apart.
  explicit Holdings(int clocksApart);

  // False while the game's clock is further from the servers' than it may be, or a job or the next attack
  // order is so near that it may have come on one side only.
  static bool areSettled(int clocksApart);

  // One line each, but for what begins with one of these.
  std::string differencesTo(const Holdings& after, const std::vector<std::string>& but) const;
  // The chests and obstacles that were not yet among these buildings of the server's account, as the
  // beginnings of their lines.
  static std::vector<std::string> broughtByTime(const Json::Value& buildings);

 private:
  struct Value {
    std::string text;
    int slack = 0;  // by which two numbers may differ
  };
  void note(const std::string& what, const std::string& text);
  void note(const std::string& what, int number, int slack = 0);
  void noteAccount();
  void noteBuildings();
  void noteArmy();
  void noteHeroes();
  void noteItems();

  const int clocksApart_;
  std::map<std::string, Value> values_;  // without what is 0 or empty
};
