/*
 * Reads a script of commands and plays it on a `Player`. `read` checks the whole text first,
 * turning each command into a `Line` with its numbers or text, so a misspelt line stops the script
 * before anything is played. `run` then takes the lines in order, gives each a fresh `Turn`, and
 * stops at the first that leaves a fault there.
 */
#include "host/Script.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <sstream>

#include "engine/scene/Director.h"
#include "host/player/Roamer.h"
#include "host/player/Screen.h"

namespace host {

namespace {

constexpr double kLargest = 1e6;  // of any argument; as seconds, more than eleven days
constexpr double kExpectSeconds = 10;

// What a command has at hand.
struct Turn {
  Player& player;
  ScreenCheck& check;
  const std::function<void(bool)>& setPaused;
  const std::string& text;
  const std::vector<double>& values;
  std::string fault{};
  bool quits = false;

  // `index` is that of the X: in a drag, point(2) takes values 2 and 3.
  engine::Point point(size_t index) const {
    return {static_cast<float>(values[index]), static_cast<float>(values[index + 1])};
  }
  void must(bool done) { fault = done ? "" : player.fault(); }
};

}  // namespace

// `takes` is read by `readValues` as well as shown in messages, so its words fix how many `values`
// the function in `run` may index.
struct Script::Command {
  // The arguments, as the README names them: places (X1, Y1) are numbers of any sign, others start at 0.
  std::string_view takes;
  bool takesText;  // all that follows the command
  void (*run)(Turn&);
};

// The table is static and never changed, so a `Line` may keep the pointer.
const Script::Command* Script::command(const std::string& name) {
  static const std::map<std::string, Command> kCommands = {
      {"wait", {"SECONDS", false, [](Turn& t) { t.player.wait(t.values[0]); }}},
      {"tap", {"X Y", false, [](Turn& t) { t.player.tap(t.point(0)); }}},
      {"drag",
       {"X1 Y1 X2 Y2 SECONDS", false, [](Turn& t) { t.player.drag(t.point(0), t.point(2), t.values[4]); }}},
      {"pinch",
       {"X1 Y1 X2 Y2 FACTOR SECONDS", false,
        [](Turn& t) {
          t.player.pinch(t.point(0), t.point(2), static_cast<float>(t.values[4]), t.values[5]);
        }}},
      {"type", {"TEXT", true, [](Turn& t) { t.must(t.player.type(t.text)); }}},
      {"press", {"NAME", true, [](Turn& t) { t.must(t.player.press(t.text)); }}},
      {"expect", {"NAME", true, [](Turn& t) { t.must(t.player.expect(t.text, kExpectSeconds)); }}},
      {"list", {"", false, [](Turn& t) { std::fputs(Screen().list().c_str(), stdout); }}},
      {"check", {"", false, [](Turn& t) { t.fault = t.check.faults(); }}},
      {"roam",
       {"TAPS SEED", false,
        [](Turn& t) {
          // `readValues` has held both numbers to 0 to 1000000, which the casts can take; 3.7 taps
          // become 3.
          Roamer(t.player, static_cast<unsigned>(t.values[1])).roam(static_cast<int>(t.values[0]));
        }}},
      {"shot", {"FILE.png", true, [](Turn& t) { t.must(t.player.saveShot(t.text)); }}},
      {"pause", {"", false, [](Turn& t) { t.setPaused(true); }}},
      {"resume", {"", false, [](Turn& t) { t.setPaused(false); }}},
      {"quit", {"", false, [](Turn& t) { t.quits = true; }}},
  };
  const auto found = kCommands.find(name);
  return found == kCommands.end() ? nullptr : &found->second;
}

bool Script::readValues(Line& line) {
  if (line.command->takesText) return !line.text.empty();
  std::istringstream words(line.text), names{std::string(line.command->takes)};
  for (std::string name; names >> name;) {
    // "tap 100 -20" is accepted, "wait -1" is not, since SECONDS is no place.
    const bool isPlace = name[0] == 'X' || name[0] == 'Y';
    double value = 0;
    if (!(words >> value) || value > kLargest || value < (isPlace ? -kLargest : 0)) return false;
    line.values.push_back(value);
  }
  std::string rest;
  // A word too many refuses the line, as in "tap 1 2 3".
  return !(words >> rest);
}

std::optional<Script> Script::read(std::string_view text, std::string& fault) {
  Script script;
  std::istringstream lines{std::string(text)};
  int number = 0;
  for (std::string whole; std::getline(lines, whole);) {
    // Skipped lines count too, so the number in a message is that of the file.
    ++number;
    while (!whole.empty() && std::isspace(static_cast<unsigned char>(whole.back()))) whole.pop_back();
    std::istringstream words(whole);
    std::string name;
    words >> name;
    if (name.empty() || name[0] == '#') continue;
    Line line{number, whole, command(name), {}, {}};
    // After a bare command such as "pause" this reads nothing and the text stays empty.
    std::getline(words >> std::ws, line.text);
    if (!line.command || !readValues(line)) {
      fault = "line " + std::to_string(number) + " is not understood: " + whole + "\n" +
              (line.command ? "It should read: " + name + " " + std::string(line.command->takes)
                            : "The README lists the commands; " + name + " is none of them.");
      return std::nullopt;
    }
    script.lines_.push_back(std::move(line));
  }
  return script;
}

std::string Script::run(Player& player) {
  for (const Line& line : lines_) {
    // `onPause` has to be set before a script pauses or resumes, since calling an empty function
    // throws.
    Turn turn{player, check_, onPause, line.text, line.values};
    if (engine::Director::shared().ended())
      turn.fault = "The game has ended before its script.";
    else
      line.command->run(turn);
    if (!turn.fault.empty())
      return "line " + std::to_string(line.number) + " fails: " + line.whole + "\n" + turn.fault;
    // Lines after "quit" are not run, and the script counts as done.
    if (turn.quits) break;
  }
  return "";
}

}  // namespace host
