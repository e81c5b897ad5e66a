// The calendar of events, the same for every account: each event goes through its phases once an hour and
// begins anew. A new event is one row of the table in Calendar.cpp.
#pragma once

#include <json/json.h>

#include <map>
#include <string>
#include <vector>

#include "backend/World.h"

namespace backend {

struct Event;

// Where an event stands now. Times are server seconds.
class Season {
 public:
  // key: that of a row of the calendar, which must exist.
  Season(const World& world, const std::string& key);

  int64_t round() const { return round_; }  // grows by one with each new beginning
  bool in(const std::string& phase) const;
  size_t phaseIndex() const { return phase_; }
  int64_t begins(const std::string& phase) const;  // in this round
  int64_t phaseEnds() const;
  int64_t nextRound() const;

  // Whether a log-in lists the event, and the dates that players are shown: "st" and "et".
  bool runs() const;
  void writeDates(Json::Value& data) const;

 private:
  const Event& event_;
  int64_t round_, start_;
  size_t phase_ = 0;
};

// The names of each event's phases, by the event's key.
std::map<std::string, std::vector<std::string>> allPhases();

// Turns the event's clock so that the phase has just begun; false when there is no such event or phase.
bool startPhase(World& world, const std::string& key, const std::string& phase);

// Writes what runs now into a log-in document. It holds until the next log-in, as it does for the game.
void announceEvents(const World& world, Json::Value& info);

}  // namespace backend
