// An input script: a command a line, as the README lists them, in design points with the origin at the lower
// left. Empty lines and those that begin with "#" count for nothing.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "host/player/Player.h"
#include "host/player/ScreenCheck.h"

namespace host {

class Script {
 public:
  // Returns nothing when a line is not understood; `fault` then names the line.
  static std::optional<Script> read(std::string_view text, std::string& fault);

  // Returns an empty text when the script ran to its end, else the line that failed and why.
  std::string run(Player& player);

  std::function<void(bool paused)> onPause;

 private:
  struct Command;
  struct Line {
    int number;
    std::string whole;
    const Command* command;
    std::string text;  // what follows the command
    std::vector<double> values;
  };
  static const Command* command(const std::string& name);
  static bool readValues(Line& line);

  std::vector<Line> lines_;
  ScreenCheck check_;
};

}  // namespace host
