#include "backend/Calendar.h"

#include <algorithm>
#include <vector>

#include "backend/Base.h"
#include "backend/Json.h"

namespace backend {

struct Phase {
  const char* name;
  int minutes;
  // Added to the end that players are shown, where the game counts the days left or shows the day before.
  int daysAhead = 0;
};

struct Event {
  const char* key;
  const char* atFirst;        // the phase in which a new world finds the event
  std::vector<Phase> phases;  // together an hour; the event runs in all but a last one named "off"
  // Adds what a log-in says of the event beside the dates; false when it does not concern the player.
  bool (*describe)(const Json::Value& info, Json::Value& entry) = nullptr;
};

namespace {

constexpr int64_t kRound = 3600;
constexpr char kBattleBonus[] = "pvpActive";  // the one event that a log-in names outside "z"
constexpr int kBattlesWithExperience = 10;    // for the commanders, a day

bool firstPurchase(const Json::Value& info, Json::Value& entry) {
  entry["firstDouble"] = true;
  return !toBool(at(info, "fun", "firstDoubleSpent"));
}

bool purchaseBonus(const Json::Value& info, Json::Value& entry) {
  entry["goldFix"] = 0.25;
  entry["times"]["total"] = 2;
  entry["times"]["used"] = toInt(at(info, "fun", "bonusTaken", toText(entry["st"])));
  return true;
}

// Factors on price, time and gold; each is exact as a float, in which the game computes some of them.
bool fullSpeed(const Json::Value&, Json::Value& entry) {
  entry["minbl"] = 1;
  entry["maxbl"] = kTopHeadquarters;
  for (int level = 1; level <= kTopHeadquarters; ++level) {
    for (const double factor : {0.75, 0.5, 0.75}) entry["discount"][std::to_string(level)].append(factor);
  }
  return true;
}

// Events that change prices or prizes are off at first, so that a new world has the plain rules.
const Event kEvents[] = {
    {"a3", "on", {{"on", 50}, {"off", 10}}},                    // alliance revenge
    {"a5", "on", {{"on", 60}}, firstPurchase},                  // the first purchase counts double
    {"a7", "on", {{"on", 55}, {"off", 5}}},                     // a tab that a script adds
    {"a103", "off", {{"on", 20}, {"off", 40}}, purchaseBonus},  // more gold for a purchase
    {"a219", "on", {{"on", 50}, {"off", 10}}},                  // elite stages
    // The chests of "a225" are robbed, then opened.
    {"a225", "hunt", {{.name = "hunt", .minutes = 35, .daysAhead = 2}, {"open", 20}, {"off", 5}}},
    {"a229", "on", {{.name = "on", .minutes = 55, .daysAhead = 1}, {"off", 5}}},  // arena
    {"a230", "off", {{"on", 20}, {"off", 40}}, fullSpeed},                        // upgrades at full speed
    // The alliance instance; on its last day nobody fights, and the points can still be spent.
    {"a233",
     "on",
     {{.name = "on", .minutes = 45, .daysAhead = 1},
      {.name = "lastDay", .minutes = 10, .daysAhead = 1},
      {"off", 5}}},
    {"a237", "on", {{"on", 45}, {"off", 15}}},  // hero fusion
    {"a245", "fighting", {{"signUp", 10}, {"preparation", 10}, {"fighting", 30}, {"ended", 10}}},  // war
    {"league", "on", {{"on", 45}, {"off", 15}}},  // the alliances' championship
    {"contest", "race", {{"race", 25}, {"settlement", 5}, {"duels", 25}, {"off", 5}}},
    {kBattleBonus, "off", {{"on", 15}, {"off", 45}}},  // more loot and war points
};

const Event* findEvent(const std::string& key) {
  const auto found =
      std::ranges::find(kEvents, key, [](const Event& event) { return std::string(event.key); });
  return found == std::end(kEvents) ? nullptr : found;
}

// Seconds from the beginning of a round; its length for a phase that the event does not have.
int64_t offsetOf(const Event& event, const std::string& name) {
  int64_t seconds = 0;
  for (const Phase& phase : event.phases) {
    if (phase.name == name) break;
    seconds += 60 * phase.minutes;
  }
  return seconds;
}

}  // namespace

Season::Season(const World& world, const std::string& key) : event_(*findEvent(key)) {
  const Json::Value& turned = at(world.data, "calendar", key);
  const int64_t origin =
      turned.isNull() ? toInt(at(world.data, "founded")) - offsetOf(event_, event_.atFirst) : toInt(turned);
  const int64_t passed = ((world.now() - origin) % kRound + kRound) % kRound;
  start_ = world.now() - passed;
  round_ = (start_ - origin) / kRound + 1;
  while (phase_ + 1 < event_.phases.size() && offsetOf(event_, event_.phases[phase_ + 1].name) <= passed)
    ++phase_;
}

bool Season::in(const std::string& phase) const { return event_.phases[phase_].name == phase; }
bool Season::runs() const { return !in("off"); }
int64_t Season::begins(const std::string& phase) const { return start_ + offsetOf(event_, phase); }
int64_t Season::nextRound() const { return start_ + kRound; }

int64_t Season::phaseEnds() const {
  const Phase& phase = event_.phases[phase_];
  return begins(phase.name) + 60 * phase.minutes;
}

void Season::writeDates(Json::Value& data) const {
  data["st"] = start_;
  data["et"] = std::min(begins("lastDay"), begins("off")) + kDay * event_.phases[phase_].daysAhead;
}

std::map<std::string, std::vector<std::string>> allPhases() {
  std::map<std::string, std::vector<std::string>> names;
  for (const Event& event : kEvents)
    for (const Phase& phase : event.phases) names[event.key].push_back(phase.name);
  return names;
}

bool startPhase(World& world, const std::string& key, const std::string& phase) {
  const Event* event = findEvent(key);
  if (!event || offsetOf(*event, phase) == kRound) return false;
  const int64_t roundsPassed = Season(world, key).round() - 1;
  into(world.data, "calendar")[key] = world.now() - offsetOf(*event, phase) - roundsPassed * kRound;
  return true;
}

void announceEvents(const World& world, Json::Value& info) {
  Json::Value& running = into(info, "z");
  for (const Event& event : kEvents) {
    if (event.key[0] != 'a') continue;
    running.removeMember(event.key);
    const Season season(world, event.key);
    Json::Value entry;
    season.writeDates(entry);
    if (season.runs() && (!event.describe || event.describe(info, entry))) running[event.key] = entry;
  }
  Json::Value& bonus = into(info, kBattleBonus);
  bonus["p1"]["fix"] = bonus["p2"]["fix"] = Season(world, kBattleBonus).runs() ? 2.0 : 1.0;
  bonus["expLimit"]["c"] = toInt(at(bonus, "expLimit", "c"));
  bonus["expLimit"]["m"] = kBattlesWithExperience;
}

}  // namespace backend
